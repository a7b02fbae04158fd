#pragma once

#include "base/event.h"
#include "hero/page.h"

// What the heroes' screens tell each other. What the store tells of heroes stands in player/events.h.

inline constexpr EventKey<> HERO_BAG_EVENT{"HERO_BAG_EVENT"};  // a window in which heroes change has closed
inline constexpr EventKey<> HERO_PUB_EVENT{"HERO_PUB_EVENT"};  // the details have closed: a draw's result goes on
inline constexpr EventKey<> HERO_LOCK_EVENT{"HERO_LOCK_EVENT"};
inline constexpr EventKey<> HERO_LVUP_CONTINUE{"HERO_LVUP_CONTINUE"};  // the shown hero rose; a held button goes on
inline constexpr EventKey<> STORY_UI_UPDATE{"STORY_UI_UPDATE"};        // a story's reward was taken
inline constexpr EventKey<HeroPageTag> HERO_PAGE_SWITCH{"HERO_PAGE_SWITCH"};
