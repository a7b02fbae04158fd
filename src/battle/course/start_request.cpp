#include "battle/course/start_request.h"

#include <algorithm>
#include <map>

#include "base/log.h"
#include "battle/course/course.h"
#include "battle/course/reports.h"
#include "common/kit/toast.h"
#include "common/popups/in_turn.h"
#include "engine/timer_list.h"
#include "net/line_events.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/battle_team.h"
#include "player/popups.h"

namespace {

constexpr double kStartSilence = 5;  // seconds
constexpr double kUntilFree = 0.5;   // between two looks whether he can be asked

void say_start_failed() { show_tips_pop(3029, "进入战斗失败，请稍后再试"); }

/// Starts of which the player was told that they have failed, by their kind. He may have gone on meanwhile, so they
/// outlive whoever asked. When the server agrees after all, he is asked; else the battle would stay open there.
class LateStarts {
public:
    struct Start {
        QvBatArg battle;
        std::weak_ptr<void> asker;
        BattleStartRequest::Accepted accepted;
    };
    void expect(Start start);
    void forget(int32_t kind) { by_kind_.erase(kind); }  // he has asked again

private:
    struct Expected {
        Start start;
        Subscription answer, next_look;
        std::optional<BatMsgSCStart> reply;  // the latest: the server knows no other
    };
    void answered(const BatMsgSCStart& reply, int32_t kind);
    void ask_player(int32_t kind);
    void decide(int32_t kind, bool fights);

    std::map<int32_t, Expected> by_kind_;
};

void LateStarts::expect(Start start) {
    start.battle.make_over_arg = nullptr;  // its maker may be gone by then
    const int32_t kind = start.battle.mBatSysID;
    by_kind_[kind] = {std::move(start),
                      wait_for_message([this, kind](const BatMsgSCStart& reply) { answered(reply, kind); })};
}

void LateStarts::answered(const BatMsgSCStart& reply, int32_t kind) {
    if (reply.mIdOfSys != kind) return;
    if (reply.mCode != BATTLE_RET_SUCCESS) return forget(kind);  // he knows already
    if (!std::exchange(by_kind_[kind].reply, reply)) ask_player(kind);
}

void LateStarts::ask_player(int32_t kind) {
    Expected& late = by_kind_[kind];
    if (late.start.asker.expired() || is_other_battle_open(kind)) return decide(kind, false);
    // Also when he has been asked: another box or a new day takes the question away.
    late.next_look = battle_deadline(kUntilFree, [this, kind] { ask_player(kind); });
    if (is_player_wanted()) return;
    popups().openTipBox(
        {.text = "刚才的战斗已经准备好了，现在出战吗？",
         .buttons = {{"出战", [this, kind] { decide(kind, true); }}, {"不了", [this, kind] { decide(kind, false); }}},
         .locked = true});
}

void LateStarts::decide(int32_t kind, bool fights) {
    const auto late = by_kind_.extract(kind);
    if (!late || !late.mapped().reply) return;  // he has asked again while the question stood
    const auto& [start, answer, next_look, reply] = late.mapped();
    if (fights && !start.asker.expired()) return start.accepted(*reply);
    const BatMsgCSOver left{.mUid = get_role_id(),
                            .mBatUID = reply->mBatUID,
                            .mSvrBat = get_msg_copy_type(kind),
                            .mIdOfSys = kind,
                            .mVictory = BATTLE_RESULT_ERR,
                            .mOverArg = create_bat_over_msg_arg(start.battle, {})};
    JexSendMsgToS(left);
    post_to_report(left);
}

}  // namespace

void BattleStartRequest::send(const QvBatArg& battle, int32_t team_id, Accepted accepted, Refused refused,
                              std::function<void()> lost) {
    if (buttons_.waits() || await_certainty()) return;
    buttons_.begin();  // another battle's answer doesn't end it
    const int32_t kind = battle.mBatSysID;
    session().get<LateStarts>().forget(kind);
    answer_ = wait_for_message([=, this](const BatMsgSCStart& reply) {
        const bool unnamed_refusal = reply.mIdOfSys == 0 && reply.mCode != BATTLE_RET_SUCCESS;
        if (reply.mIdOfSys == kind || unnamed_refusal) answered(reply, kind, accepted, refused);
    });
    silence_ = battle_deadline(kStartSilence, [=, this] {
        answer_ = wait_for_message([this, kind](const BatMsgSCStart& late) {
            if (late.mIdOfSys == kind || late.mIdOfSys == 0) certain_.end();  // it wasn't lost
        });
        session().get<LateStarts>().expect({battle, life_, accepted});
        say_start_failed();
    });
    break_ = events().on(EVN_LINE_LOST, [this] { await_certainty(); });
    certain_ = events().on(EVN_CERTAIN, [this, lost = std::move(lost)] {
        if (get_packet_mgr().is_under_way(BatMsgCSStart::kId)) return;
        certain_.end();
        if (lost) lost();
    });
    const BatMsgCSStart ask{.mUid = get_role_id(),
                            .mTeamID = kind == BAT_KND_TRAN ? 0 : team_id,  // its line-up changes on the way
                            .mSvrBat = get_msg_copy_type(kind),
                            .mIdOfSys = kind,
                            .mStarArg = create_bat_start_msg_arg(battle)};
    JexSendMsgToS(ask);
    post_to_report(ask);
}

/// Where the last start is in doubt, the buttons are off until it is known what has become of it.
bool BattleStartRequest::await_certainty() {
    const bool in_doubt = get_packet_mgr().is_in_doubt(BatMsgCSStart::kId);
    if (in_doubt) {
        buttons_.end();  // they waited for any answer
        buttons_.begin(BatMsgCSStart::kId);
    }
    return in_doubt;
}

void BattleStartRequest::answered(BatMsgSCStart reply, int32_t kind, Accepted accepted, Refused refused) {
    answer_.end();
    silence_.end();
    break_.end();
    certain_.end();
    buttons_.end();
    if (reply.mCode == BATTLE_RET_SUCCESS) return accepted(reply);
    if (refused && refused(reply.mCode)) return;
    if (reply.mCode == BATTLE_RET_SYSDATA) log_line("BattleStart", {{"SysId", reply.mIdOfSys}}, "levelEr");
    log_line("BattleStart", "msg_3002: Code = " + std::to_string(reply.mCode));
    say_start_failed();
    reply.mIdOfSys = kind;
    if (overrules_) accepted(reply);
}

bool has_defenders(const QvBatTeam& team) {
    const auto stands = [](const auto& member) { return !member.second.is_empty(); };
    if (std::ranges::any_of(team.mHero, stands) || std::ranges::any_of(team.mBuild, stands)) return true;
    show_pop_tips("请先带上英雄或建筑");
    return false;
}

Subscription mind_start_silence() { return battle_deadline(kStartSilence, say_start_failed); }

Subscription battle_deadline(double seconds, std::function<void()> late) {
    const int timer = session().get<TimerList>().add(seconds, [late = std::move(late)](double) { late(); });
    return when_ended([timer] {
        if (auto* timers = session().find<TimerList>()) timers->end(timer);
    });
}
