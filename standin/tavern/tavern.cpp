class StandIn;

void answer_tavern(StandIn&) {}
