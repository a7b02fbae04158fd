#include "game.h"

#include "app/screen_saver.h"
#include "common/windows.h"
#include "hall/world.h"
#include "login/entry.h"

/// One list of what there is: `add_tavern(get_main_ctrl());`
void begin_game() {
    add_common_windows();
    add_hall();
    open_login();
    add_screen_saver();
}
