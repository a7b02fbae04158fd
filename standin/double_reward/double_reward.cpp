class StandIn;

void answer_double_reward(StandIn&) {}
