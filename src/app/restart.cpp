#include "app/restart.h"

#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "device/web_service.h"
#include "player/popups.h"

void OnClickResartGame(std::string_view reason) {
    post_report_data("ResartGame", reason);
    LCRestartClient();
}

void OnSwitchServer(std::string_view reason) {
    if (!switch_game_server()) OnClickResartGame(reason);
}

void show_restart_box(std::string_view text, std::string_view reason) {
    const auto restart = [reason = std::string(reason)] { OnClickResartGame(reason); };
    popups().openTipBox({.text = std::string(text), .buttons = {{.on_click = restart}}, .locked = true, .stays = true});
}
