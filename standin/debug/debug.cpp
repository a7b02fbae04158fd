// The commands of the GM panel that belong to no other feature.

#include "protocol/bag.h"
#include "standin/bag.h"
#include "standin/commands.h"
#include "standin/heroes.h"
#include "standin/resets.h"

void answer_debug(StandIn& servers) {
    using With = const CommandArguments&;
    on_command(servers, GM_OPTYPE_ITEM, [&](With with) { change_item(servers, with[0], with[1], GM_OPT); });
    on_command(servers, GM_OPTYPE_HERO, [&](With with) { add_hero(servers, with[0], with[1]); });
    on_command(servers, GM_OPTYPE_MAIN, [&](With with) { servers.account.main_stage = with[0]; });
    on_command(servers, GM_TIME_OFFSET, [&](With with) { pass_time(servers, with[0]); });
}
