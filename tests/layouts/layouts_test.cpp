#include <gtest/gtest.h>

#include <filesystem>

#include "base/log.h"
#include "common/hub/looks.h"
#include "engine/layout.h"
#include "tests/content.h"

TEST(Layouts, HaveEveryWidgetThatTheirViewsName) {
    use_game_content();
    EXPECT_EQ(find_layout_faults(), std::vector<std::string>());
}

TEST(Layouts, SayNothingThatNobodyUnderstands) {
    use_game_content();
    for (const auto& entry : std::filesystem::recursive_directory_iterator("content/layouts")) {
        if (entry.path().extension() != ".json") continue;
        const LogCapture log;
        EXPECT_TRUE(loadJsonUI(entry.path().lexically_relative("content/layouts").string()));
        EXPECT_FALSE(log.has("Layout:") || log.has("Theme:")) << log.text();
    }
}

/// What the player looks at is asked for first, and only what its feature asks is known to belong to it.
TEST(Layouts, LieInFoldersWhoseFeatureIsKnown) {
    for (const auto& entry : std::filesystem::directory_iterator("content/layouts")) {
        if (!entry.is_directory()) continue;
        const std::string feature = feature_of("layouts/" + entry.path().filename().string() + "/View.json");
        EXPECT_TRUE(std::filesystem::is_directory("src/" + feature)) << entry.path();
    }
}
