#include "standin/server.h"

void answer_cards(StandIn& servers);
void answer_events(StandIn& servers);
void answer_welfare(StandIn& servers);
void answer_celebration(StandIn& servers);
void answer_treasure_hunt(StandIn& servers);
void answer_exchanges(StandIn& servers);
void answer_maze(StandIn& servers);

void answer_activity(StandIn& servers) {
    servers.for_veteran([&items = servers.account.items] {
        items[108006] = 48, items[108007] = 260, items[108008] = 120;  // keys, old coins, badges
        items[108011] = items[108012] = items[108013] = 10;            // masks for a whole pyramid
    });
    answer_welfare(servers);
    answer_celebration(servers);
    answer_treasure_hunt(servers);
    answer_exchanges(servers);
    answer_maze(servers);
    answer_cards(servers);
    answer_events(servers);
}
