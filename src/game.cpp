#include "game.h"

#include "common/windows.h"
#include "hall/tabs.h"

/// One list of what there is: `add_tavern(get_main_ctrl());`
void begin_game() {
    add_common_windows();
    add_hall_tabs();
}
