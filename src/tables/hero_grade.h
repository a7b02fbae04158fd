#pragma once

#include <array>
#include <string>
#include <vector>

#include "tables/attribute.h"
#include "tables/skeleton_name.h"
#include "tables/table.h"

/// A hero climbs grades 1 to 15, each with its colour, stars, level cap and strength.
enum GradeColor : int32_t {
    GCO_GREEN = 2,
    GCO_BLUE = 3,
    GCO_PURPLE = 4,
    GCO_ORANGE = 5,
    GCO_RED = 6,
    GCP_COLOUR = 7,  // the rainbow of the highest grades
};

inline constexpr int32_t HGID_1 = 1, HGID_2 = 2, HGID_3 = 3, HGID_4 = 4, HGID_5 = 5, HGID_6 = 6, HGID_7 = 7, HGID_8 = 8,
                         HGID_9 = 9, HGID_10 = 10, HGID_11 = 11, HGID_12 = 12, HGID_13 = 13, HGID_14 = 14, HGID_15 = 15;

/// Ordinary races and the royal one climb by different rules.
enum GradeGroup : int32_t { GRADE_ORDINARY = 1, GRADE_ROYAL = 2 };

struct HeroGrade {
    /// So many heroes of a grade: slot 1 takes copies of the hero itself, slot 2 heroes of its race, slot 3 any.
    struct Need {
        int32_t mColor = 0;
        int32_t mNeedNum = 0;
    };

    int32_t group_id = GRADE_ORDINARY;
    int32_t mHeroGrade = 0;
    std::string mNameGrade;
    int32_t mGradeColor = GCO_GREEN;
    std::vector<int32_t> mDecompNum;  // what taking a hero apart gives, item by item; empty: it can't be taken apart
    int32_t mMaxLv = 0;
    int32_t mHeroStarType = 0, mHeroStar = 0;  // picture and number of its stars
    int32_t mHeroColor = 0;
    std::string mGradeName, mGNameEx;  // texts about the grade
    std::array<Need, 3> mNeedHeros;    // what the next grade takes
    double mGradeAttr = 0;             // strength: level factor * mGradeAttr + mAtrAdd
    double mAtrAdd = 0;

    static constexpr std::string_view kFile = "tables/Config_Grade.csv";
    int64_t key() const { return joined_key(group_id, mHeroGrade); }
    int32_t group() const { return group_id; }
    void read(const CsvRow& row);

    const std::array<Need, 3>& getNeedHeros() const { return mNeedHeros; }
    bool is_white_grade() const { return mGradeColor == GCP_COLOUR; }

    // Pictures in the grade's colour
    std::string get_racebg_res() const;
    std::string get_opacity_res() const;
    std::string get_half_res() const;
    std::string get_half_res_ex() const;
    std::string get_opacity_tj() const;
    std::string get_opacity_tag() const;
    std::string get_pvp_hero_tag() const;

    // The rainbow that runs round pictures of the highest grades, in a loop; none for all others. The node that plays
    // it is called kRainbowNode.
    SkeletonName get_cai_bankuang() const;   // round a half portrait,
    SkeletonName get_cai_quantu() const;     // a whole one,
    SkeletonName get_cai_fangkuang() const;  // a square icon
};

inline constexpr std::string_view kRainbowNode = "CaiAtl";

/// A group's grade, brought into its range; none only where the group has no such row. A group below 1 is the first.
const HeroGrade* get_grade_of(int32_t grade, int32_t group = GRADE_ORDINARY);
/// The same for the first group, without a lower bound and without a word in the log.
const HeroGrade* get_grade_inf(int32_t grade);
double get_hero_grade_atr(int32_t grade, int32_t group = GRADE_ORDINARY);  // 1 for an unknown one

int32_t get_max_grade(int32_t group = GRADE_ORDINARY);  // 0 for an unknown group
bool is_max_grade(int32_t grade, int32_t group = GRADE_ORDINARY);
bool can_up_grade(int32_t grade, int32_t group = GRADE_ORDINARY);
/// Whether any grade of the group takes heroes of this one.
bool get_up_grade_need(int32_t grade, int32_t group = GRADE_ORDINARY);

std::string_view get_grade_name_color(int32_t grade_color);  // "#rrggbb"
std::string get_QYX_half_frame(int32_t grade_color);         // half portraits: flat head,
std::string get_YX_half_frame(int32_t grade_color);          // round head
std::string get_grade_QYX_half_frame(int32_t grade);

/// Frames of cards, by what stands on the card.
enum GradeFrameKind : int32_t {
    GRADE_UNT_HERO = 1,
    GRADE_UNT_LEAD = 2,
    GRADE_UNT_ARMY = 4,
    GRADE_UNT_BUILD = 8,
    GRADE_CNY_CALL = 11,  // cards of the relic run
    GRADE_CNY_BUILD = 12,
    GRADE_CNY_SKILL = 13,
    GRADE_CNY_PROPS = 14,
};

struct QvGradeUnit {
    int32_t kind = 0;
    int32_t mGrade = 0;
    int32_t mUnitLv = 0;
    std::string mName;
    std::string mQYX, mYXfrm;  // pictures: flat head, round head
    std::string mStarImg;
    int32_t mStarNum = 0;

    static constexpr std::string_view kFile = "tables/Config_GradeFrm.csv";
    int64_t key() const { return joined_key(kind, mGrade, mUnitLv); }
    int32_t group() const { return kind; }
    void read(const CsvRow& row);

    const HeroGrade* get_hero_grade() const { return get_grade_of(mGrade); }
    std::string get_QYX_frm() const;
    std::string get_YX_frm() const;
};

/// Leaders and armies ask by level, everybody else by place in the table, from 1.
const QvGradeUnit* get_unit_grade(int32_t kind, int32_t grade_or_level);

/// Waking a hero up strengthens its own attributes, level by level.
struct QvWakeLv {
    int32_t mLvWake = 0;
    int32_t mNedNum = 0;  // copies of the hero,
    double mCoins = 0;    // and gold, that this level takes
    std::string mAtrWak;
    AttrOperations mAtrAry;  // their values are shares of the hero's base attributes
    double mPwrWak = 0;      // power in percent of the hero's growth power

    static constexpr std::string_view kFile = "tables/Config_GradeS.csv";
    int32_t key() const { return mLvWake; }
    void read(const CsvRow& row);
    const JXAttrExe* get_wake_prop(int32_t property) const { return mAtrAry.find_first(property); }
};

const QvWakeLv* get_cfg_wake(int32_t wake_level);
const QvWakeLv* get_wake_cfg_max();
bool is_wake_full(int32_t wake_level);
