#pragma once

#include <cstdint>

/// The pages of a hero's details, and two ways to show one that isn't the player's.
enum HeroPageTag : int32_t {
    Page_LevelUp = 1,
    Page_Equip = 2,
    Page_Skill = 3,   // the next grade
    Page_TuJian = 4,  // a kind of the collection, at its best
    Page_Pub = 5,     // a hero steps forward: drawn, won or touched
    Page_JueXinG = 6,
};
