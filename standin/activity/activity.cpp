#include "standin/activity/rounds.h"
#include "standin/server.h"
#include "standin/till.h"
#include "tables/activity/ids.h"
#include "tables/activity/treasure.h"
#include "tables/events/draws.h"
#include "tables/events/patrol.h"
#include "tables/special_items.h"

void answer_cards(StandIn& servers);
void answer_events(StandIn& servers);
void answer_welfare(StandIn& servers);
void answer_celebration(StandIn& servers);
void answer_treasure_hunt(StandIn& servers);
void answer_exchanges(StandIn& servers);
void answer_maze(StandIn& servers);

namespace {

/// Beside which event a pack is sold for money; 0 for none.
int32_t event_of_pack(int32_t product) {
    if (get_act_xunshi_gift(product)) return ACT_XUNS_ID;
    if (get_act_goddess_gift(product)) return ACT_NSZF_ID;
    if (get_act_treasure_gift(product)) return ACT_YJXB_ID;
    const ActCsvGift* pack = get_act_turntable_gift_data(product);
    return pack ? pack->mActID : 0;
}

}  // namespace

void answer_activity(StandIn& servers) {
    servers.for_veteran([&items = servers.account.items] {
        items[ITEM_ACTCOIN1] = 48, items[108007] = 260, items[108008] = 120;  // keys, old coins, badges
        items[108011] = items[108012] = items[108013] = 10;                   // masks for a whole pyramid
    });
    answer_welfare(servers);
    answer_celebration(servers);
    answer_treasure_hunt(servers);
    answer_exchanges(servers);
    answer_maze(servers);
    answer_cards(servers);
    answer_events(servers);
    sell_only_while(servers, [](const Payment& paid) -> std::optional<bool> {
        const int32_t event = event_of_pack(static_cast<int32_t>(paid.product));
        if (event == 0) return {};
        return event_runs(event);
    });
}
