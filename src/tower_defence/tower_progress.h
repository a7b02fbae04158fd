#pragma once

#include <functional>
#include <map>
#include <set>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/tower_defence.h"

inline constexpr int32_t TD_STAR_NUM = 3;  // stars of a perfect level

/// How far the player is in tower defence.
struct TdDataMgr {
    bool known = false;                // the server has told
    std::map<int32_t, int32_t> stars;  // by level
    std::set<int32_t> prizes;          // of chapters, taken already
    bool mbfullStar = false;           // a level has all its stars, which opens the daily box
    RewardState mRwdSt = REWARD_NOT_YET;
    double mBoxTM = 0;  // until then the box is closed, by the game's steady clock

    bool has_full_star_level() const { return mbfullStar; }
    int32_t get_prize_sta(int32_t prize) const { return prizes.contains(prize); }
    bool can_pick_star_prize() const;
};
inline TdDataMgr& get_tower_data_mgr() { return session().get<TdDataMgr>(); }

/// What only the table of chapters can tell. Tower defence puts it in.
struct TowerChapters {
    std::function<bool()> open_with_new_levels = [] { return false; };  // an open chapter has a level never played
    std::function<bool()> all_open = [] { return false; };
};

/// Whether tower defence deserves its red dot. Once every level has been played it never does again.
bool td_red_can_join();
/// Lets the red dots look again; with `check` only when there are new levels.
void dispatcher_td_red_evn(bool check = false);

void hear_tower_messages(class QvMsgNode& world);

inline constexpr EventKey<> TOWER_DEF_DATA{"TOWER_DEF_DATA"};
inline constexpr EventKey<> TOWER_DEF_STAGE{"TOWER_DEF_STAGE"};
inline constexpr EventKey<> TOWER_DEF_GET{"TOWER_DEF_GET"};
inline constexpr EventKey<> EVN_TD_MAP{"CustomEvnTdMap"};
inline constexpr EventKey<> EVN_TD_FULL{"CustomEvnTdFull"};
