#pragma once

#include <cstdint>
#include <string>

#include "player/events.h"

struct JexRedDataResult;
struct JexUserHeroGetRst;

// What screens tell each other, beside what player/events.h has.

/// The app has gone to the background, or has come back.
inline constexpr EventKey<bool> EVN_IN_BACKGROUND{"InBackground"};

inline constexpr EventKey<> HERO_DETAIL_CLOSE{"HERO_DETAIL_CLOSE"};  // the hero's view has closed
/// Another player's heroes have come, and no arena waits for them.
inline constexpr EventKey<JexUserHeroGetRst> HERO_INFO_DETAIL{"HERO_INFO_DETAIL"};
inline constexpr EventKey<> GUID_REFRESH{"GUID_REFRESH"};               // the territory's pointer looks again
inline constexpr EventKey<std::string> CITY_MOVE_MAP{"city_move_map"};  // this house of the town into the middle

/// Opens the territory with this place in the middle.
struct TerritoryFocus {
    int32_t terrId = 0;
    bool showLight = false;
};
inline constexpr EventKey<TerritoryFocus> CLICK_BTM_BTN_LORD{"CLICK_BTM_BTN_LORD"};

/// The server has lit or put out the red dots of whole systems; the marks follow by themselves.
inline constexpr EventKey<JexRedDataResult> RED_SERVICE_PUSH{"RED_SERVICE_PUSH"};
