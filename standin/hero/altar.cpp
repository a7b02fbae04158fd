class StandIn;

void answer_altar(StandIn&) {}
