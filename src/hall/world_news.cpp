#include "hall/world_news.h"

#include <utility>

#include "app/events.h"
#include "base/game_text.h"
#include "common/hub/points.h"
#include "common/hub/red_dot.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "protocol/idle_reward.h"
#include "protocol/point.h"
#include "protocol/red_dot.h"
#include "tables/hero/ids.h"

namespace {

struct IdleNews {
    bool mbPrizeG = true;   // nothing has come yet
    bool mbPrizeS = false;  // the first news was a full castle
};

void on_sc_msg_674(const GJMsgSCGet& idle) {
    auto& news = session().get<IdleNews>();
    const bool first = std::exchange(news.mbPrizeG, false), known = get_battle_bag().mItmGJ.has_value();
    take_idle_rewards(idle);
    news.mbPrizeS |= first && idle.mGjTime >= idle.mMaxTime;
    if (known || news.mbPrizeS) events().raise(EVN_GJ_PRIZE, true);
}

void on_sc_msg_676(const GJMsgSCPick& taken) {
    if (taken.mCode != 0) return show_tips_pop(get_game_text(2174, "无离线奖励可领取"));
    take_idle_rewards(taken);
    events().raise(EVN_GJ_PRIZE, false);
}

void on_sc_msg_502(const JexPointGet& points) {
    if (points.mPointKind != PKIND_T) return;
    for (const PointReward& taken : points.mPointData) claimed_point_rewards(PKIND_T).insert(taken.mCfgID);
    update_red_dot(RID_HERO_50105);
}

void hear_red_dots(QvMsgNode& world) {
    world.on([](const JexRedCancelResult&) {});  // they are out already
    world.on([](const JexRedDataResult& reds) {
        if (reds.mRet == 0) events().raise(RED_SERVICE_PUSH, reds);
    });
}

}  // namespace

void hear_world_news(QvMsgNode& world) {
    world.on([](const GJMsgSCGet& idle) { on_sc_msg_674(idle); });
    world.on([](const GJMsgSCPick& taken) { on_sc_msg_676(taken); });
    world.on([](const JexPointGet& points) { on_sc_msg_502(points); });
    hear_red_dots(world);
}

bool take_full_castle() { return std::exchange(session().get<IdleNews>().mbPrizeS, false); }
