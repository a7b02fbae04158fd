#include "battle/world/land.h"

#include <algorithm>

#include "tables/battle_scene.h"
#include "world_fixture.h"

using LandTest = WorldTest;

TEST_F(LandTest, EveryGroundReachesTheEdgesOfEveryScreen) {
    constexpr float kWall = 590;
    ASSERT_FALSE(table_of<ScnBatCsv>().rows().empty());
    for (const ScnBatCsv& scene : table_of<ScnBatCsv>().rows()) {
        for (const Size seen : {kDesignSize, Size{1080, 2694}, Size{1440, 1920}, Size{3414, 1920}}) {
            const Owned<Node> field = make_node<Node>();
            add_battle_land(*field, {.scene = &scene, .wall = kWall, .seen = seen});
            const auto has_ground = [&](Vec2 place) {
                return std::ranges::any_of(field->children(), [&](const Owned<Node>& piece) {
                    const Vec2 low = piece->to_world({0, 0});
                    const Vec2 high = piece->to_world({piece->size().w, piece->size().h});
                    return low.y <= kWall && high.y >= place.y && low.x <= place.x && place.x <= high.x;
                });
            };
            for (int step = 0; step <= 20; ++step) {
                const float x = kDesignSize.w / 2 + (seen.w - 2) * (static_cast<float>(step) / 20 - 0.5f);
                ASSERT_TRUE(has_ground({x, seen.h - 1})) << "scene " << scene.mScnID << " at " << x << ", " << seen.h;
            }
        }
    }
}
