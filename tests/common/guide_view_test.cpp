#include "common/guide/guide_view.h"

#include "engine/button.h"
#include "tests/common/windows_test.h"

namespace {

/// A button at the foot of the screen and one above it, and the guide who points at the lower one.
struct GuideViewTest : WindowsTest {
    Button& wanted = root->add(make_node<Button>());
    Button& other = root->add(make_node<Button>());
    GuideView& view = root->add(make_node<GuideView>(), 100);
    int wanted_touches = 0, other_touches = 0, done = 0;

    GuideViewTest() {
        for (const auto& [button, up] : {std::pair{&wanted, 250.f}, {&other, 950.f}}) {
            button->set_size({200, 100});
            button->set_anchor({0.5f, 0.5f});
            button->set_position({540, up});
        }
        wanted.on_click([this] { ++wanted_touches; });
        other.on_click([this] { ++other_touches; });
        view.set_calls({.done = [this] { ++done; }});
    }
    void touch_both() { tap({540, 250}), tap({540, 950}); }
};

TEST_F(GuideViewTest, OnlyTheTargetIsTouched) {
    view.show_step({.mGuideID = 1, .mbNdTchON = true}, &wanted, nullptr, 0);
    touch_both();
    EXPECT_EQ(std::tuple(wanted_touches, other_touches, done), std::tuple(1, 0, 1));
    view.show_step({.mGuideID = 2, .mbNdTchON = false}, &wanted, nullptr, 0);
    touch_both();
    EXPECT_EQ(std::tuple(wanted_touches, other_touches, done), std::tuple(1, 0, 2)) << "it only goes on";
    view.hide_step();
    tick(0.1);
    touch_both();
    EXPECT_EQ(std::tuple(wanted_touches, other_touches, done), std::tuple(2, 1, 2));
}

TEST_F(GuideViewTest, WordsAreThereAtOnceWhenTheyAreTouchedAndThenHeGoesOn) {
    write("tables/A10Help/Config_Sub.csv", "SubID,Name,Desc\n1,anna,good evening\n");
    load_guide_table();
    view.show_step({.mGuideID = 1}, nullptr, nullptr, 1);
    tick(0.1);
    const auto& words = dynamic_cast<const Label&>(*find("guide_words"));
    EXPECT_NE(words.text(), "good evening");
    tap({540, 950});
    EXPECT_EQ(words.text(), "good evening");
    EXPECT_EQ(done, 0);
    tap({540, 950});
    EXPECT_EQ(done, 1);
}

}  // namespace
