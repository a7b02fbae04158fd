#include "common/hub/red_dot.h"

#include "common/kit/guide_widget.h"
#include "engine/label.h"
#include "tables/guide.h"
#include "tables/player_facts.h"
#include "tables/red_dot.h"
#include "tables/system.h"
#include "tests/common/windows_test.h"

namespace {

struct RedFacts : PlayerFacts {
    ModuleFacts facts;
    ModuleFacts module_facts() const override { return facts; }
};

/// A house in the town, a tab in it that opens with stage 5, and a list on that tab.
struct RedDots : WindowsTest {
    std::shared_ptr<RedFacts> facts = std::make_shared<RedFacts>();
    Node& view = root->add(make_node<Node>());

    RedDots() {
        session().put<PlayerFacts>(facts);
        write("tables/Config_System.csv", "SystemID,OpenCdt,OpenPara\n7,12,5\n");
        write("tables/Config_Red.csv",
              "RedConfigId,ClassName,WidgetName,Parents,SystemId,openSysId\n1,Town,house,,,\n2,Town,tab,1,7,7\n3,,,2,,"
              "\n");
        load_system_cfg();
        load_red_data();
        for (const char* name : {"house", "tab"}) view.add(make_node<Node>()).set_name(name);
        init_red_view(view, "Town");
    }
    bool marked(const char* widget) const { return view.child(widget)->child(RND_NAME)->shown(); }
};

}  // namespace

TEST_F(RedDots, LeadFromTheTownToTheButton) {
    facts->facts.stage = 5;
    setRedDotState(3, true, 1001);  // one entry of the list
    EXPECT_TRUE(marked("house") && marked("tab"));
    EXPECT_TRUE(getRedDotState(3, 1001));
    EXPECT_FALSE(getRedDotState(3, 1002));
    setRedDotState(3, false, 1001);
    EXPECT_FALSE(marked("house") || marked("tab"));

    set_system_reds(7, true);
    EXPECT_TRUE(marked("house") && marked("tab"));
    see_system_reds(7);
    EXPECT_FALSE(marked("house") || marked("tab"));
}

TEST_F(RedDots, StayDarkWhileTheirSystemIsLocked) {
    setRedDotState(3, true);
    EXPECT_FALSE(marked("house") || marked("tab"));
    facts->facts.stage = 5;
    setRedDotState(3, false);
    setRedDotState(3, true);
    EXPECT_TRUE(marked("house") && marked("tab"));
}

TEST_F(RedDots, OneMarkAWidgetWithACallbackOfItsOwn) {
    std::string heard;
    Node& house = *view.child("house");
    attach_red_inf(house, 3, 0, [&](bool lit) { heard += lit ? "+" : "-"; });
    setRedDotState(3, true);
    setRedDotState(3, true, 8);  // another entry
    NodeTree::end_frame();
    EXPECT_EQ(heard, "-+");
    EXPECT_EQ(house.children().size(), 1u);
    house.remove();
    NodeTree::end_frame();
    setRedDotState(3, false);
    EXPECT_EQ(heard, "-+");
}

TEST_F(RedDots, TheGuidesWidgetTakesThePlaceOfTheOneBefore) {
    table_of<ExpandCfgCsv>().load_text(
        "ExpandID,Type,PNode,Pos,FontSize,Color,Res,Desc\n1,1,house,30|-5,24,ff0000,,看这里\n2,2,gone,,,,a.png,\n");
    create_expand_node(view, 1);
    const auto* label = dynamic_cast<Label*>(view.child("house")->child("ExpandNode"));
    ASSERT_TRUE(label);
    EXPECT_EQ(label->text(), "看这里");
    EXPECT_EQ(label->style().color, Color::hex(0xff0000));
    create_expand_node(view, 3);  // unknown
    create_expand_node(view, 2);
    NodeTree::end_frame();
    EXPECT_FALSE(view.child("house")->child("ExpandNode"));
    EXPECT_TRUE(view.child("ExpandNode"));
}
