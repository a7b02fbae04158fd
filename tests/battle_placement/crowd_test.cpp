#include "battle/placement/crowd.h"

#include <gtest/gtest.h>

#include "base/random.h"

namespace {

constexpr Rect kRoom{25, 260, 1030, 630};
constexpr PlacedKey kDropped{1, 1}, kPushed{1, 2};

/// False where they are still moving after half a minute.
bool comes_to_rest(PlacementCrowd& crowd) {
    for (int frame = 0; frame < 30 * 60 && crowd.is_push_moving(); ++frame) crowd.update_push_move(1 / 60.f);
    return !crowd.is_push_moving();
}

void drop(PlacementCrowd& crowd, PlacedKey who, Vec2 place) {
    crowd.grab(who);
    crowd.move(who, place - crowd.position(who));
    crowd.release(who, true);
}

TEST(PlacementCrowd, WhoIsDroppedOutsideComesBackToTheBorder) {
    const struct {
        float army;
        Vec2 dropped, stands;
    } cases[] = {{0, {-80, 500}, {25, 500}},  {0, {1000, 100}, {955, 308}},   {0, {500, 1500}, {500, 730}},
                 {240, {0, 100}, {145, 320}}, {240, {1050, 900}, {935, 770}}, {2000, {540, 500}, {55, 500}}};
    for (const auto& [army, dropped, stands] : cases) {
        PlacementCrowd crowd(kRoom);
        crowd.add(kDropped, {}, army);
        drop(crowd, kDropped, dropped);
        EXPECT_NEAR((crowd.position(kDropped) - stands).length(), 0, 0.01) << dropped.x << ", " << dropped.y;
    }
}

TEST(PlacementCrowd, TheOneBeneathGlidesAside) {
    const struct {
        const char* what;
        float army;
        Vec2 dropped, beneath, way;
    } cases[] = {{"along the line between them", 0, {500, 500}, {530, 540}, {0.6f, 0.8f}},
                 {"upwards from the same point", 0, {500, 500}, {500, 500}, {0, 1}},
                 {"up or down from an army", 240, {500, 520}, {500, 500}, {0, -1}},
                 {"along a side", 0, {60, 520}, {25, 500}, {0, -1}},
                 {"along the top", 0, {520, 720}, {500, 748}, {-1, 0}}};
    for (const auto& [what, army, dropped, beneath, way] : cases) {
        PlacementCrowd crowd(kRoom);
        crowd.add(kDropped, {}, army);
        crowd.add(kPushed, beneath);
        drop(crowd, kDropped, dropped);
        const Vec2 from = crowd.position(kPushed);
        crowd.update_push_move(0.1f);
        EXPECT_NEAR((crowd.position(kPushed) - from - way * 10).length(), 0, 0.01) << what;
        EXPECT_TRUE(comes_to_rest(crowd)) << what;
        EXPECT_EQ(crowd.position(kDropped), dropped) << what;
        const Rect both = crowd.get_hit_bbx(kDropped).meet(crowd.get_hit_bbx(kPushed));
        EXPECT_EQ(both.w * both.h, 0) << what;
    }
}

TEST(PlacementCrowd, AFullTeamAlwaysComesToRestInsideTheRectangle) {
    Random random(7);
    PlacementCrowd crowd(kRoom);
    for (int64_t i = 0; i < 10; ++i) crowd.add({1, i}, {80 + 90.f * static_cast<float>(i), 500}, i < 3 ? 360 : 0);
    for (int64_t i = 0; i < 10; ++i) drop(crowd, {1, i}, crowd.position({1, i}));
    for (int round = 0; round < 300; ++round) {
        const Vec2 aim = crowd.position({1, random.between(0, 9)});
        const auto near = [&] { return static_cast<float>(random.between(-40, 40)); };
        drop(crowd, {1, random.between(0, 9)}, aim + Vec2{near(), near()});
        ASSERT_TRUE(comes_to_rest(crowd)) << round;
        for (int64_t i = 0; i < 10; ++i) {
            const Rect box = crowd.get_hit_bbx({1, i}), inside = box.meet(kRoom);
            ASSERT_NEAR(inside.w * inside.h, box.w * box.h, 10) << round;
        }
    }
}

}  // namespace
