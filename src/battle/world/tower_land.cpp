#include "battle/world/tower_land.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/random.h"
#include "battle/sim/tower_map.h"
#include "battle/world/effects.h"
#include "battle/world/measures.h"
#include "engine/canvas.h"

namespace {

constexpr float kRoad = 124;

float distance_to(Vec2 place, Vec2 from, Vec2 to) { return (place - nearest_on_leg(place, from, to)).length(); }

class TowerLand : public Node {
public:
    TowerLand(const TowerMap& map, Size size, float beyond) : beyond_(beyond), waters_(map.waters) {
        set_size(size);
        if (!map.picture.empty()) picture_ = find_picture(map.picture);
        for (const std::vector<BattlePoint>& route : map.routes) {
            for (size_t i = 1; i < route.size(); ++i) legs_.emplace_back(place_of(route[i - 1]), place_of(route[i]));
        }
        Random random(map.picture.size() + map.routes.size() * 31 + map.points.size());
        strew_pebbles(random);
        for (const TowerMap::Point& point : map.points) {
            if (point.type == TDP_KEYP) put("pad", place_of(point.at) - Vec2{0, 42}, 1);
            if (point.type == TDP_BORM) put("gate", place_of(point.at) - Vec2{0, 150}, 0.85f);
            if (point.type == TDP_BORN) put("cave", place_of(point.at) - Vec2{0, 30}, 1);
        }
        plant(map, random);
    }

    void draw(Canvas& canvas) override {
        if (picture_) draw_ground(canvas);
        for (const auto& [x, y, w, h] : waters_) canvas.picture(pond_, {x - 30, y - 30, w + 60, h + 60});
        for (const auto& [width, colour] :
             {std::pair{kRoad + 14, 0x6a5030u}, {kRoad, 0xc9a672u}, {kRoad - 44, 0xdcc08cu}}) {
            for (const auto& [from, to] : legs_) {
                draw_band(canvas, patch_, from, to, width, Color::hex(colour));
                canvas.picture(patch_, {to.x - width / 2, to.y - width / 2, width, width}, Color::hex(colour));
            }
        }
        for (const Rect& pebble : pebbles_) canvas.picture(patch_, pebble, Color::hex(0x8a6a42, 90));
        for (const auto& [picture, box] : things_) canvas.picture(picture, box);
    }

private:
    /// Its mirror images continue it to the edges of a wide screen.
    void draw_ground(Canvas& canvas) const {
        const auto [w, h] = size();
        const int more = static_cast<int>(std::ceil(beyond_ / w));
        for (int i = -more; i <= more; ++i) {
            const float near = w * static_cast<float>(i), far = near + w;
            const float left = i % 2 ? far : near, right = i % 2 ? near : far;
            canvas.quad(picture_, {{{left, 0}, {right, 0}, {left, h}, {right, h}}});
        }
    }

    void put(std::string_view name, Vec2 foot, float scale) {
        const Picture picture = battle_picture(name);
        const Size size{picture.size.w * scale, picture.size.h * scale};
        things_.emplace_back(picture, Rect{foot.x - size.w / 2, foot.y, size.w, size.h});
    }

    void strew_pebbles(Random& random) {
        const auto any = [&](int low, int high) { return static_cast<float>(random.between(low, high)); };
        for (const auto& [from, to] : legs_) {
            for (float way = 0, length = (to - from).length(); way < length; way += any(20, 60)) {
                const Vec2 at = from + (to - from) * (way / length) + Vec2{any(-36, 36), any(-30, 30)};
                const float wide = any(8, 20);
                pebbles_.push_back({at.x - wide / 2, at.y, wide, wide * 0.6f});
            }
        }
    }

    /// How far a place is from all that the game needs.
    float room_at(const TowerMap& map, Vec2 place) const {
        float room = std::numeric_limits<float>::max();
        for (const auto& [from, to] : legs_) room = std::min(room, distance_to(place, from, to) - kRoad / 2);
        for (const TowerMap::Point& point : map.points)
            room = std::min(room, (place - place_of(point.at)).length() - (point.type == TDP_BORM ? 170 : 100));
        for (const auto& [x, y, w, h] : waters_)
            room = std::min(room, distance_to(place, {x + w / 2, y + w / 2}, {x + w / 2, y + h - w / 2}) - w / 2 - 30);
        return room;
    }

    /// Woods where there is much room, stones and flowers where there is a little. From the top, so that the nearer
    /// ones stand in front.
    void plant(const TowerMap& map, Random& random) {
        constexpr int kApart = 120;
        const auto any = [&](int low, int high) { return static_cast<float>(random.between(low, high)); };
        for (float y = size().h; y > 0; y -= kApart) {
            for (float x = any(-60, 0) - beyond_; x < size().w + beyond_ + 60; x += kApart) {
                const Vec2 foot{x + any(-35, 35), y + any(-35, 35)};
                const float room = room_at(map, foot + Vec2{0, 70}), luck = any(0, 99);
                if (room > 120 && luck < 70) {
                    put(luck < 50 ? "tree1" : "tree2", foot, any(75, 100) / 100);
                } else if (room_at(map, foot + Vec2{0, 20}) > 35 && luck >= 70) {
                    put(luck > 94 ? "stone1" : "grass" + std::to_string(random.between(1, 3)), foot, 0.75f);
                }
            }
        }
    }

    const float beyond_;
    Picture picture_, patch_ = battle_picture("patch"), pond_ = battle_picture("pond");
    std::vector<TowerMap::Box> waters_;
    std::vector<std::pair<Vec2, Vec2>> legs_;  // of all roads
    std::vector<Rect> pebbles_;
    std::vector<std::pair<Picture, Rect>> things_;
};

}  // namespace

Owned<Node> make_tower_land(const TowerMap& map, Size size, float beyond) {
    return make_node<TowerLand>(map, size, beyond);
}

Vec2 nearest_on_leg(Vec2 place, Vec2 from, Vec2 to) {
    const Vec2 way = to - from, there = place - from;
    const float part = (there.x * way.x + there.y * way.y) / std::max(way.x * way.x + way.y * way.y, 1.f);
    return from + way * std::clamp(part, 0.f, 1.f);
}
