class StandIn;

void answer_opponents(StandIn&) {}
