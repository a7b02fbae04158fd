#include "profile/profile.h"

#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "profile/windows.h"
#include "protocol/player_info.h"
#include "protocol/server_setting.h"
#include "tables/profile/ids.h"

void add_profile() {
    get_main_ctrl().add(SID_USER, [](const OpenRequest&) { showUserInfo(); });
    add_level_up();
    keep_known(JexMsgPlayerInfo{}, {.at_start = 0.14});
    keep_known(JexMsgSettingDataMsg{}, {.at_start = 0.25});
    keep_known(JexMsgHeadFrameReq{}, {.at_start = 0.30});
}
