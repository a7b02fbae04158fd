#include "purchase/purchase.h"

#include "common/hub/game_world.h"
#include "purchase/privileges.h"

void add_purchase() { hear_in_world(hear_privileges); }
