class StandIn;

void answer_tower_defence(StandIn&) {}
