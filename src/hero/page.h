#pragma once

#include <cstdint>

#include "app/view.h"

/// The pages of a hero's details, and two ways to show one that isn't the player's.
enum HeroPageTag : int32_t {
    Page_LevelUp = 1,
    Page_Equip = 2,
    Page_Skill = 3,   // the next grade
    Page_TuJian = 4,  // a kind of the collection, at its best
    Page_Pub = 5,     // a hero steps forward: drawn, won or touched
    Page_JueXinG = 6,
};

/// The room of a page, on the panel below the hero's stage.
inline constexpr Size kHeroPageSize{1000, 600};

/// One page of an owned hero's details. The window says who is shown, and says it again whenever something about him
/// may have changed; a page that isn't seen hears of it when it comes to the front.
class HeroPage : public BaseNode {
public:
    virtual void show(int64_t hero) = 0;
};
