class StandIn;

void answer_profile(StandIn&) {}
