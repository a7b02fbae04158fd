#include "standin/features.h"

// What features stand on.
void answer_login(StandIn& servers);
void answer_battles(StandIn& servers);
void answer_commands(StandIn& servers);
void answer_till(StandIn& servers);
void answer_point_rewards(StandIn& servers);
void answer_campaign(StandIn& servers);
void answer_idling(StandIn& servers);
void answer_opponents(StandIn& servers);
void answer_red_dots(StandIn& servers);

void answer_all_features(StandIn& servers) {
    answer_login(servers);
    answer_battles(servers);
    answer_commands(servers);
    answer_till(servers);
    answer_point_rewards(servers);
    answer_campaign(servers);
    answer_idling(servers);
    answer_opponents(servers);
    answer_red_dots(servers);
    answer_each_feature(servers);
}
