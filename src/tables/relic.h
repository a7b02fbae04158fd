#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/item_quality.h"
#include "tables/shown_property.h"
#include "tables/table.h"

enum RelicState : int32_t {
    RSTATE_NONE = 0,
    RSTATE_EQUIP = 1,      // there is enough of it
    RSTATE_COMPOSE = 2,    // it can be made
    RSTATE_UNCOMPOSE = 3,  // something is missing
    RSTATE_EQUIPED = 4,
};

/// A part of an artifact, made of fragments and lower relics; once inlaid it adds its attributes to the artifact.
struct RelicCsv : QualityShown {
    int32_t mRelicID = 0;
    std::string mItemName, mRelicDesc;
    std::string mRelicIco;
    int32_t mRelicLv = 0, mRelicPos = 0;
    int32_t mCompSP = 0, mDeCompSP = 0;  // fragments to make one, and those that salvaging gives back
    int32_t mApplyID = 0;                // the fragments' item
    double mRelicForce = 0;
    std::vector<ItemCount> mCompItems;  // the fragments first, then lower relics
    AttrOperations mReAttr;

    static constexpr std::string_view kFile = "tables/Config_Relic.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mRelicID; }
    void read(const CsvRow& row);

    const std::vector<ItemCount>& getComposeItems() const { return mCompItems; }
    std::vector<ItemCount> getDecomItems() const { return {{mApplyID, mDeCompSP}}; }
    const std::string& get_item_name() const { return mItemName; }
    const std::string& get_item_desc() const { return mRelicDesc; }
    std::string get_relic_icon() const { return "icons/icnitem/" + mRelicIco + ".png"; }
    std::vector<PropShown> get_prop_show() const { return shown_properties(mReAttr); }
};

inline const RelicCsv* get_relic_of(int32_t relic) { return table_of<RelicCsv>().find(relic); }

/// What the player can do about a relic, and how many fragments making it takes.
struct RelicOffer {
    RelicState state = RSTATE_NONE;
    int64_t fragments = 0;
};

RelicOffer get_relic_comState(int32_t relic);
/// The same, unless the bag already holds as many as are wanted.
RelicOffer get_relic_state(int32_t relic, int64_t wanted);

/// The fragments for so many of a relic if everything is made from fragments alone.
int64_t get_artiSp_needed(int32_t relic, int64_t count);
