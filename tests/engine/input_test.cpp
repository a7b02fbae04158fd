#include <gtest/gtest.h>

#include "engine/edit_box.h"
#include "engine/slider.h"
#include "engine/stage.h"

namespace {

struct InputTest : testing::Test {
    Stage stage{{.width = 540, .height = 960}};

    void tap(Vec2 point) { drag(point, point); }
    void drag(Vec2 from, Vec2 to) {
        stage.finger_down(0, from);
        stage.finger_move(0, to);
        stage.finger_up(0, to);
    }
};

}  // namespace

TEST_F(InputTest, EditBoxWritesUntilTouchedElsewhere) {
    using Writing = Stage::Writing;
    EditBox& box = stage.root().add(make_node<EditBox>(Size{300, 60}));
    box.set_position({200, 200});
    box.set_limit(4);
    std::string told;
    box.on_edit([&](EditBox::Event event) {
        told += "bce"[static_cast<int>(event)];
        if (event == EditBox::Event::Changed) box.set_text(box.text() == "城x" ? "城" : box.text());
    });
    stage.write({Writing::Text, "nobody"});
    tap({200, 200});
    stage.write({Writing::Composing, "cheng"});
    stage.write({Writing::Backspace, ""});  // the input method's own
    EXPECT_EQ(box.text(), "");
    stage.write({Writing::Text, "城"});
    stage.write({Writing::Text, "x"});
    EXPECT_EQ(box.text(), "城");
    stage.write({Writing::Text, "主大人万岁"});
    EXPECT_EQ(box.text(), "城主大人");
    stage.write({Writing::Backspace, ""});
    EXPECT_EQ(box.text(), "城主大");
    stage.draw();
    tap({500, 900});
    stage.write({Writing::Text, "late"});
    EXPECT_EQ(box.text(), "城主大");
    EXPECT_EQ(told, "bcccce");
    tap({200, 200});
    box.remove();
    stage.write({Writing::Text, "gone"});
    EXPECT_EQ(told, "bccccebe");
}

TEST_F(InputTest, APictureInALineIsOneCharacter) {
    EditBox& box = stage.root().add(make_node<EditBox>());
    box.set_inlays([](std::string_view text) {
        return EditBox::Inlay{text.starts_with("<3>") ? 3U : 0U, {{}, {}, {9, 9}}};
    });
    box.set_limit(5);
    box.set_text("爱<3<3><3><3>长");
    box.begin_writing();
    stage.draw();
    const char* const left[] = {"爱<3<3>", "爱<3", "爱<", "爱", "", ""};
    for (const char* rest : left) {
        stage.write({Stage::Writing::Backspace, ""});
        EXPECT_EQ(box.text(), rest);
    }
}

TEST_F(InputTest, SliderTellsOnlyOfThePlayersMoves) {
    Slider& slider = stage.root().add(make_node<Slider>());
    slider.set_size({200, 40});
    slider.set_position({200, 200});
    std::vector<float> changes;
    int let_go = 0;
    slider.on_change([&](float percent) { changes.push_back(percent); });
    slider.on_let_go([&](float) { ++let_go; });
    slider.set_percent(12.5f);
    EXPECT_TRUE(changes.empty());
    drag({150, 200}, {201, 260});
    EXPECT_EQ(changes, (std::vector{25.f, 50.5f}));
    drag({201, 200}, {900, 200});
    EXPECT_EQ(slider.percent(), 100);
    EXPECT_EQ(let_go, 2);
}
