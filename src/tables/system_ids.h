#pragma once

#include "tables/id_types.h"

// The big modules, and the module tree below them. Every other system has its id in its feature's own `ids.h`.

inline constexpr SystemId SID_CITY = 10000;
inline constexpr SystemId SID_LAND = 20000;
inline constexpr SystemId SID_BATTLE = 30000;
inline constexpr SystemId SID_HERO = 40000;

/// Where systems hang in the module tree: first the big modules,
enum BigModule : int32_t {
    MODULE_MAIN = 1,    // main screen
    MODULE_LAND = 2,    // territory
    MODULE_BATTLE = 3,  // campaign
    MODULE_HERO = 4,    // heroes
    MODULE_LEFT = 5,    // left bar
    MODULE_RIGHT = 6,   // right bar
    MODULE_EVENT = 7,   // events and gift shop
};

/// then what each of them holds.
enum CityModule : int32_t {
    SUBMOD_SET = 1,      // settings
    SUBMOD_SHOP = 2,     // shop
    SUBMOD_PUB = 3,      // tavern
    SUBMOD_BUILD = 4,    // institute
    SUBMOD_TRAIN = 5,    // training ground
    SUBMOD_MINE = 6,     // mine
    SUBMOD_LIBRARY = 7,  // covenant hall
    SUBMOD_TEMPLE = 8,   // hero temple
    SUBMOD_ALTAR = 9,    // stardust altar
    SUBMOD_RANK = 10,    // kings' monument
    SUBMOD_UNION = 11,   // guild
};

enum LeftBarModule : int32_t {
    SUBMOD_FULI = 1,    // welfare
    SUBMOD_FIRST = 2,   // first top-up
    SUBMOD_LIMIT = 3,   // limited-time gifts
    SUBMOD_ACT = 4,     // events
    SUBMOD_INFO = 5,    // player information
    SUBMOD_SLZX = 6,    // ten-pull self-select
    SUBMOD_ONLINE = 7,  // online rewards
    SUBMOD_7RHL = 8,    // seven-day gifts
    SUBMOD_ZUAN = 9,    // diamond shop
};

enum RightBarModule : int32_t {
    SUBMOD_TASK = 1,    // tasks
    SUBMOD_BAG = 2,     // bag
    SUBMOD_MAIL = 3,    // mail
    SUBMOD_FRIEND = 4,  // friends
};

enum TerritoryModule : int32_t {
    SUBMOD_SKY = 1,        // sky city
    SUBMOD_YJYJ = 2,       // relic run
    SUBMOD_CHALL = 3,      // daily challenge
    SUBMOD_TRIAL = 4,      // daily trial
    SUBMOD_WXGK = 5,       // endless stages
    SUBMOD_FIVEB = 6,      // five-dragon boss
    SUBMOD_LDZ = 7,        // territory war
    SUBMOD_JJC = 8,        // arena
    SUBMOD_XS = 9,         // bounty
    SUBMOD_LAND = 11,      // territory scene
    SUBMOD_TITLE = 12,     // peerage
    SUBMOD_JFZC = 13,      // points battlefield
    SUBMOB_KF = 14,        // cross-server contest
    SUBMOD_INN = 16,       // inn
    SUBMOD_CHAMPION = 18,  // server champion contest
    SUBMOD_TDBAT = 19,     // tower defence
};
