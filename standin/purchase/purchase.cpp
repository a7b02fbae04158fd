class StandIn;

void answer_purchase(StandIn&) {}
