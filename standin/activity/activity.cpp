class StandIn;

void answer_welfare(StandIn& servers);
void answer_celebration(StandIn& servers);
void answer_treasure_hunt(StandIn& servers);
void answer_exchanges(StandIn& servers);
void answer_maze(StandIn& servers);

void answer_activity(StandIn& servers) {
    answer_welfare(servers);
    answer_celebration(servers);
    answer_treasure_hunt(servers);
    answer_exchanges(servers);
    answer_maze(servers);
}
