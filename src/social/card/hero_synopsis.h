#pragma once

#include <array>
#include <vector>

#include "engine/layout.h"
#include "player/bag_hero.h"

class HeroNode;

/// A hero at a glance, mostly another player's: values, skills and what he wears. His attributes must be worked out.
void showHeroSynposis(const QvBagHERO& hero);

/// The six heroes that a player shows of himself: cells "hero1" to "hero6" of a layout, each on a slot of its own.
struct HeroShelf {
    std::array<HeroNode*, 6> cells;
    void bind(Binder& b);

    /// `known`: all about them has come, so a touch opens the synopsis.
    void show(const std::vector<QvBagHERO>& heroes, bool known = true);
};
