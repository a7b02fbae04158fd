#include "instances/land_model.h"

#include "common/hub/red_dot.h"
#include "common/hub/red_rule.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/constant_ids.h"
#include "tables/instances/daily.h"
#include "tables/instances/sky.h"
#include "tables/system_ids.h"

namespace {

template <class Records>
auto* record_of(Records& records, int32_t id) {
    const auto found = records.find(id);
    return found == records.end() ? nullptr : &found->second;
}

}  // namespace

LandModel::LandModel() {
    for (const TowerKind tower : kTowers) skyData[tower];
    for (const int32_t trial : kTrials) testData[trial];
    for (int32_t challenge = SID_CHAL_20301; challenge <= SID_CHAL_20304; ++challenge) chalData[challenge];
}

void LandModel::setSkyOpenSt(int32_t tower, bool open) {
    if (Tower* record = record_of(skyData, tower)) record->isOpen = open;
}

void LandModel::setSkyEverySt(int32_t tower, int32_t taken) {
    if (Tower* record = record_of(skyData, tower)) record->everySt = taken == 0;
}

void LandModel::insertRewardList(int32_t tower, int32_t floor) {
    if (Tower* record = record_of(skyData, tower)) record->rewardList.insert(floor);
}

void LandModel::setSkyLayer(int32_t tower, int32_t floor) {
    if (Tower* record = record_of(skyData, tower)) record->batLayer = floor;
}

bool LandModel::getSkyEverySt(int32_t tower) const {
    const Tower* record = record_of(skyData, tower);
    return record && record->isOpen && record->everySt;
}

bool LandModel::getSkyRewardSt(int32_t tower) const {
    const Tower* record = record_of(skyData, tower);
    if (!record || !record->isOpen) return false;
    return std::ranges::any_of(get_sky_kind_data(tower), [record](const CopyCsvSky* floor) {
        return floor->mTowerH <= record->batLayer && !floor->mAddReward.empty() &&
               !record->rewardList.contains(floor->mTowerH);
    });
}

void LandModel::initCntAutoAdd() {
    if (initTNum++ == 0) add_dirty_red(RID_MRSL_401001);
}

void LandModel::setTestNum(int32_t trial, int32_t sweeps) {
    if (Trial* record = record_of(testData, trial)) record->mTestNum = sweeps;
}

void LandModel::setPassStage(int32_t trial, int32_t stage) {
    if (Trial* record = record_of(testData, trial)) record->mPassStage = stage;
}

bool LandModel::getCanFreeTest(int32_t trial) const {
    if (initTNum > 1) return getRedDotState(RID_MRSL_401001, trial);  // what he has looked at stays dark
    const Trial* record = record_of(testData, trial);
    if (!record) return false;
    const DailyCsvTrial* next = get_daily_trial_data(trial, record->mPassStage + 1);
    return (next && get_battle_bag().get_main_cur_wave() >= next->mUnlockLv) ||
           record->mTestNum < get_const_value(TRIAL_FREE);
}

void LandModel::setChalNum(int32_t challenge, int32_t tries) {
    if (int32_t* record = record_of(chalData, challenge)) *record = tries;
}

int32_t LandModel::getChalNum(int32_t challenge) const {
    const int32_t* record = record_of(chalData, challenge);
    return record ? *record : 0;
}
