class StandIn;

void answer_guild(StandIn&) {}
