#include "app/screen_saver.h"

#include <algorithm>

#include "app/effects.h"
#include "app/events.h"
#include "app/in_game.h"
#include "app/resources.h"
#include "app/root_node.h"
#include "app/screen.h"
#include "app/update_check.h"
#include "base/clock.h"
#include "base/random.h"
#include "device/app_life.h"
#include "device/package_list.h"
#include "device/web_service.h"
#include "engine/stage.h"
#include "player/battle_bag.h"
#include "player/popups.h"

QvUIScreen::QvUIScreen() : TouchCatcher(Then::PassOn), mAnimas{"dianji1", "dianji2", "dianji3", "dianji4"} {
    set_name("ScrnLck");
    shuffle_table(mAnimas);
    on_touch([this](const Touch& touch) {
        if (touch.phase == TouchPhase::Began) show_touch(touch.now);
    });
    listen(EVN_IN_BACKGROUND, [](bool in_background) {
        if (in_background) return;
        ntf_keep_screen(true);
        try_update_check();
    });
    listen(EVN_PACK_ARRIVED, [] { reload_resources(); });
    hold(stage().on_back(NtfApplyKeyBackEvn));
    post_report_data("ChangeScreen", "false", "true");  // the service counts the starts by it
}

void QvUIScreen::show_touch(Vec2 point) {
    Skeleton& glow = add(CreateSkeletonAnimation("atlres/uiskle/dianji", mAnimas.back()));
    glow.remove_at_end();
    glow.set_scale(0.4f * screen().scale);
    glow.set_position(from_world(point));
    std::ranges::rotate(mAnimas, mAnimas.end() - 1);
}

/// Tells that the player is still there.
void QvUIScreen::tick(double) {
    const InGame& game = in_game();
    if (!game.on || game_clock().steady() < game.g_ReportN) return;
    begin_online_reports();
    post_report_data("RoleLogin", std::to_string(get_battle_bag().mRoleTM), "InGame");
}

void add_screen_saver() {
    if (DORoruSCN* root = get_dororu_scene()) root->add(make_node<QvUIScreen>(), 90000);
}

void ntf_keep_screen(bool keep) {
    set_keep_screen_on(keep);
    events().raise(EVN_LGN_NOTICE);
}

void NtfApplyKeyBackEvn() {
    const auto leave = [] { OnClickExitGame("KeyExitGame"); };
    popups().openTipBox({.text = "确定要离开游戏吗？",
                         .buttons = {{.name = "继续"}, {.name = "离开", .on_click = leave}},
                         .locked = true});
}

void OnClickExitGame(std::string_view reason) {
    post_report_data("ResartGame", reason);
    LCExitGameApp();
}
