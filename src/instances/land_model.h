#pragma once

#include <cstdint>
#include <map>

#include "base/event.h"
#include "base/owner.h"
#include "net/message_node.h"
#include "protocol/daily_battles.h"
#include "protocol/tower.h"

/// Worth another look: a tower by its id, or all of SID_SKY, SID_TEST or SID_CHAL.
inline constexpr EventKey<int32_t> LAND_UPDATE{"LandUpdate"};

/// Towers, trials and challenges as the server has told of them.
class LandModel {
public:
    void hear(QvMsgNode& world);

    using Towers = std::map<int32_t, StructMsgTower>;
    const Towers& towers() const { return towers_; }

    // None before the server has told.
    const JexGetTowerDetailMsgAck* floors(int32_t tower) const;
    const StructTrialInfo* trial(int32_t trial) const;
    const StructChallengeInfo* challenge(int32_t challenge) const;

    bool getSkyEverySt(int32_t tower) const;   // the daily reward waits
    bool getSkyRewardSt(int32_t tower) const;  // a floor's extra reward does
    /// A new stage, or a free sweep. What the player has looked at stays dark until the next day.
    bool getCanFreeTest(int32_t trial) const;
    void forget_looks() { trial_lists_ = 0; }

private:
    void take(const JexGetSkyListMsgAck& list);
    void take(const JexGetDailyTrialMsgAck& list);

    Towers towers_;
    std::map<int32_t, JexGetTowerDetailMsgAck> floors_;
    std::map<int32_t, StructTrialInfo> trials_;
    std::map<int32_t, StructChallengeInfo> challenges_;
    int trial_lists_ = 0;
};

inline LandModel& land_model() { return session().get<LandModel>(); }

void add_instance_reds();
