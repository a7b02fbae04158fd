#pragma once

#include <set>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/tower_defence.h"
#include "tables/tower_defence/chapters.h"

/// How far the player is in tower defence.
struct TdDataMgr {
    bool known = false;  // the server has told
    TdStars stars;
    std::set<int32_t> prizes;  // of chapters, taken already
    bool mbfullStar = false;   // a level has all its stars, which opens the daily box
    RewardState mRwdSt = REWARD_NOT_YET;
    double mBoxTM = 0;  // until then the box is closed, by the game's steady clock

    bool has_full_star_level() const { return mbfullStar; }
    int32_t get_prize_sta(int32_t prize) const { return prizes.contains(prize); }
    bool can_pick_star_prize() const;
    double box_wait() const;  // seconds; 0 where no countdown runs
    RewardState state_of(const QvTdChapRewardCFG& box) const;

    void attach_td_level_stars(int32_t level, int32_t count);
};
inline TdDataMgr& get_tower_data_mgr() { return session().get<TdDataMgr>(); }
inline const TdStars& get_td_stars() { return get_tower_data_mgr().stars; }

/// Whether tower defence deserves its red dot. Once every level has been played it never does again.
bool td_red_can_join();
/// Lets the red dots look again; with `check` only when there are new levels.
void dispatcher_td_red_evn(bool check = false);

void hear_tower_messages(class QvMsgNode& world);

inline constexpr EventKey<> TOWER_DEF_DATA{"TOWER_DEF_DATA"};
inline constexpr EventKey<> TOWER_DEF_STAGE{"TOWER_DEF_STAGE"};
inline constexpr EventKey<> TOWER_DEF_GET{"TOWER_DEF_GET"};
inline constexpr EventKey<> EVN_TD_FULL{"CustomEvnTdFull"};

/// The result of a won battle has been closed.
struct TdVictory {
    int32_t mStar = 0, mOlds = 0;  // won now, and held before
    bool mbPass = false;           // for the first time
    const QvTdLvCFG* mLvCFG = nullptr;
};
inline constexpr EventKey<TdVictory> EVN_TD_MAP{"CustomEvnTdMap"};
