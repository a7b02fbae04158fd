#pragma once

#include <string>

#include "tables/attribute.h"
#include "tables/skeleton_name.h"
#include "tables/table.h"

enum StatusProfit : int32_t { STATUS_NEUTRAL = 0, STATUS_DEBUFF = 1, STATUS_BUFF = 2 };

/// A buff or debuff: how long it lasts, how it stacks and ticks, and what it does.
struct JXStatuCsv {
    int32_t mStaID = 0;
    int32_t mStatusProfit = 0;
    int32_t mStatusKind = 0;
    int32_t mStatusLv = 1;
    std::string mStatusName, mStatusDes;
    double mStatusTime = 0;  // 0: until removed
    int32_t mStatusSup = 0;  // most copies; 0 doesn't stack
    int32_t mStatusTn = 0;   // how often it takes effect; 0 without limit
    double mStatusTI = 0;    // seconds between two effects; 0 works all the time
    std::string mStatusIco;
    int32_t mStatusEff = 0;
    AttrOperations mStatusAtts;
    int32_t mStatusSkill = 0;
    int32_t mStatusAttsAS = 0, mStatusSkillAS = 0;    // when it is cut short
    int32_t mStatusAttsEnd = 0, mStatusSkillEnd = 0;  // when it ends by itself

    static constexpr std::string_view kFile = "tables/Config_Status.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mStaID; }
    void read(const CsvRow& row);
};

/// What a leader spreads around itself.
struct AuraCsv {
    int32_t mAuraID = 0;
    std::string mAuraName, mAuraDesc, mAuraIco;
    std::string mAuraEffct;  // folder|animation

    static constexpr std::string_view kFile = "tables/Config_Aura.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mAuraID; }
    void read(const CsvRow& row);
    SkeletonName getEffectInfo() const;
};

const JXStatuCsv* get_status_of(int32_t status);
const AuraCsv* get_aura_of(int32_t aura);
