class StandIn;

void answer_relic_run(StandIn&) {}
