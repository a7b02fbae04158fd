#pragma once

#include <optional>
#include <vector>

#include "battle/sim/entry.h"
#include "engine/geometry.h"
#include "tables/castle.h"

class BattleWorld;
class QvBatTeam;

enum BatEvnKind : int32_t { BAT_EVN_LEAD = 101, BAT_EVN_ARMY = 102 };

/// Onlookers wait in groups, and an entry takes its group's place: the leader's, or an army's plus its slot.
inline constexpr int32_t view_lead = 100, view_army = 200;

/// A leader or an army that comes through its gate a little after the battle has begun.
struct QvBatEvn {
    BatEvnKind mEvnID = BAT_EVN_LEAD;
    double mDelay = 0;  // seconds that are left
    bool mbSelf = true;
    int32_t mEnter = MY_DEF_FORM;  // the formation
    int32_t mform = 0;             // its layout: 0 for a leader, an army's slot
    int32_t mViewG = 0;            // 0: nobody waits for it
    int32_t mCount = 1;
    int32_t mCmdLv = 0;  // leaders only
    int32_t mUnit = 0, mHeroLv = 1;
    Vec2 mPlace;  // the enemy's gate
};

/// As strong as its level and the player's own temple and runes make it, on either side.
BattleEntry entry_of(const QvBatEvn& evn);

/// Who is still to come.
class TimedEntries {
public:
    void add_bat_evn(const QvBatEvn& evn) { mEvnLst.push_back(evn); }
    void clear_all_evns() { mEvnLst.clear(); }
    void init_batctrl_evn(const QvBatTeam& team);  // the own leader, then the armies a second apart
    void update_bat_evn(double dt, BattleWorld* world);

private:
    std::vector<QvBatEvn> mEvnLst;
};
