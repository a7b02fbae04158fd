#pragma once

#include <cstdint>
#include <map>
#include <set>

#include "base/owner.h"

/// What the red dots know of towers, trials and challenges. Nothing is fetched for it: the screens write down what the
/// server tells them, so a tower counts as closed until the sky city has been seen. Unknown ids are ignored.
class LandModel {
public:
    LandModel();

    void setSkyOpenSt(int32_t tower, bool open);
    void setSkyEverySt(int32_t tower, int32_t taken);  // the daily reward
    void insertRewardList(int32_t tower, int32_t floor);
    void setSkyLayer(int32_t tower, int32_t floor = 0);
    bool getSkyEverySt(int32_t tower) const;   // the daily reward waits
    bool getSkyRewardSt(int32_t tower) const;  // a floor's extra reward does

    void initCntAutoAdd();  // a whole list of trials has come
    void setTestNum(int32_t trial, int32_t sweeps);
    void setPassStage(int32_t trial, int32_t stage);
    bool getCanFreeTest(int32_t trial) const;  // a new stage, or a free sweep

    void setChalNum(int32_t challenge, int32_t tries);
    int32_t getChalNum(int32_t challenge) const;

private:
    struct Tower {
        bool isOpen = false, everySt = false;
        std::set<int32_t> rewardList;
        int32_t batLayer = 0;
    };
    struct Trial {
        int32_t mTestNum = 0, mPassStage = 0;
    };
    std::map<int32_t, Tower> skyData;
    std::map<int32_t, Trial> testData;
    std::map<int32_t, int32_t> chalData;  // tries left
    int initTNum = 0;
};

inline LandModel& land_model() { return session().get<LandModel>(); }

void add_instance_reds();
