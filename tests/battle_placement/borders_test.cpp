#include "battle/placement/borders.h"

#include <gtest/gtest.h>

namespace {

constexpr Rect kWalls{0, 0, 1000, 600};
constexpr Size kBox{100, 120};

TEST(PlacementBorders, APointBeyondThemIsTurnedBackByWhereItLies) {
    constexpr float kHalf = 0.70710678f;
    const struct {
        Vec2 at;
        Border border;
        Vec2 inward, safe;
    } cases[] = {{{-10, 300}, Border::Left, {1, 0}, {55, 300}},
                 {{-10, -10}, Border::LowerLeft, {kHalf, kHalf}, {55, 65}},
                 {{500, -10}, Border::Bottom, {0, 1}, {500, 65}},
                 {{990, -10}, Border::LowerRight, {-kHalf, kHalf}, {945, 65}},
                 {{990, 300}, Border::Right, {-1, 0}, {945, 300}},
                 {{990, 610}, Border::UpperRight, {-kHalf, -kHalf}, {945, 535}},
                 {{500, 610}, Border::Top, {0, -1}, {500, 535}},
                 {{-10, 610}, Border::UpperLeft, {kHalf, -kHalf}, {55, 535}},
                 {{500, 300}, Border::Inside, {}, {500, 300}}};
    for (const auto& [at, border, inward, safe] : cases) {
        EXPECT_NEAR((get_bbx_normal(at, kBox, kWalls).value_or(Vec2{}) - inward).length(), 0, 0.001) << at.x << at.y;
        Vec2 moved = at;
        EXPECT_EQ(check_point_safe(moved, kBox, kWalls), border) << at.x << at.y;
        EXPECT_EQ(moved, safe) << at.x << at.y;
        EXPECT_EQ(check_point_safe(moved, kBox, kWalls), Border::Inside) << "it stays there";
    }
}

TEST(PlacementBorders, WhoIsPushedThereSlidesAlong) {
    const Vec2 up{0, 1}, down{0, -1}, left{-1, 0}, right{1, 0};
    EXPECT_EQ(get_bbx_nml({-1, -1}, {-10, 300}, kBox, kWalls), down);
    EXPECT_EQ(get_bbx_nml({1, 1}, {990, 300}, kBox, kWalls), up);
    EXPECT_EQ(get_bbx_nml({-1, -1}, {500, 0}, kBox, kWalls), left);
    EXPECT_FALSE(get_bbx_nml({1, 1}, {500, 300}, kBox, kWalls));

    EXPECT_EQ(get_fix_nml({50, 200}, {-10, 300}, kBox, kWalls), up);
    EXPECT_EQ(get_fix_nml({900, 400}, {990, 300}, kBox, kWalls), down);
    EXPECT_EQ(get_fix_nml({450, 50}, {500, -10}, kBox, kWalls), right);
    const Vec2 out_of_corner = get_fix_nml({30, 40}, {-30, -40}, kBox, kWalls).value_or(Vec2{});
    EXPECT_NEAR((out_of_corner - Vec2{0.6f, 0.8f}).length(), 0, 0.001);
    EXPECT_FALSE(get_fix_nml({}, {500, 300}, kBox, kWalls));
}

}  // namespace
