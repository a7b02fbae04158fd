#include "standin/instances/instances.h"

void answer_instances(StandIn& servers) {
    answer_towers(servers);
    answer_challenges(servers);
    answer_trials(servers);
    answer_dragons(servers);
}
