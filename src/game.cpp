#include "game.h"

#include "app/screen_saver.h"
#include "common/windows.h"
#include "hall/tabs.h"
#include "login/entry.h"
#include "login/hall_soon.h"

/// One list of what there is: `add_tavern(get_main_ctrl());`
void begin_game() {
    add_common_windows();
    add_hall_tabs();
    add_screen_saver();
    set_game_world(make_hall_soon);  // until the hall stands
    open_login();
}
