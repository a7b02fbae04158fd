#pragma once

#include <map>
#include <vector>

#include "protocol/guild_chest.h"
#include "protocol/guild_life.h"

class StandIn;

/// A guild as the servers keep it.
struct Club {
    Guild record;  // its `uMeNum` is counted when it is sent
    std::vector<GuildMember> members;
    std::vector<int64_t> applicants;
    int32_t built = 0;
    bool elite_open = false;          // until Monday
    std::map<int64_t, int64_t> hunt;  // today's damage, by member
    std::vector<GuildLogEntry> log;   // the newest first

    GuildMember* find(int64_t player);
    Guild told() const;
    bool is_full() const;
    int64_t hunt_damage() const;
};

/// All guilds, and the player's part in them. The veteran is the vice president of the first.
struct Guilds {
    std::map<int64_t, Club> all;
    int64_t own = 0;
    std::map<int64_t, int64_t> applied;  // to which guilds, and when
    int64_t may_join_at = 0;

    bool daily_taken = false;
    std::map<int32_t, int32_t> donated;  // today, by task
    std::map<int32_t, GuildDungeon> dungeons;
    std::vector<KaoBxInf> chests;
    int64_t last_chest = 0;

    bool lively = true;  // neighbours apply, donate, hunt and share by themselves; a test may want them still
    int64_t last_stirred = 0, stirs = 0;

    Club* find(int64_t guild);
    Club* mine() { return find(own); }
};

/// The lines of the log, as its table numbers them.
enum class ClubNews {
    Founded = 1,
    Joined,
    Left,
    Expelled,
    Appointed,
    Renamed,
    Declared,
    Banner,
    Rule,
    Donated,
    Hunted,
    Elite,
    Level
};
void write_guild_log(StandIn& servers, Club& club, ClubNews news, int64_t player, std::string more = {},
                     int64_t ago = 0);
std::string nick_of_member(StandIn& servers, int64_t player);

/// The player hears of it where he is meant.
void join_guild(StandIn& servers, Club& club, int64_t player, GuildPosition position = UPO_MM);
void leave_guild(StandIn& servers, Club& club, int64_t player);
void expel_player(StandIn& servers);
void apply_to_own_guild(StandIn& servers, int64_t neighbour);
void contribute(StandIn& servers, Club& club, int64_t player, int32_t points);
void share_guild_chest(StandIn& servers, int64_t neighbour);
