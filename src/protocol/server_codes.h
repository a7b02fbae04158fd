#pragma once

#include <cstdint>

// Operation codes whose numbers the game server alone decides. The stand-in servers read them from here too, so a
// server with other numbers needs a change in this file only. Codes with settled numbers stand beside their messages.

/// What happened to a hero, or shall happen.
enum HERO_UPDATE_TYPE : int32_t {
    HERO_PRO_ADD = 1,
    HERO_PRO_DEL = 2,
    HERO_PRO_LVUP = 3,
    HERO_PRO_QAUP = 4,  // promoted to the next quality
    HERO_OPT_RESET = 5,
    HERO_OPT_DECOM = 6,
    HERO_PRO_EQUIP = 7,
    HERO_PRO_UNEQUIP = 8,
    HERO_PRO_REPLACE = 9,
    HERO_PRO_EQUIPUP = 10,
    HERO_PRO_TERRTASK = 11,
    HERO_PRO_CLEAR_TERRTASKID = 12,  // clears the bounty task,
    HERO_PRO_TERRAPPOINT = 13,
    HERO_PRO_CLEAR_TERRTASK = 14,  // but this one the castle appointment
    HERO_PRO_ARTIEQUIP = 15,
    HERO_PRO_ARTIUNEQUIP = 16,
    HERO_PRO_ARTIREPLACE = 17,
    HERO_PRO_UNEQUIPALL = 18,
    HERO_PRO_POWER = 19,
    HERO_PRO_SOULCONN = 20,
    HERO_PRO_SOULKEY = 21,
    HERO_PRO_WAKEUP = 22,
    HERO_PRO_DMDEQUIP = 23,
    HERO_PRO_DMDUNEQUIP = 24,
    HERO_PRO_DMDREPLACE = 25,
};

enum class HERO_ARTIFACT_OPT : int32_t { EQUIP = 1, UNEQUIP = 2, EQUIPREPLACE = 3 };

enum RELIC_OPT : int32_t { eMSG_COMPOSE_RELIC = 1, eMSG_DECOMPOSE_RELIC = 2 };

enum ARTIFACT_OPT : int32_t {
    eMSG_COMPOSE_ARTIFACT = 1,
    eMSG_UP_ARTIFACT = 2,
    eMSG_INLAY_ARTIFACT = 3,
    eUPDATE_ARTI_GET = 4,
};

// Guilds

/// Three numbers in a row: the settings step through them.
enum JoinRule : int32_t { JOIN_FREE = 0, JOIN_ASK = 1, JOIN_CLOSED = 2 };

enum GuildSetting : int32_t {
    USET_NAME = 1,
    USET_DECLA = 2,
    USET_CHECK = 3,
    USET_DISMISS = 4,
    USET_ACTIVE = 5,  // opens a dungeon
    USET_EXIT = 6,
    USET_ICON = 7,
};

enum GuildMemberOpt : int32_t { MOPT_EXAMINE = 1, MOPT_APPOINT = 2, MOPT_KICKOUT = 3 };

enum GuildDeed : int32_t { MOPT_EX_CONTRI = 1, MOPT_EX_DAILY = 2, MOPT_EX_MW_AWARD = 3 };
