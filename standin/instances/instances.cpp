class StandIn;

void answer_instances(StandIn&) {}
