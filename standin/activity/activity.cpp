class StandIn;

void answer_activity(StandIn&) {}
