#include "profile/profile.h"

#include "common/hub/hub.h"
#include "profile/windows.h"
#include "tables/profile/ids.h"

void add_profile() {
    get_main_ctrl().add(SID_USER, [](const OpenRequest&) { showUserInfo(); });
    add_level_up();
}
