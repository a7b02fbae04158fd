#include "battle/sim/tower_map.h"

#include <algorithm>

#include "battle/sim/ground.h"

namespace {

constexpr size_t kMost = 1000;  // points, roads, and bends of a road

BattlePoint read_point(const Json& x, const Json& y) { return point_of(x.number(), y.number()); }

void paint(BattleGround& ground, const Json& box) {
    const auto cell = [&](size_t i) {
        return static_cast<int>(within<double>(box[i].number(), 0, BatRule::kFar) / BattleGround::kCell);
    };
    const int left = cell(0), low = cell(1), right = left + cell(2), top = low + cell(3);
    for (int row = low; row < std::min(top, BattleGround::kRows); ++row) {
        for (int column = left; column < std::min(right, BattleGround::kColumns); ++column) {
            ground.set(column, row, static_cast<uint8_t>(std::clamp<int64_t>(box[4].integer(), 0, 255)));
        }
    }
}

}  // namespace

bool TowerMap::load(std::string_view file, BattleGround& ground) {
    *this = {};
    ground.clear();
    const Json map = read_json_file(file);
    if (!map.is_object()) return false;
    picture = map["picture"].text();
    std::vector<std::string> names;
    for (const auto& [name, places] : map["routes"].fields()) {
        if (names.size() == kMost) break;
        names.push_back(name);
        std::vector<BattlePoint>& route = routes.emplace_back();
        for (const Json& place : places.list()) {
            if (route.size() < kMost) route.push_back(read_point(place[0], place[1]));
        }
    }
    for (const Json& point : map["points"].list()) {
        if (points.size() == kMost) break;
        const auto route = std::ranges::find(names, point["route"].text());
        points.push_back({.type = static_cast<int32_t>(point["Type"].integer()),
                          .name = point["Name"].text(),
                          .at = read_point(point["x"], point["y"]),
                          .route = static_cast<int16_t>(route == names.end() ? -1 : route - names.begin())});
    }
    for (const Json& box : map["ground"].list()) {
        paint(ground, box);
        const BattlePoint corner = read_point(box[0], box[1]), size = read_point(box[2], box[3]);
        if (box[4].integer() >= BattleGround::kBlocked) waters.push_back({corner.x, corner.y, size.x, size.y});
    }
    return true;
}

const TowerMap::Point* TowerMap::find(std::string_view name) const {
    const auto found = std::ranges::find(points, name, &Point::name);
    return found == points.end() ? nullptr : &*found;
}

const TowerMap::Point* TowerMap::near(BattlePoint at, float distance) const {
    const Point* nearest = nullptr;
    for (const Point& point : points) {
        const float away = distance_between(point.at, at);
        if (away > distance) continue;
        distance = away;
        nearest = &point;
    }
    return nearest;
}
