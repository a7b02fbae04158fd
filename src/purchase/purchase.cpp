#include "purchase/purchase.h"

#include "app/events.h"
#include "app/voucher.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "player/hand_downs.h"
#include "purchase/cash_cow.h"
#include "purchase/haste.h"
#include "purchase/member_privilege.h"
#include "purchase/paid_products.h"
#include "purchase/privileges.h"
#include "purchase/reds.h"
#include "purchase/vip.h"
#include "tables/purchase/ids.h"

namespace {

/// A balance is filled up outside the client: who comes back from there sees his prices in it.
void hear_balance(Node& world) {
    world.listen(EVN_IN_BACKGROUND, [&world](const bool& away) {
        if (!away) world.hold(req_my_voucher());
    });
}

}  // namespace

void add_purchase() {
    hear_in_world(hear_privileges);
    on_game_world(hear_balance);
    on_game_world(hear_deliveries);
    on_game_world(watch_haste);
    on_game_world(hear_member_privilege);
    on_game_world([](BaseNode& world) { vip().hear(world); });
    on_game_world([](BaseNode& world) { cash_cow().hear(world); });
    VIP_LEVEL.answer(getVipLevel);
    get_main_ctrl().add(SID_MIN_WANG, [](const OpenRequest&) { addVipUI(); });
    get_main_ctrl().add(SID_CASH_COW, [](const OpenRequest&) { createCashCowView(); });
    add_purchase_reds();
}
