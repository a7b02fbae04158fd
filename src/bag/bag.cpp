#include "bag/bag.h"

#include "bag/contents.h"
#include "bag/screens.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "common/popups/item_card.h"
#include "player/battle_bag.h"
#include "protocol/bag.h"
#include "tables/bag/ids.h"

void add_bag() {
    get_main_ctrl().add(SID_ITEM_BAG, [](const OpenRequest& request) {
        const bool special = request.page == TRELIC_BAG || request.page == ILLU_BAG;
        createBagView(special ? static_cast<BagKind>(request.page) : TNORMAL_BAG);
        const auto item = static_cast<int32_t>(request.subject);  // one that the player shall open
        if (get_battle_bag().get_bag_item(item)) show_bag_item_details({.mCfgID = item});
    });
    CARD_SALVAGE.answer([](const ItemCardRequest&) { open_accessory_salvage(); });
    add_bag_reds();
    keep_known(JxGetBagMsg{}, {.at_start = 0.25});
}
