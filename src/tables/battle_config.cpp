#include "tables/battle_config.h"

#include <cmath>
#include <numbers>

NpcFacing make_npc_face_dir(double x, double y) {
    struct Sector {
        double from, to;  // degrees, both ends included; the first that fits wins
        NpcFacing facing;
    };
    static constexpr Sector sectors[] = {
        {67.5, 112.5, {FACE_TO_FF, false}}, {22.5, 67.5, {FACE_TO_FR, false}},   {337.5, 360, {FACE_TO_RR, false}},
        {0, 22.5, {FACE_TO_RR, false}},     {292.5, 337.5, {FACE_TO_BR, false}}, {247.5, 292.5, {FACE_TO_BB, false}},
        {202.5, 247.5, {FACE_TO_BR, true}}, {157.5, 202.5, {FACE_TO_RR, true}},
    };
    double angle = std::atan2(y, x) * 180 / std::numbers::pi;
    if (angle < 0) angle += 360;
    for (const Sector& sector : sectors) {
        if (angle >= sector.from && angle <= sector.to) return sector.facing;
    }
    return {FACE_TO_FR, true};
}
