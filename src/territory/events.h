#pragma once

#include <cstdint>

#include "base/event.h"

// What the map, its cities and its mines tell each other.

/// Something is known anew of a site; its kind is a LandType.
struct TerritoryChange {
    int32_t territoryId = 0, territoryType = 0;
};
inline constexpr EventKey<TerritoryChange> MINE_REF_TERDT{"refreshTerrDetailData"};
inline constexpr EventKey<int32_t> EVN_SITE_APPEARS{"SiteAppears"};  // a site that comes and goes has come
inline constexpr EventKey<> EVN_NEXT_SITE{"NextSite"};               // another one may be the easiest to take
inline constexpr EventKey<> EVN_NEW_CASTLE{"openNewCastle"};         // the player has taken a castle

inline constexpr EventKey<int32_t> EVN_FIND_BUILD{"findBuildInMap"};          // the leader shall go to this site
inline constexpr EventKey<> EVN_HIDE_AFFAIRS{"hideSubLayer"};                 // the side panel closes
inline constexpr EventKey<int32_t> EVN_TASK_BTN_STATE{"updateTaskBtnState"};  // so many warrants are left

// Mines, by their map: a site, or MINE_MID.
inline constexpr EventKey<int32_t> MINE_EXPA_EVENT{"MINE_EXPA_EVENT"};    // a miner has left it
inline constexpr EventKey<int32_t> MINE_ITEM_EVENT{"MINE_ITEM_EVENT"};    // its details have come
inline constexpr EventKey<int32_t> MINE_ITEM_UPDATE{"MINE_ITEM_UPDATE"};  // a miner has brought his load home
inline constexpr EventKey<> MINE_ITEM_CLEAN{"MINE_ITEM_CLEAN"};           // the territory's were emptied
inline constexpr EventKey<> EVN_MINE_CLOSED{"removeMineUI"};
