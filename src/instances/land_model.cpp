#include "instances/land_model.h"

#include "common/hub/red_dot.h"
#include "common/hub/red_rule.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/instances/daily.h"
#include "tables/instances/ids.h"
#include "tables/instances/sky.h"

namespace {

template <class Records>
auto* record_of(Records& records, int32_t id) {
    const auto found = records.find(id);
    return found == records.end() ? nullptr : &found->second;
}

}  // namespace

/// What is refused may stand otherwise on the server, and is asked for.
void LandModel::hear(QvMsgNode& world) {
    world.on([this](const JexGetSkyListMsgAck& list) { take(list); });
    world.on([this](const JexGetTowerDetailMsgAck& detail) {
        floors_[detail.mTowerID] = detail;
        add_dirty_red(RID_TKZC_404002);
        add_dirty_red(RID_TKZC_404003);
        events().raise(LAND_UPDATE, detail.mTowerID);
    });
    world.on([this](const JexTowerChallengeMsgAck& result) {
        StructMsgTower* tower = record_of(towers_, result.mTowerID);
        if (tower && result.mRet == 0) tower->mLayerNum = result.mLayer;
    });

    world.on([this](const JexGetDailyTrialMsgAck& list) { take(list); });
    world.on([this](const JexTrialMopMsgAck& reply) {
        if (reply.mRet != 0) return void(JexSendMsgToS(JexGetDailyTrialMsg{}));
        trials_[reply.mTrialID].mMopTime = reply.mMopTime;
        events().raise(LAND_UPDATE, SID_TEST);
    });
    world.on([this](const JexTrialChallengeMsgAck& result) {
        if (result.mRet != 0) return void(JexSendMsgToS(JexGetDailyTrialMsg{}));
        trials_[result.mTrialID].mPassStage = result.mChallengeState;
        events().raise(LAND_UPDATE, SID_TEST);
    });

    world.on([this](const JexGetDailyChallengeMsgAck& list) {
        for (const StructChallengeInfo& state : list.mChallengeList) challenges_[state.mChallengeID] = state;
        add_dirty_red(RID_MSTZ_402001);
        events().raise(LAND_UPDATE, SID_CHAL);
    });
    world.on([this](const JexChallengeBattleMsgAck& result) {
        if (result.mRet != 0) return void(JexSendMsgToS(JexGetDailyChallengeMsg{}));
        StructChallengeInfo& state = challenges_[result.mChallengeID];
        state.mWipe = result.mWipe, state.mChallengeTime = result.mChallengeTime;
        events().raise(LAND_UPDATE, SID_CHAL);
    });
}

void LandModel::take(const JexGetSkyListMsgAck& list) {
    towers_.clear();
    for (const StructMsgTower& tower : list.mVecTowerReward) {
        if (!get_copy_sky_entry_res(tower.mTowerID)) continue;
        towers_[tower.mTowerID] = tower;
        if (tower.mState == 1) JexSendMsgToS(JexGetTowerDetailMsg{tower.mTowerID});
    }
    events().raise(LAND_UPDATE, SID_SKY);
}

void LandModel::take(const JexGetDailyTrialMsgAck& list) {
    for (const StructTrialInfo& record : list.mTrialList) trials_[record.mTrialID] = record;
    if (trial_lists_++ == 0) add_dirty_red(RID_MRSL_401001);
    events().raise(LAND_UPDATE, SID_TEST);
}

const JexGetTowerDetailMsgAck* LandModel::floors(int32_t tower) const { return record_of(floors_, tower); }
const StructTrialInfo* LandModel::trial(int32_t trial) const { return record_of(trials_, trial); }
const StructChallengeInfo* LandModel::challenge(int32_t challenge) const { return record_of(challenges_, challenge); }

bool LandModel::getSkyEverySt(int32_t tower) const {
    const StructMsgTower* state = record_of(towers_, tower);
    return state && state->mState == 1 && floors(tower) && floors(tower)->mDayRewardStat == 0;
}

bool LandModel::getSkyRewardSt(int32_t tower) const {
    const StructMsgTower* state = record_of(towers_, tower);
    if (!state || state->mState != 1 || !floors(tower)) return false;
    return std::ranges::any_of(get_sky_kind_data(tower), [&](const CopyCsvSky* floor) {
        return floor->mTowerH <= state->mLayerNum && !floor->mAddReward.empty() &&
               !std::ranges::count(floors(tower)->mVecAddRewardLayer, floor->mTowerH);
    });
}

bool LandModel::getCanFreeTest(int32_t trial) const {
    if (trial_lists_ > 1) return getRedDotState(RID_MRSL_401001, trial);
    const StructTrialInfo* record = this->trial(trial);
    if (!record) return false;
    const DailyCsvTrial* next = get_daily_trial_data(trial, record->mPassStage + 1);
    return (next && get_battle_bag().get_main_cur_wave() >= next->mUnlockLv) ||
           record->mMopTime < get_const_value(TRIAL_FREE);
}
