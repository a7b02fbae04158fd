#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "tables/table.h"

/// An opponent whom the arenas offer where no player fits. All of its side is here.
struct QvRobotDT {
    struct Unit {
        int32_t mCfgID = 0, mHeroLv = 1;
        int32_t mColor = 0;               // a hero's grade,
        std::array<int32_t, 5> mEquip{};  // what it wears; 0: nothing there
        int32_t mArtifact = 0, mArtiLv = 0;
        int32_t mLeaderLv = 1;  // how many a leader commands
    };
    struct Place {
        int32_t slot = 0;
        double x = 0, y = 0;
    };
    /// The first place is the first unit's, whatever slot it names.
    struct Group {
        std::vector<std::optional<Unit>> units;
        std::vector<Place> places;
    };

    int32_t mRobotId = 0;
    std::string mRobotName;
    int32_t mRobotLv = 0, mHeadId = 0, mFrameId = 0;
    int32_t mArchLv = 0, mCastleLv = 0;
    double mRobPower = 0;
    Group mHeros, mLead, mArmys, mBuilds;

    static constexpr std::string_view kFile = "tables/Config_Robot.csv";
    int32_t key() const { return mRobotId; }
    void read(const CsvRow& row);
};

const QvRobotDT* get_robot_data(int32_t robot);
const std::vector<QvRobotDT>& get_all_robots();
int64_t cal_robot_team_power(int32_t robot);  // 0 for an unknown one
