#include "common/cells/item_tip.h"
#include "app/root_node.h"
#include "common/cells/item_cell.h"
#include "tables/artifact.h"
#include "tables/gem.h"
#include "things.h"
#include "tour.h"

namespace {

/// A cell somewhere on the screen, with its tip open.
void show_tip(const ItemDT& thing, Vec2 at) {
    auto cell = create_click_node_item(thing);
    cell->set_position(at);
    ItemNode* shown = show_view(Layer::Main, std::move(cell), {.place = Place::Own});
    if (shown) openItemBaseTip(thing, *shown);
}

/// Many things at once, as no player sees them.
void show_tips() {
    show_view(Layer::Main, make_node<Showcase>());
    show_tip({.mCfgID = 100002, .mCount = 1200}, {60, 1500});
    show_tip({.mCfgID = find_item([](const JXItemCsv& row) { return row.is_equip_item() && row.mItemColor >= 7; })},
             {700, 1500});
    show_tip({.mCfgID = find_item([](const JXItemCsv& row) { return row.get_box_contents().size() > 4; }), .mCount = 3},
             {60, 950});
    show_tip({.mCfgID = get_artifact_list().empty() ? 0 : get_artifact_list()[0]->mArtifactID, .mArtiLv = 1},
             {900, 800});
    const GemCsv& gem = table_of<GemCsv>().rows().at(2);
    show_tip({.mCfgID = gem.mDmdID, .mKind = POL_DMDS, .mGrade = 7, .mDmDLv = 24}, {480, 560});
}

const bool tips = tour.visit("cells_tips", show_tips);

}  // namespace
