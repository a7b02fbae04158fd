#include "app/sdk_events.h"

#include "app/restart.h"
#include "base/game_text.h"
#include "device/channel_sdk.h"
#include "device/platform.h"
#include "player/popups.h"

void on_sdk_event(const SdkEvent& event) {
    switch (event.news) {
        case SdkNews::Init:
            if (!event.ok() || !start_qv_sdk_login()) show_sdk_failure();
            break;
        case SdkNews::SwitchServer: OnSwitchServer("ChangeServer"); break;
        case SdkNews::Switch:
            if (event.ok()) OnClickResartGame("SDKChangeServer");
            break;
        case SdkNews::Logout:
        case SdkNews::Exit: OnClickResartGame("SDKChangeServer"); break;
        case SdkNews::PayEnd:
            if (event.ok() || is_platform_ios()) break;  // there the system has told the player already
            show_tips_pop(get_game_text(1427, "购买失败") + "(" + event.result() + ")");
            break;
        case SdkNews::Login:  // the login's own business
        case SdkNews::RealName: break;
    }
}

void show_sdk_failure() { show_restart_box("平台初始化失败, 请稍后再试", "ConnectrGameTryEnd"); }
