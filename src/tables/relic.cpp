/*
 * Reads relic rows and works out whether the player can make a relic and how many fragments that
 * takes. A recipe is a list with the fragments in front and lower relics behind; counting walks
 * down it recursively until only fragments remain. get_relic_state looks at the bag first and
 * passes on to get_relic_comState when the stock is too small, which sets the fragments needed
 * against those the player owns.
 */
#include "tables/relic.h"

#include <algorithm>

#include "base/log.h"
#include "tables/item_kinds.h"
#include "tables/load_table.h"
#include "tables/player_facts.h"

void RelicCsv::read(const CsvRow& row) {
    mRelicID = row.integer("RelicID");
    mItemName = row.text("RelicName");
    mRelicIco = row.text("RelicIco");
    mRelicLv = row.integer("RelicLv");
    mRelicPos = row.integer("RelicPos");
    mCompSP = row.integer("CompSP");
    mDeCompSP = row.integer("DeCompSP");
    mApplyID = row.integer("ApplyProps");
    mItemColor = row.integer("RelicColor");
    mRelicDesc = row.text("RelicDesc");
    mRelicForce = row.real("RelicForce");
    mReAttr = read_attr_operations(row.text("RelicAttr"));

    // Assigning a new list keeps the fragments in first place; lower relics follow, without
    // entries whose id is not positive.
    mCompItems = {{mApplyID, mCompSP}};
    for (const ItemCount& lower : get_csv_id_count_arry(row, "CompRelics", ShortEntry::Keep)) {
        if (lower.mCfgID > 0) mCompItems.push_back(lower);
    }
}

namespace {

/// `makers` are the relics that are being made on the way here: one that needs itself would go on for ever.
int64_t fragments_for(int32_t relic, int64_t count, std::vector<int32_t>& makers) {
    const RelicCsv* row = get_relic_of(relic);
    // A count of zero or less ends the walk. If 2 of a part are needed and the bag holds 5, the
    // caller asks for -3 and the part adds nothing.
    if (!row || count <= 0) return 0;
    if (std::ranges::find(makers, relic) != makers.end()) {
        log_line("get_artiSp_needed", {{"relic", relic}}, "needsItself");
        return 0;
    }
    // A relic stays on this list only while its own parts are counted. A part used in two branches
    // is therefore counted in both, and only a relic found beneath itself is stopped.
    makers.push_back(relic);
    int64_t total = 0;
    for (const auto& [part, each] : row->mCompItems) {
        // For 2 of a relic that takes 10 fragments and 3 of a lower relic worth 5 fragments each,
        // this adds 2 * 10 and then 6 * 5, which makes 50.
        total += part == ARTIFACT_SP ? each * count : fragments_for(part, each * count, makers);
    }
    makers.pop_back();
    return total;
}

}  // namespace

int64_t get_artiSp_needed(int32_t relic, int64_t count) {
    std::vector<int32_t> makers;
    return fragments_for(relic, count, makers);
}

RelicOffer get_relic_comState(int32_t relic) {
    const RelicCsv* row = get_relic_of(relic);
    if (!row) return {};
    int64_t fragments = 0;
    for (const auto& [part, count] : row->mCompItems) {
        // The bag is set against the direct parts only. What is still missing of them is counted
        // in fragments all the way down, even if the bag holds some of the relics further below.
        fragments += part == ARTIFACT_SP ? count : get_artiSp_needed(part, count - player_facts().get_bag_relic(part));
    }
    const bool enough = player_facts().get_my_unique_item(ARTIFACT_SP) >= fragments;
    return {enough ? RSTATE_COMPOSE : RSTATE_UNCOMPOSE, fragments};
}

RelicOffer get_relic_state(int32_t relic, int64_t wanted) {
    if (player_facts().get_bag_relic(relic) >= wanted) return {RSTATE_EQUIP, 0};
    return get_relic_comState(relic);
}

template void load_table<RelicCsv>();
