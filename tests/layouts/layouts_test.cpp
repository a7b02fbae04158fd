#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/layout.h"
#include "tests/content.h"

TEST(Layouts, HaveEveryWidgetThatTheirViewsName) {
    use_game_content();
    EXPECT_EQ(find_layout_faults(), std::vector<std::string>());
}

TEST(Layouts, SayNothingThatNobodyUnderstands) {
    use_game_content();
    for (const char* sub_folder : {"", "/qvui", "/qvui/logins"}) {
        for (const std::string& file : resource_files().list("layouts" + std::string(sub_folder), ".json")) {
            const LogCapture log;
            EXPECT_TRUE(loadJsonUI(file.substr(std::string("layouts/").size())));
            EXPECT_FALSE(log.has("Layout:") || log.has("Theme:")) << log.text();
        }
    }
}
