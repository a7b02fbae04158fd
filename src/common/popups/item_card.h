#pragma once

#include <optional>

#include "base/event.h"
#include "base/hand_down.h"
#include "player/things.h"
#include "player/tip_section.h"

/// What a shop asks for something.
struct ShopGoods {
    int32_t currencyType = 0;  // an item
    int64_t currencyNum = 0;   // 0: for free
    int32_t goodsId = 0, shop = 0;
};

/// Which thing a card shows, and from where it was opened.
struct ItemCardRequest {
    ItemDT thing;
    ItmTipViewType view = VTYPE_COMMON;  // what can be done with it here
    int64_t hero = 0;                    // who wears it, or would
    int32_t slot = 0;                    // of that hero, EP_*
    int32_t relic_place = 0;             // in the artifact, from 0
    std::optional<ShopGoods> goods;
    int64_t count = 0;  // how many the player has chosen, for whoever goes on from here
};

/// The large card of a thing in the middle of the screen, with all that there is to know and to do. There is one at a
/// time; nothing opens for a thing that no table knows.
void openItemDetailsView(const ItemCardRequest& request);
void setItemDetailsHide();  // features close it when what it asked for has been done

/// The card's buttons that a feature answers. What is used, composed or salvaged at once the card sends by itself.
using CardButton = HandDown<void(const ItemCardRequest&)>;
inline constexpr CardButton CARD_STRENGTHEN, CARD_REPLACE, CARD_TAKE_OFF, CARD_INLAY, CARD_COMPOSE_RELIC, CARD_SALVAGE;
/// False where the player has been told why nothing is sent.
inline constexpr HandDown<bool(const ItemCardRequest&)> CARD_BUY;
/// Something that was used leads elsewhere: the bag closes, where it is open.
inline constexpr EventKey<> CLOSE_BAG_VIEW{"CloseBagView"};
