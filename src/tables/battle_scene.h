#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/attribute.h"
#include "tables/skeleton_name.h"
#include "tables/table.h"

/// What a battlefield looks and sounds like.
struct ScnBatCsv {
    int32_t mScnID = 0;
    std::string mScnBkg, mScnLGC;  // background and logic map
    int32_t mScnWh = 0;
    int32_t mMusicID = 0;
    SkeletonName mScnEff;  // a decoration that moves
    PointCell mEffPos;

    static constexpr std::string_view kFile = "tables/Config_Scene.csv";
    int32_t key() const { return mScnID; }
    void read(const CsvRow& row);

    std::string get_scn_bkg() const;
    std::string get_scn_lgc() const;  // empty without one
    int32_t get_scene_music() const { return mMusicID > 0 ? mMusicID : 9500001; }
};
const ScnBatCsv* get_bat_scene_data(int32_t scene);

/// How a castle looks for its remaining hit points, from the unharmed one down to the ruin.
struct CsvEffCastle {
    std::string mAtlNm, mAnima;
    int32_t mPerHP = 100;  // highest percentage of this look

    static constexpr std::string_view kFile = "tables/Config_CastleEff.csv";
    int32_t key() const { return mPerHP; }
    void read(const CsvRow& row);
    bool is_same_cfg(const CsvEffCastle* other) const {
        return other && mAtlNm == other->mAtlNm && mAnima == other->mAnima;
    }
};
const CsvEffCastle* get_eff_castle(double percent);

/// What a line-up earns by the races of its heroes.
struct AtrTeamCsv {
    int32_t mAtrType = 0;  // 1 to 6: by race points; 7 and 8: by heroes of race 5 and 6
    std::string mIcnFile;
    bool mbReplace = false;
    int32_t mPoints = 0;
    std::vector<std::string> mAtrAdd;  // attribute operations
    std::string mAtrDes;
    int32_t mTextID = 0;

    static constexpr std::string_view kFile = "tables/cfgPVE/Config_Lineup.csv";
    int32_t key() const { return mAtrType; }
    int32_t group() const { return mAtrType; }
    bool valid() const { return mAtrType > 0; }
    void read(const CsvRow& row);
};

/// All bonuses of a kind, as the panel shows them.
const std::unordered_map<int64_t, std::vector<const AtrTeamCsv*>>& get_all_team_atr();
/// The one that a line-up has: by its race points, and by its number of heroes of race 5 (group 7) or 6 (group 8).
const AtrTeamCsv* get_atr6_team(int32_t points);
const AtrTeamCsv* get_atr7_team(int32_t count, int32_t group);
