#include <gtest/gtest.h>

#include "engine/layout.h"
#include "tests/content.h"

TEST(Layouts, HaveEveryWidgetThatTheirViewsName) {
    use_game_content();
    EXPECT_EQ(find_layout_faults(), std::vector<std::string>());
}
