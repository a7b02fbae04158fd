#include "common/popups/item_card.h"
#include "player/change_bag.h"
#include "tables/artifact.h"
#include "things.h"
#include "tour.h"

namespace {

/// Gives the player some of an item, as a server would, and opens its card.
void show_card(ItemCardRequest request) {
    change_battle_bag().mItems[request.thing.mCfgID] = QvBagITEM(request.thing.mCfgID, request.thing.mCfgID);
    change_battle_bag().mItems[request.thing.mCfgID].mCount = 65;
    openItemDetailsView(request);
}

const bool material = tour.visit("card_material", [] { show_card({.thing = {.mCfgID = ITM_MY_GEMS}}); });
const bool equipment = tour.visit("card_equipment", [] {
    show_card({.thing = {.mCfgID = find_item([](const JXItemCsv& row) {
                             return row.is_item_kind(IKND_EQP) && row.mItemColor == ICLR_ORING && row.mItemStar == 2;
                         })},
               .view = VTYPE_HEROPT,
               .slot = 1});
});
const bool shop = tour.visit("card_shop", [] {
    show_card({.thing = {.mCfgID = find_item([](const JXItemCsv& row) { return row.is_Frag(); })},
               .view = VTYPE_BUY,
               .goods = ShopGoods{.currencyType = ITM_MY_GEMS, .currencyNum = 300}});
});
const bool compose = tour.visit("card_compose", [] {
    show_card({.thing = {.mCfgID = find_item([](const JXItemCsv& row) { return row.is_Frag(); })}, .view = VTYPE_COM});
});
const bool choice = tour.visit("card_choice", [] {
    show_card({.thing = {.mCfgID = find_item([](const JXItemCsv& row) { return row.is_selectfunc_item(); })},
               .view = VTYPE_USE});
});
const bool artifact = tour.visit("card_artifact", [] {
    for (const ArtifactCsv* row : get_artifact_list()) {
        if (row->mItemColor < ICLR_ORING) continue;
        return show_card({.thing = {.mCfgID = row->mArtifactID, .mArtiLv = row->mArtifactLv}, .view = VTYPE_QIANGHUA});
    }
});

}  // namespace
