#include "hall/world_news.h"

#include <utility>

#include "app/events.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/hub/points.h"
#include "common/hub/red_dot.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "protocol/idle_reward.h"
#include "protocol/player_info.h"
#include "protocol/point.h"
#include "protocol/red_dot.h"
#include "protocol/territory_tax.h"
#include "tables/hall/ids.h"
#include "tables/hero/ids.h"

namespace {

struct IdleNews {
    bool mbPrizeG = true;   // nothing has come yet
    bool mbPrizeS = false;  // the first news was a full castle
};

void on_sc_msg_674(const GJMsgSCGet& idle) {
    BatOBJBag& bag = get_battle_bag();
    auto& news = session().get<IdleNews>();
    const bool first = std::exchange(news.mbPrizeG, false), known = bag.mItmGJ.has_value();
    bag.mZanTM = get_local_time() - idle.mGjTime;
    bag.mItmGJ.emplace();
    for (const CfgCountPair& item : idle.mItems) {
        bag.mItmGJ->push_back({.what = ItemDT{.mCfgID = item.mCfgID, .mCount = item.mCount}});
    }
    bag.mCoinDay = idle.mCoinDay, bag.mHeroExDay = idle.mHeroExDay, bag.mExDay = idle.mExDay;
    bag.mMaxGJTM = idle.mMaxTime;
    bag.mZanJB = bag.mZanJY = 0;
    if (first && idle.mGjTime >= idle.mMaxTime) {
        news.mbPrizeS = true;
    } else if (known) {
        events().raise(EVN_GJ_PRIZE, true);
    }
}

void on_sc_msg_676(const GJMsgSCPick& taken) {
    if (taken.mCode != 0) return show_tips_pop(get_game_text(2174, "无离线奖励可领取"));
    BatOBJBag& bag = get_battle_bag();
    bag.mZanTM = get_local_time() - taken.mGjTime;
    bag.mItmGJ.emplace();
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
    world.on([](const FastMsgSCResu& uses) { setRedDotState(RID_FAST_700001, uses.mRemainNum == uses.mMaxNum); });
}

}  // namespace

void hear_world_news(QvMsgNode& world) {
    world.on([](const GJMsgSCGet& idle) { on_sc_msg_674(idle); });
    world.on([](const GJMsgSCPick& taken) { on_sc_msg_676(taken); });
    world.on([](const JexPointGet& points) { on_sc_msg_502(points); });
    hear_red_dots(world);
    world.on([](const JxGetTitleInfoMsgAck& title) { get_battle_bag().mTitleId = title.mTitleId; });
    world.on([](const JexMsgHeadFrameRet& frames) {
        auto& held = get_battle_bag().mFrames;  // a later answer tells only what has changed
        for (const NetHeadFrame& frame : frames.mFrames) {
            held[frame.mDbID] = {frame.mDbID, frame.mCfgID, frame.mUseNum, frame.mGotTime, frame.mExpTime};
        }
    });
}

bool take_full_castle() { return std::exchange(session().get<IdleNews>().mbPrizeS, false); }
