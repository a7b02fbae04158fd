#pragma once

#include "base/owner.h"
#include "protocol/guild_chest.h"

/// Chests that members of the player's guild have shared. They wait until they are taken or too old.
struct GuildChests {
    int32_t mSuperPNT = 0, mSuperBox = 0;  // the guild's points, and the chests that they have brought
    std::vector<KaoBxInf> chests;          // as the server sends them
    bool complete = true;                  // the last page of a new list has come
};
inline GuildChests& guild_chests() { return session().get<GuildChests>(); }

bool has_kaosh_red_dot();  // a chest can be taken
