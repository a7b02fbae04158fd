// Where one can walk, and where the castles stand.

#include "app/screen.h"
#include "battle/world/world.h"

/// The picture is as wide as the field and stands on its lower edge.
int32_t BattleWorld::LogicMap::area_at(Vec2 place) const {
    const float scale = static_cast<float>(pixels.w) / BatRule::kWidth;
    const int x = static_cast<int>(place.x * scale), y = pixels.h - 1 - static_cast<int>(place.y * scale);
    if (x < 0 || x >= pixels.w || y < 0 || y >= pixels.h) return 0;
    const Color here = pixels.at(x, y);
    for (const auto& [area, color] : areas) {
        if (color.r == here.r && color.g == here.g && color.b == here.b) return area;
    }
    return 0;
}

bool BattleWorld::init_logic_map(const std::string& picture, bool debug) {
    battle_.field.ground.clear();
    map_ = {picture.empty() ? Pixels{} : read_pixels(picture), {}};
    debug_.ground = debug;
    return map_.pixels.w > 0 && map_.pixels.h > 0;
}

void BattleWorld::add_logic_area(int32_t area, int32_t r, int32_t g, int32_t b) {
    if (map_.pixels.w <= 0) return;
    map_.areas.emplace_back(area, Color{static_cast<uint8_t>(r), static_cast<uint8_t>(g), static_cast<uint8_t>(b)});
    apply_areas();
}

void BattleWorld::apply_areas() {
    BattleField& field = battle_.field;
    field.ground.clear();
    for (int row = 0; row < BattleGround::kRows; ++row) {
        for (int column = 0; column < BattleGround::kColumns; ++column) {
            const int32_t area = map_.area_at({(static_cast<float>(column) + 0.5f) * BattleGround::kCell,
                                               (static_cast<float>(row) + 0.5f) * BattleGround::kCell});
            if (area == LGC_LOCK) field.ground.set(column, row, BattleGround::kBlocked);
            if (area == LGC_FY01) field.ground.set(column, row, BattleGround::kCross);  // armies come through the wall
        }
    }
    field.ground.find_ways(field.sides[OWN_SIDE].castle_y, field.sides[FOE_SIDE].castle_y);
}

int32_t BattleWorld::get_logic_value(Vec2 place) const { return battle_.field.ground.value(place.x, place.y); }

void BattleWorld::set_castleY(bool own, float y) {
    (own ? battle_.field.sides[OWN_SIDE].castle_y : far_.castle) = y;
    apply_lines();
}

void BattleWorld::set_moveY(bool own, float y) {
    (own ? battle_.field.sides[OWN_SIDE].move_y : far_.move) = y;
    apply_lines();
}

void BattleWorld::update_dif_y(bool on) {
    far_.raised = on ? get_more_height() : 0;
    apply_lines();
}

void BattleWorld::apply_lines() {
    battle_.field.sides[FOE_SIDE].castle_y = far_.castle + far_.raised;
    battle_.field.sides[FOE_SIDE].move_y = far_.move + far_.raised;
}
