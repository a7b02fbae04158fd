#pragma once

#include <array>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/attribute.h"
#include "tables/item_quality.h"
#include "tables/property.h"
#include "tables/table.h"

/// Runes sit in five slots of the castle, one for each kind: metal, wood, water, fire and earth.
struct RuneCsvCompose {
    int32_t mCfgID = 0;
    int32_t mScore = 0;  // combat power
    std::string mRuneName;
    int32_t mRuneStype = 0;
    int32_t mRuneColor = 0;  // grade, 1 to 10
    int32_t mAttrColor = 0;  // quality: frame and colour of the name
    std::string mAtrBase;    // as battles want it
    AttrOperations mRuneBasicAttr;
    int32_t mNouAttrGr = 0;  // which stars its slot can have
    std::string mRuneIco, mRuneIco1;
    std::vector<ItemCount> mRecoveryPrice;  // what salvaging one gives
    int32_t mTextId = 0;

    static constexpr std::string_view kFile = "tables/Config_Rune.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mCfgID; }
    int64_t group() const { return joined_key(mRuneStype, mRuneColor); }
    void read(const CsvRow& row);

    const std::string& get_item_name() const { return mRuneName; }
    std::string get_item_desc() const { return ""; }
    bool is_Opacity_Ex() const { return is_quality_ex(mRuneColor); }
    std::string get_opacEx_res() const { return quality_badge(mRuneColor); }
    std::string get_opacity_res() const { return quality_frame(mAttrColor); }
    std::string get_rune_icon() const { return "icons/icnrune/" + mRuneIco + ".png"; }
    std::string get_small_icon() const { return "icons/icnrune/" + mRuneIco1 + ".png"; }
};

inline constexpr std::array<std::string_view, 5> kRuneKindNames = {"金符文", "木符文", "水符文", "火符文", "土符文"};

/// Whom an extra attribute of a rune strengthens, by its target number from 1 on.
struct RuneTarget {
    CUnitT kind;
    std::string_view name;
};
inline constexpr std::array<RuneTarget, 6> kRuneTargets = {{{OBJT_HERO, "英雄"},
                                                            {OBJT_TOWER, "城堡"},
                                                            {OBJT_ARCHER, "弓箭手"},
                                                            {OBJT_BUILD, "建筑"},
                                                            {OBJT_LEAD, "领军"},
                                                            {OBJT_YJUN, "远征军"}}};

/// A group of extra attributes that the server may roll for a rune.
struct RuneAddAttr {
    int32_t mGroupID = 0;
    int32_t mPriority = 0;  // a higher one replaces a lower one
    double mScore = 0;
    std::array<std::string, 6> mAddAtr;  // by target from 0; "" where the group never helps that target

    static constexpr std::string_view kFile = "tables/Config_AddAttrGroup.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mGroupID; }
    void read(const CsvRow& row);

    /// For a target number as the server sends it, 1 to 6.
    bool applies_to(int32_t target) const {
        return target >= 1 && target <= 6 && !mAddAtr[static_cast<size_t>(target) - 1].empty();
    }
};

/// What forging a rune of a kind and grade takes.
struct RuneCsvMake {
    int32_t mRuneStype = 0;
    int32_t mNouAttrGr = 1;       // grade
    int32_t mBuildCondition = 0;  // main stages cleared
    std::vector<ItemCount> mBuildCost;

    static constexpr std::string_view kFile = "tables/Config_BuildRune.csv";
    static constexpr bool kOutlastsReload = true;
    int64_t key() const { return joined_key(mRuneStype, mNouAttrGr); }
    void read(const CsvRow& row);
};

/// What a slot can grow to at one star, and what growing costs.
struct RuneCsvStarUp {
    int32_t mLmtRune = 0;  // the castle's level for the next star
    int32_t mRuneStarGroup = 0, mRuneStar = 0;
    AttrOperations mAddAttr;  // the most that each base attribute gains
    AttrOperations mPerAttr;  // what one step adds
    std::vector<ItemCount> mUpCostItem, mNourishCostItem;

    static constexpr std::string_view kFile = "tables/Config_RuneNourish.csv";
    int64_t key() const { return joined_key(mRuneStarGroup, mRuneStar); }
    void read(const CsvRow& row);
};

inline const RuneCsvCompose* get_rune_compose_data(int32_t rune) { return table_of<RuneCsvCompose>().find(rune); }
inline const std::vector<const RuneCsvCompose*>& get_rune_kind_table(int32_t kind, int32_t grade) {
    return table_of<RuneCsvCompose>().group(joined_key(kind, grade));
}
/// The rune that forging a kind and grade shows: the last one of the table, or none.
const RuneCsvCompose* get_rune_kind_item(int32_t kind, int32_t grade);

inline const RuneAddAttr* get_rune_extra_attr_data(int32_t group) { return table_of<RuneAddAttr>().find(group); }
int32_t get_attr_priority(int32_t group);

inline const RuneCsvMake* get_rune_make_data(int32_t kind, int32_t grade) {
    return table_of<RuneCsvMake>().find(joined_key(kind, grade));
}
inline const RuneCsvStarUp* get_rune_star_up_data(int32_t star_group, int32_t star) {
    return table_of<RuneCsvStarUp>().find(joined_key(star_group, star));
}
