#pragma once

#include <string>
#include <string_view>

#include "base/cells.h"
#include "tables/attribute.h"
#include "tables/table.h"
#include "tables/temple_kinds.h"

/// The hall of valour with what stands round it: the crystal's slots, constellations, statues and the source of magic.

/// What raising the hall from a level costs.
struct TempleCsvHallValor {
    int32_t mShrineLv = 0;
    std::vector<ItemCount> mUpCost;  // always three; those that it doesn't ask for are 0

    static constexpr std::string_view kFile = "tables/Config_HallValor.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mShrineLv; }
    void read(const CsvRow& row);
};
inline const TempleCsvHallValor* get_hall_valor_data(int32_t level) {
    return table_of<TempleCsvHallValor>().find(level);
}

/// What opening a slot of the crystal costs: its own item or gems.
struct TempleCsvShrine {
    int32_t mShrineID = 0;
    int32_t mCostItem1 = 0, mCostItem2 = 0;

    static constexpr std::string_view kFile = "tables/Config_Shrine.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mShrineID; }
    void read(const CsvRow& row);
};
inline const TempleCsvShrine* get_shrine_data(int32_t slot) { return table_of<TempleCsvShrine>().find(slot); }

struct SlotPurchase {
    int64_t cost = 0;
    int32_t slots = 0;
};
/// How many slots from one on so many of the item open, and what they cost together.
SlotPurchase cul_prop_unlock(int64_t items, int32_t from_slot);

inline constexpr int32_t STAR_BEGIN_INDEX = 100;  // the stars of constellation 2 are 201, 202, …
inline constexpr int32_t STAR_PHASE_COUNT = 10;   // levels in a phase
inline constexpr int32_t STAR_PHASE_MAX = 5;

/// A star of a constellation. Its stars are lit one after the other, each once the one before it is full.
struct TempleCsvStar {
    int32_t mProtossId = 0;
    int32_t mProtossType = 0;
    int32_t mFrontProtossId = 0;
    int32_t mActivationCond = 0;  // the hall's spirit level for lighting it
    int32_t mMaxLv = 0;           // over all its phases
    std::string mProtossName, mProtossDesc;

    static constexpr std::string_view kFile = "tables/Config_StarTemple.csv";
    int64_t key() const { return joined_key(mProtossType, mProtossId); }
    int32_t group() const { return mProtossType; }
    void read(const CsvRow& row);
};
inline const TempleCsvStar* get_star_data(int32_t constellation, int32_t star) {
    return table_of<TempleCsvStar>().find(joined_key(constellation, star));
}

/// What a whole constellation gives while its current star stands at this phase and level.
struct TStarUpItem {
    int32_t mProtossId = 0, mConstelPhase = 0, mProtossLv = 0;
    double mScore = 0;
    std::string mStarAtrs;  // as battles want it
    AttrOperations mKeyAttrs;
    ItemCount mUpCost;  // of the next step

    static constexpr std::string_view kFile = "tables/Config_StarTemples.csv";
    int64_t key() const { return joined_key(mProtossId, mConstelPhase, mProtossLv); }
    void read(const CsvRow& row);
    std::string get_star_lv_name() const;  // "恒星期·7级"
};
inline const TStarUpItem* get_star_up_cfg(int32_t star, int32_t phase, int32_t level) {
    return table_of<TStarUpItem>().find(joined_key(star, phase, level));
}

/// How far the player has come in a constellation.
struct StarProgress {
    int32_t mStarID = 0, mPhase = 0, mLv = 0;
};
/// Whether a star is lit or may be lit now, at this spirit level of the hall.
bool get_star_light_stat(int32_t constellation, int32_t star, const StarProgress& current, int32_t spirit_level);
bool get_star_light_stat(int32_t constellation, int32_t star, const StarProgress& current);  // at the player's

/// A level of one of the four statues.
struct ShenXLvUpCsv {
    int32_t mStatue = 0, mShenXLv = 0;
    int32_t mUpCosts = 0;  // crystal points for the next level
    std::string mAtrShen;  // as battles want it
    AttrOperations mAtrsAry;
    double mPwrShen = 0;

    static constexpr std::string_view kFile = "tables/Config_StatueLv.csv";
    int64_t key() const { return joined_key(mStatue, mShenXLv); }
    void read(const CsvRow& row);
    const JXAttrExe* get_shenx_upatr(int32_t property) const { return mAtrsAry.find_first(property); }
};
inline const ShenXLvUpCsv* get_shenx_cfg(int32_t statue, int32_t level) {
    return table_of<ShenXLvUpCsv>().find(joined_key(statue, level));
}
/// The crystals that a statue gets when a unit of its kind grows.
struct ShenXPointCsv {
    int32_t mStatue = 0;
    int32_t mUniteGrow = 0;  // the grade that a hero reaches, the tenth of the level of all others
    int32_t mPoint = 0;

    static constexpr std::string_view kFile = "tables/Config_Statue.csv";
    int64_t key() const { return joined_key(mStatue, mUniteGrow); }
    int32_t group() const { return mStatue; }
    void read(const CsvRow& row);
};
inline const std::vector<const ShenXPointCsv*>& get_shenx_points(int32_t statue) {
    return table_of<ShenXPointCsv>().group(statue);
}
std::string_view get_shenx_for(int32_t statue);  // whom it strengthens
std::string get_shenx_icon(int32_t statue);
int32_t get_shenx_item_id(int32_t statue);  // its crystals, 0 for an unknown statue,
int32_t get_shx_item_id(int32_t statue);    // or those of the heroes' one

/// A level of the source of magic, which has one part for the heroes of each race.
struct BuildCsvMagic {
    int32_t mLmtMgc = 0;  // the hall's shared level for the next one
    int32_t mPartLv = 0, mPartType = 0;
    int32_t mUpCostItem = 0, mUpCostItemNum = 0;
    std::string mAtrRelic;  // as battles want it
    AttrOperations mRelicAttr;
    std::string mBuilMagicWri;
    int32_t mScore = 0;  // power for each hero of the race

    static constexpr std::string_view kFile = "tables/Config_BuilMagic.csv";
    int64_t key() const { return joined_key(mPartType, mPartLv); }
    void read(const CsvRow& row);
};
inline const BuildCsvMagic* get_build_magic_data(int32_t race, int32_t level) {
    return table_of<BuildCsvMagic>().find(joined_key(race, level));
}
