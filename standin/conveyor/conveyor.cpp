class StandIn;

void answer_conveyor(StandIn&) {}
