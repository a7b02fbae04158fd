// Where one can walk, and where the castles stand.

#include "battle/world/world.h"

namespace {

/// What the colours of a scene's map mean. It is as wide as the field and stands on its lower edge.
uint8_t ground_at(const Pixels& map, Vec2 place) {
    const float scale = static_cast<float>(map.w) / BatRule::kWidth;
    const int x = static_cast<int>(place.x * scale), y = map.h - 1 - static_cast<int>(place.y * scale);
    if (x < 0 || x >= map.w || y < 0 || y >= map.h) return 0;
    const Color here = map.at(x, y);
    const auto is = [&](int r, int g, int b) { return here.r == r && here.g == g && here.b == b; };
    return is(255, 0, 0)      ? BattleGround::kBlocked
           : is(115, 63, 140) ? BattleGround::kCross  // the castle's wall, through which armies come
                              : 0;
}

}  // namespace

void BattleWorld::lay_out(const WorldField& lines) {
    BattleField& field = battle_.field;
    field.sides[OWN_SIDE].castle_y = lines.own.castle;
    field.sides[OWN_SIDE].move_y = lines.own.move;
    field.sides[FOE_SIDE].castle_y = lines.other.castle;
    field.sides[FOE_SIDE].move_y = lines.other.move;
    field.top_of_attack = lines.reach;

    field.ground.clear();
    const Pixels map = lines.ways.empty() ? Pixels{} : read_pixels(lines.ways);
    constexpr float kCell = BattleGround::kCell;
    for (int row = 0; map.w > 0 && row < BattleGround::kRows; ++row) {
        for (int column = 0; column < BattleGround::kColumns; ++column) {
            const Vec2 middle{(static_cast<float>(column) + 0.5f) * kCell, (static_cast<float>(row) + 0.5f) * kCell};
            if (const uint8_t value = ground_at(map, middle)) field.ground.set(column, row, value);
        }
    }
}

int32_t BattleWorld::get_logic_value(Vec2 place) const { return battle_.field.ground.value(place.x, place.y); }
