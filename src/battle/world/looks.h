#pragma once

#include <string_view>

#include "engine/geometry.h"

/// How a kind of skill is seen. Its colour, its sign and what it leaves on the ground tell it from all others at a
/// glance. Pictures are named without their folder and ending; "" is none.
struct SkillLook {
    /// What takes it from the caster to where it lands.
    enum class Way : uint8_t { none, missile, lightning, beam };
    /// What its large sign does there.
    enum class Sign : uint8_t { none, bursts, drops, rises, whirls };
    /// What its small bits do round the place.
    enum class Bits : uint8_t { none, out, up, down, inward, home };  // home: to the caster

    std::string_view kind;
    Color colour;
    Way way = Way::none;
    Sign sign = Sign::none;  // the picture is "sign_" and the kind
    Bits motion = Bits::none;
    std::string_view bits;
    std::string_view sprouts;  // stand up from the ground all over its area
    bool stains = false;       // the ground keeps its colour for a while
};

const SkillLook& look_of(std::string_view kind);  // the plain one for an unknown kind

/// What flies when a unit strikes without a skill: arrows and axes, or lights in the colour of its people.
struct MissileLook {
    std::string_view picture;
    float width = 60;
    Color colour;
    bool spins = false, trails = false;
    float arc = 1;  // how high it flies, of an arrow's way
};
struct FighterPlan;
struct StatusPlan;
MissileLook missile_of(const FighterPlan& who);

/// How a status shows on who bears it: a sign above the head, and a tint for those that hurt.
struct StatusLook {
    std::string_view sign;  // "" for none
    Color tint;
    bool freezes = false;  // it stands still in a block of ice
    bool job = false;      // nearly everybody has it, so it is small and lies at the feet
};
StatusLook look_of_status(const StatusPlan& status);

Color faded(Color tint, float part);
Color lighter(Color colour, float part);  // towards white
