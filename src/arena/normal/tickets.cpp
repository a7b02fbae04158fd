#include "arena/normal/tickets.h"

#include "arena/normal/model.h"
#include "base/game_text.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/message_box.h"
#include "net/packet_mgr.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/arena/ids.h"
#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/special_items.h"

namespace {

int64_t tickets_owned() { return get_battle_bag().get_my_unique_item(ITEM_JJCOIN1); }

void offer_tickets() {
    const ItemCount price = get_const_price(ARENA_NBUY);
    const auto allowed = [](int64_t count) {
        return count >= 1 && count <= static_cast<int64_t>(get_const_value(ARENA_NLIMIT));
    };
    const auto buy = [price](int64_t count) {
        if (!can_afford({price.mCfgID, count * price.mCount})) return show_tips_pop(1234, "道具不足！");
        if (begin_for_all(JxMsgABuyItemReq::kId)) JexSendMsgToS(JxMsgABuyItemReq{static_cast<int32_t>(count)});
    };
    openFuncBox({.buttons = {{}, {}}}, BoxPurchase{ItemDT{.mCfgID = ITEM_JJCOIN1, .mCount = 1}, price, allowed, buy});
}

}  // namespace

void TicketCounter::serve() {
    const auto show = [label = count] { label->set_text(std::to_string(tickets_owned())); };
    show();
    whole->listen(ITEM_NUM_UPDATE, show);
    whole->listen(BAG_UPDATE, show);
    more->on_click(offer_tickets);
}

bool has_try() { return arena_model().get_areFreeNum() > 0 || tickets_owned() > 0; }

bool has_try_or_says(int32_t text) {
    if (has_try()) return true;
    show_tips_pop(get_game_text(text, "挑战次数已用完，请购买道具！"));
    return false;
}
