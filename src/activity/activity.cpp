#include "activity/activity.h"

#include "activity/festival.h"
#include "activity/spending.h"
#include "activity/star_plan.h"
#include "common/hub/game_world.h"

void add_activity() {
    hear_in_world(hear_spending);
    hear_in_world(hear_exchange);
    hear_in_world(hear_star_plan_messages);
    hear_in_world(hear_festival_messages);
}
