#include "battle/course/start_request.h"

#include <algorithm>

#include "base/log.h"
#include "battle/course/reports.h"
#include "common/kit/toast.h"
#include "engine/timer_list.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/battle_team.h"

namespace {

constexpr double kStartSilence = 5;  // seconds

void say_start_failed() { show_tips_pop(3029, "进入战斗失败，请稍后再试"); }

}  // namespace

void BattleStartRequest::send(const QvBatArg& battle, int32_t team_id, Accepted accepted, Refused refused) {
    if (!buttons_.begin()) return;
    const int32_t kind = battle.mBatSysID;
    answer_ = wait_for_message([=, this](const BatMsgSCStart& reply) {
        const bool unnamed_refusal = reply.mIdOfSys == 0 && reply.mCode != BATTLE_RET_SUCCESS;
        if (reply.mIdOfSys == kind || unnamed_refusal) answered(reply, kind, accepted, refused);
    });
    silence_ = mind_start_silence();
    const BatMsgCSStart ask{.mUid = get_role_id(),
                            .mTeamID = kind == BAT_KND_TRAN ? 0 : team_id,  // its line-up changes on the way
                            .mSvrBat = get_msg_copy_type(kind),
                            .mIdOfSys = kind,
                            .mStarArg = create_bat_start_msg_arg(battle)};
    JexSendMsgToS(ask);
    post_to_report(ask);
}

void BattleStartRequest::answered(BatMsgSCStart reply, int32_t kind, Accepted accepted, Refused refused) {
    answer_.end();
    silence_.end();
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
    show_tips_no_box("请先带上英雄或建筑");
    return false;
}

Subscription mind_start_silence() { return battle_deadline(kStartSilence, say_start_failed); }

Subscription battle_deadline(double seconds, std::function<void()> late) {
    const int timer = session().get<TimerList>().add(seconds, [late = std::move(late)](double) { late(); });
    return when_ended([timer] {
        if (auto* timers = session().find<TimerList>()) timers->end(timer);
    });
}
