#include "game.h"

#include "app/screen_saver.h"
#include "common/popups/windows.h"
#include "login/entry.h"

void add_features() {
    add_common_windows();
    add_each_feature();
}

void begin_game() {
    add_features();
    open_login();
    add_screen_saver();
}
