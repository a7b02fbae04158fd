#include "guild/guild.h"

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "guild/replies.h"
#include "tables/guild/ids.h"

void add_guild_reds();

void add_guild() {
    get_main_ctrl().add(SID_UNION, [](const OpenRequest& request) { createUnionUI(request.page); });
    on_game_world([](BaseNode& guild) { init_union_proxy(guild); });
    add_guild_reds();
}
