#pragma once

#include <cstdint>
#include <string>

#include "base/event.h"

// What the map, its cities and its mines tell each other.

inline constexpr EventKey<> MINE_EXPA_EVENT{"MINE_EXPA_EVENT"};
inline constexpr EventKey<int32_t> MINE_ITEM_EVENT{"MINE_ITEM_EVENT"};  // the mine's territory
inline constexpr EventKey<> MINE_ITEM_UPDATE{"MINE_ITEM_UPDATE"};
inline constexpr EventKey<> MINE_ITEM_CLEAN{"MINE_ITEM_CLEAN"};
inline constexpr EventKey<> EVN_NEW_CASTLE{"openNewCastle"};  // the player has taken a castle
inline constexpr EventKey<> EVN_MINE_LVUP{"CustomMineLvUp"};
inline constexpr EventKey<> LORD_Ref_Food{"LordRefFood"};

/// Something is known anew of a site; its kind is a LandType.
struct TerritoryChange {
    int32_t territoryId = 0, territoryType = 0;
};
inline constexpr EventKey<TerritoryChange> MINE_REF_TERDT{"refreshTerrDetailData"};
