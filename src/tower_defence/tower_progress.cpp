#include "tower_defence/tower_progress.h"

#include <algorithm>

#include "base/clock.h"
#include "net/message_node.h"
#include "player/events.h"
#include "tables/hall/ids.h"
#include "tables/tower_defence/ids.h"

namespace {

bool open_with_new_levels() {
    return std::ranges::any_of(get_all_td_chapters(), [](const QvTdChapCFG* chapter) {
        return chapter->is_chap_open(get_td_stars()) && !chapter->is_all_joined(get_td_stars());
    });
}

bool everything_played() { return !get_all_td_chapters().empty() && !open_with_new_levels(); }

}  // namespace

bool TdDataMgr::can_pick_star_prize() const { return mRwdSt == REWARD_READY && mBoxTM <= game_clock().steady(); }

double TdDataMgr::box_wait() const {
    const double left = mBoxTM - game_clock().steady();
    return left < 1 ? 0 : left;
}

RewardState TdDataMgr::state_of(const QvTdChapRewardCFG& box) const {
    return !box.is_reached(stars) ? REWARD_NOT_YET : get_prize_sta(box.mID) ? REWARD_TAKEN : REWARD_READY;
}

void TdDataMgr::attach_td_level_stars(int32_t level, int32_t count) {
    stars[level] = count;
    mbfullStar |= count >= TD_STAR_NUM;
}

bool td_red_can_join() {
    if (!get_tower_data_mgr().known || everything_played()) return false;
    return get_tower_data_mgr().can_pick_star_prize() || open_with_new_levels();
}

void dispatcher_td_red_evn(bool check) {
    if (check && !open_with_new_levels()) return;
    update_red_dot(RID_CSD_403001);
    update_red_dot(RID_LAND);
}

void hear_tower_messages(QvMsgNode& world) {
    world.on([](const JexMsgTowerDefDataMsgAck& page) {
        if (page.mRet != 0) return;
        TdDataMgr& progress = get_tower_data_mgr();
        progress.known = true;
        for (const auto& [level, stars] : page.mStageData) progress.attach_td_level_stars(level, stars);
        progress.prizes.insert(page.mIds.begin(), page.mIds.end());
        if (!page.isLast()) return;
        events().raise(TOWER_DEF_DATA);
        events().raise(TOWER_DEF_STAGE);
        dispatcher_td_red_evn();
    });
    world.on([](const JexMsgTowerDefGetMsgAck& taken) {
        if (taken.mRet != 0) return void(JexSendMsgToS(JexMsgTowerDefDataMsg{}));  // on another device, perhaps
        get_tower_data_mgr().prizes.insert(taken.mIds.begin(), taken.mIds.end());
        events().raise(TOWER_DEF_GET);
    });
    world.on([](const TdMsgSCOverArg&) {});  // the battle has counted its stars itself
    world.on([](const TdMsgSCFullStar& box) {
        if (box.mRet != 0) return;
        TdDataMgr& progress = get_tower_data_mgr();
        const bool waits = box.mRwdState != REWARD_READY && box.mRemainTime > 0;
        progress.mRwdSt = box.mRwdState;
        progress.mBoxTM = waits ? game_clock().steady() + box.mRemainTime : 0;
        events().raise(EVN_TD_FULL);
        dispatcher_td_red_evn();
    });
}
