#pragma once

#include <string_view>

#include "engine/geometry.h"

/// How a kind of skill is seen: what flies, what flashes where it lands, and in which light. One can tell them apart.
struct SkillLook {
    std::string_view kind;
    std::string_view missile;  // "" where nothing flies
    std::string_view hit;
    std::string_view light;
    std::string_view ring;  // of an area, "" for none
    Color tint;             // of who bears its status
};

/// Where the point of a missile's picture looks, in degrees from the right, or how fast it spins instead.
struct MissileFlight {
    std::string_view picture;
    float points = 0, spins = 0;
};
const MissileFlight& flight_of(std::string_view missile);

/// What flies when a unit strikes without a skill.
std::string_view missile_of(int32_t job, int32_t race);

const SkillLook& look_of(std::string_view kind);  // the plain one for an unknown kind
/// Of a skill in the battle tables.
const SkillLook& look_of_skill(int32_t skill);
/// The colour in which a status shows, by its id; white for none.
Color tint_of_status(int32_t status);
