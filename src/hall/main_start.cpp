#include "hall/main_start.h"

#include <algorithm>

#include "app/sounds.h"
#include "base/format.h"
#include "battle/course/reports.h"
#include "common/guide/guide.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/profile.h"
#include "protocol/player_info.h"
#include "tables/guide.h"

namespace {

constexpr double kJumpSilence = 5;  // seconds

}  // namespace

MainStart::MainStart(const MainStartButtons& buttons, std::function<void(const BatMsgSCStart&)> begin)
    : ui_(buttons), begin_(std::move(begin)) {
    ui_.circleNode->set_scale(Vec2{1, -1});  // from above: below lies the bar with the tabs
    ui_.btnStart->on_click([this] {
        play_sfx_sound("gamesfx/bat_start.mp3");
        click_battle_start(false);
    });
    ui_.btnGo->on_click([this] { send_msg_main_start(); });
    ui_.btnJump->on_click([this] {
        ref_main_jump_inf();
        if (mJmpInf.mbJump) {
            send_msg_main_jump();
        } else {
            send_msg_main_start();
        }
    });
}

void MainStart::ref_main_jump_inf() {
    mJmpInf = check_jump_bat_main();
    for (Button* button : {ui_.btnGo, ui_.btnJump}) button->set_visible(mJmpInf.mbJump);
    ui_.btnStart->set_visible(!mJmpInf.mbJump);
    ui_.btnJump->set_title(format_text("快速前进%d关", {mJmpInf.mJumpLv - mJmpInf.mNextLv + 1}));
    ui_.JupLvTx->set_text(format_text("第%d关", {mJmpInf.mJumpLv + 1}));
}

void MainStart::update_circle() const {
    const int32_t next = get_battle_bag().get_main_next_wave();
    const auto early = [next](const ShowCircleCsv& stage) { return stage.mSLv == next; };
    ui_.circleNode->set_visible(
        sent_here_ || (get_guide_instance().get_guide_step() == 0 && std::ranges::any_of(get_circle_table(), early)));
}

void MainStart::click_battle_start(bool bGo) {
    ref_main_jump_inf();
    if (!mJmpInf.mbJump || bGo) send_msg_main_start();
}

void MainStart::send_msg_main_start(bool again) {
    sent_here_ = false;
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team || waits()) return;
    bool defended = false;
    change_main_team([&](QvBatTeam& wall) {
        wall.clear_lost_members();
        defended = has_defenders(wall);
        if (defended && !wall.send_team_to_server()) wall.update_team_on_battle();
    });
    if (!defended) return;
    const QvBatArg next{.mStageID = get_battle_bag().get_main_next_wave(), .mBatSysID = BAT_KND_MAIN};
    start_.send(next, team->mTeamID, begin_, [this, again](BattleCode why) {
        const bool behind = why == BATTLE_RET_SYSDATA && !again;
        if (behind) {
            ask_for_stage();
        } else {
            get_guide_instance().exception_to_guide();
        }
        return behind;
    });
}

/// The server stands at another one. The player wants to fight whichever is next.
void MainStart::ask_for_stage() {
    silence_ = mind_start_silence();
    stage_.send(JexMsgPlayerInfo{get_role_id()}, [this](const JexMsgPlayerInfoACK&) {
        silence_.end();
        send_msg_main_start(true);
    });
}

void MainStart::send_msg_main_jump() {
    sent_here_ = false;
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team || waits()) return;
    change_main_team([](QvBatTeam& wall) { wall.clear_lost_members(); });
    BatMsgCSJump ask;
    ask.mPower = static_cast<int64_t>(mJmpInf.mPlyPwr);
    ask.mFormationID = team->mTeamID;
    ask.mSystemID = BAT_KND_MAIN;
    ask.mStage = mJmpInf.mJumpLv;
    const auto say_failed = [] { show_pop_tips("快速前进失败，请稍后再试"); };
    silence_ = battle_deadline(kJumpSilence, say_failed);
    jump_.send(ask, [this, say_failed](const BatMsgSCJump& reply) {
        silence_.end();
        if (reply.mResult != 0) say_failed();
    });
    post_to_report(ask);
}
