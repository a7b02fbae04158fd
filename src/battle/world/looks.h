#pragma once

#include <string_view>

#include "engine/geometry.h"

/// How a kind of skill is seen. Its colour and the bits that it strews tell it from all others at a glance.
struct SkillLook {
    /// What the bits do round the place where it lands.
    enum Motion : uint8_t {
        none,
        out,    // burst apart
        up,     // rise from the ground
        down,   // fall from the sky
        inward  // are sucked in
    };

    std::string_view kind;
    Color colour;
    std::string_view bits;     // "" for none
    std::string_view missile;  // "" where nothing flies
    std::string_view hit;      // what flashes on its victim
    Motion motion = none;
    bool lightning = false;  // it jumps from one to the next
};

const SkillLook& look_of(std::string_view kind);  // the plain one for an unknown kind
/// Of a skill in the battle tables.
const SkillLook& look_of_skill(int32_t skill);

/// What flies when a unit strikes without a skill: arrows and axes, or lights in the colour of its people.
struct MissileLook {
    std::string_view picture;
    Color colour;
    bool spins = false;
};
MissileLook missile_of(int32_t job, int32_t race);

/// How a status shows on who bears it: a sign above the head, and a tint for those that hurt.
struct StatusLook {
    std::string_view sign;  // "" for none
    Color tint;
};
StatusLook look_of_status(int32_t status);
