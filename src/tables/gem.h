#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/attribute.h"
#include "tables/castle/upgrade_step.h"
#include "tables/game_text.h"
#include "tables/table.h"

/// A gem that heroes wear, or the material that gems are merged from.
struct GemCsv {
    /// The gem's strength times a coefficient, for each property that it raises.
    struct Attribute {
        int32_t mPropID = 0;
        double mArgA = 0;
    };

    int32_t mDmdID = 0;
    int32_t mDmdTxt = 0;
    std::string mDmdIco;
    bool mbReal = false;  // false: material, of which the player has stacks
    int32_t mJobLm = 0;   // made for this job, 0 for all
    std::vector<Attribute> mAttrs;

    static constexpr std::string_view kFile = "tables/Config_Dmd.csv";
    int32_t key() const { return mDmdID; }
    void read(const CsvRow& row);

    bool is_real_dmd() const { return mbReal; }
    bool is_any_job() const { return mJobLm == 0; }
    const std::string& get_item_name() const { return get_text_of(mDmdTxt).mName; }
    std::string get_dmd_job() const;
    std::string get_dmd_icon() const { return "icons/icnitem/" + mDmdIco + ".png"; }
};

/// Gems that another one's higher grade uses up: so many of one grade.
struct GemNeed {
    enum Kind : int32_t { Same = 1, Job = 2, Any = 3 } kind = Same;  // the same gem, one for the same job, or any
    int32_t grade = 0;
    int32_t count = 0;

    bool takes(int32_t gem, int32_t gem_grade, int32_t target) const;
};

/// What a grade makes of a gem: strength = level value * (1 + mLvAtrPer / 100) + mLvAtrAdd.
struct GemGradeCsv {
    int32_t mGrade = 0;
    double mLvAtrPer = 0, mLvAtrAdd = 0;
    double mForceAdd = 0;             // power, in percent of the wearer's own
    int32_t mUseLmLv = 0;             // the level that a hero needs to wear it
    int32_t mfrmGrd = 1;              // quality that its frame shows,
    int32_t mStarsG = 0;              // and stars, which tell grades of one colour apart
    std::vector<ItemCount> mDownGet;  // what going back a grade gives; nothing: it can't
    std::vector<GemNeed> mUpNeed;     // what the next grade uses up

    static constexpr std::string_view kFile = "tables/Config_DmdGrade.csv";
    int32_t key() const { return mGrade; }
    void read(const CsvRow& row);

    bool can_down_grade() const { return !mDownGet.empty(); }
    std::string get_limit_desc() const;
};

struct GemLevelCsv {
    int32_t mDmDLv = 0;
    double mLvUpAtr = 0;
    std::vector<ItemCount> mUpCost;  // of the next level

    static constexpr std::string_view kFile = "tables/Config_DmdLv.csv";
    int32_t key() const { return mDmDLv; }
    void read(const CsvRow& row);
};

/// What a gem gives besides from a grade on.
struct GemSkillCsv {
    int32_t mDmdID = 0, mGrade = 0;
    std::string mSklAtr;  // attribute operations
    std::string mDesc;

    static constexpr std::string_view kFile = "tables/Config_DmdSkl.csv";
    int64_t key() const { return joined_key(mDmdID, mGrade); }
    int32_t group() const { return mDmdID; }
    void read(const CsvRow& row);
};

inline const GemCsv* get_dmd_cfg(int32_t gem) { return table_of<GemCsv>().find(gem); }
inline const GemGradeCsv* get_dmd_grade(int32_t grade) { return table_of<GemGradeCsv>().find(grade); }
inline const GemLevelCsv* get_dmd_lvcfg(int32_t level) { return table_of<GemLevelCsv>().find(level); }
inline const GemSkillCsv* get_dmd_skl_cfg(int32_t grade, int32_t gem) {
    return table_of<GemSkillCsv>().find(joined_key(gem, grade));
}
int32_t get_max_dmd_grade();

/// A new gem that nobody wears, or a stack of raw ones: what can be used up.
struct SpareGem {
    int64_t id = 0;  // 0: none
    int32_t gem = 0, grade = 0;
    int64_t count = 0;
};
struct GemPlace {
    GemNeed need;    // of which this is one piece
    SpareGem piece;  // what fills it
};
/// One place for each piece that the gem's next grade takes, filled with spare ones that fit, raw ones first, and empty
/// where there are too few. None at the top grade, and none for raw gems. What was `chosen` before stays where it is,
/// as long as it is there and fits.
std::vector<GemPlace> choose_gems(const SpareGem& target, std::vector<SpareGem> spare,
                                  const std::vector<GemPlace>& chosen = {});
bool can_raise_grade(const std::vector<GemPlace>& places);  // all are filled

UpgradeStep gem_step(int32_t level);
/// All levels from one to a higher one together: what they take, and what going back gives.
std::vector<ItemCount> get_dmd_levels_cost(int32_t from, int32_t to);

/// For a player who has none.
inline constexpr std::string_view kNoGems = "还没有宝石。晶石商店和分解商店有卖，\n镶在英雄身上，他就更强。";

void load_dmd_cfg();
