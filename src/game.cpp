#include "game.h"

#include "common/windows.h"

/// One list of what there is: `add_tavern(get_main_ctrl());`
void begin_game() { add_common_windows(); }
