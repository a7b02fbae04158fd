#pragma once

#include <functional>

#include "base/owner.h"
#include "player/things.h"

/// The cards that open when the player touches a hero or somebody's picture. Their features put them in; until then a
/// touch does nothing.
struct Cards {
    std::function<void(const HeroDT&)> hero;
    std::function<void(int64_t player)> player;
};

inline Cards& cards() { return session().get<Cards>(); }
inline void showHeroDetail(const HeroDT& hero) {
    if (const auto open = cards().hero) open(hero);
}
inline void createPlayerInfoView(int64_t player) {
    if (const auto open = cards().player) open(player);
}
