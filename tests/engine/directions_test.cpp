#include "engine/directions.h"

#include <gtest/gtest.h>

TEST(Directions, TurningBackAndBouncing) {
    EXPECT_NEAR(cal_angle_of({-1, 1}), 135, 1e-4);
    EXPECT_TRUE(is_dir_dif({1, 0}, {-1, 0.01f}));
    EXPECT_TRUE(is_dir_dif({3, 0}, {-5, 0}));
    EXPECT_FALSE(is_dir_dif({1, 0}, {0, 7}));
    EXPECT_FALSE(is_dir_dif({1, 0}, {}));
    const Vec2 bounced = make_reflect({3, -3}, {0, 2});
    EXPECT_NEAR(bounced.x, 0.7071, 1e-4);
    EXPECT_NEAR(bounced.y, 0.7071, 1e-4);
    EXPECT_EQ(make_reflect({}, {0, 1}), Vec2{});
}
