#include "common/hub/red_dot.h"

#include "base/times.h"
#include "common/hub/once_red.h"
#include "common/hub/red_rule.h"
#include "common/kit/guide_widget.h"
#include "engine/label.h"
#include "player/events.h"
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

enum : int32_t { kHouse = 1, kTab = 2, kCard = 3, kSlot = 4, kAlone = 5, kMany = 100 };

/// A house in the town, a tab in it that opens with stage 5, cards on that tab, and a slot on each card.
struct RedDots : WindowsTest {
    std::shared_ptr<RedFacts> facts = std::make_shared<RedFacts>();
    Node& view = root->add(make_node<Node>());
    RedKeys cards = {1001, 1002};
    std::set<int64_t> fillable, barred;

    RedDots() {
        session().put<PlayerFacts>(facts);
        facts->facts.stage = 5;
        write("tables/Config_System.csv", "SystemID,OpenCdt,OpenPara\n7,12,5\n");
        std::string rows = "RedConfigId,ClassName,WidgetName,Parents,SystemId,openSysId\n";
        rows += "1,Town,house,,,\n2,Town,tab,1,7,7\n3,,,2,,\n4,,,3,,\n5,,,3,,\n";
        for (int32_t red = kMany; red < kMany + 25; ++red) rows += std::to_string(red) + ",,,,,\n";
        write("tables/Config_Red.csv", rows);
        load_system_cfg();
        load_red_data();
        // The child's rule comes first: the order in which features join must not matter.
        add_red_rule({.id = kSlot, .keys_of = kCard, .lit = [this](int64_t card) { return fillable.contains(card); }});
        add_red_rule({.id = kCard,
                      .keys = [this] { return cards; },
                      .locked = [this](int64_t card) { return barred.contains(card); }});
        for (const char* name : {"house", "tab"}) view.add(make_node<Node>()).set_name(name);
        init_red_view(view, "Town");
        update_dirty_reds();
    }
    bool marked(const char* widget) const { return view.child(widget)->child(RND_NAME)->shown(); }
    static void refresh(int32_t red) {
        update_red_dot(red);
        update_dirty_reds();
    }
    /// House, the two cards.
    std::string lit() const {
        return {marked("house") ? 'H' : '-', getRedDotState(kCard, 1001) ? '1' : '-',
                getRedDotState(kCard, 1002) ? '2' : '-'};
    }
};

}  // namespace

TEST_F(RedDots, LeadFromTheTownToTheButtonByTheirKeys) {
    const struct {
        const char* what;
        std::function<void()> change;
        const char* lit;
    } steps[] = {
        {"one slot", [&] { fillable = {1002}, refresh(kSlot); }, "H-2"},
        {"both",
         [&] {
             fillable = {1001, 1002}, refresh(kSlot);
         },
         "H12"},
        {"a locked card", [&] { barred = {1001}, refresh(kCard); }, "H-2"},
        {"forced, but locked", [&] { setRedDotState(kCard, true, 1001); }, "H-2"},
        {"off only asks the rule", [&] { setRedDotState(kSlot, false, 1002); }, "H-2"},
        {"put out", [&] { setRedDotStateEx(kSlot, false, 1002); }, "---"},
        {"asked again", [&] { refresh(kSlot); }, "H-2"},
        {"a lit card goes", [&] { cards = {1001}, refresh(kCard); }, "---"},
        {"and comes back",
         [&] {
             cards = {1001, 1002}, refresh(kCard);
         },
         "H-2"},
        {"nothing left", [&] { fillable = {}, barred = {}, refresh(kSlot); }, "---"},
        {"a dot without keys", [&] { setRedDotState(kAlone, true); }, "H12"},
    };
    for (const auto& step : steps) {
        step.change();
        EXPECT_EQ(lit(), step.lit) << step.what;
    }
}

TEST_F(RedDots, TheServerLightsButNeverPutsOutWhatARuleLit) {
    set_system_reds(7, true);
    update_dirty_reds();
    EXPECT_TRUE(marked("house") && marked("tab"));
    see_system_reds(7);
    EXPECT_FALSE(marked("house") || marked("tab"));

    fillable = {1001};
    refresh(kSlot);
    set_system_reds(7, true);
    set_system_reds(7, false);
    update_dirty_reds();
    see_system_reds(7);
    EXPECT_TRUE(marked("house") && marked("tab"));
}

TEST_F(RedDots, StayDarkUntilTheirSystemOpens) {
    facts->facts.stage = 4;
    fillable = {1001};
    refresh(kSlot);
    EXPECT_EQ(lit(), "-1-");
    facts->facts.stage = 5;
    events().raise(MAIN_STATE_UPDATE);
    update_dirty_reds();
    EXPECT_EQ(lit(), "H1-");

    barred = {1001};  // by the hour: nothing tells of that
    update_dirty_reds();
    EXPECT_EQ(lit(), "H1-");
    set_server_time(get_server_time() + 3600);
    update_dirty_reds();
    EXPECT_EQ(lit(), "---");
}

TEST_F(RedDots, ElevenIdsAFrameEachOnceAndNoneWhenIdle) {
    std::vector<int32_t> asked;
    for (int32_t red = kMany; red < kMany + 25; ++red) {
        add_red_rule(
            {.id = red, .lit = [&, red] { return asked.push_back(red), false; }, .built = RedBuilt::OnRefresh});
    }
    for (int round = 0; round < 3; ++round) {
        for (int32_t red = kMany; red < kMany + 25; ++red) update_red_dot(red);
    }
    for (const size_t so_far : {11u, 22u, 25u, 25u}) {
        update_dirty_reds();
        EXPECT_EQ(asked.size(), so_far);
    }
    EXPECT_TRUE(std::ranges::is_sorted(asked));
}

TEST_F(RedDots, SomeWaitForTheirDataAndNameTheirParentsKeys) {
    add_red_rule({.id = kAlone,
                  .keys = [] { return RedKeys{77}; },
                  .lit = [] { return true; },
                  .built = RedBuilt::OnInit,
                  .init_system = 60200,
                  .under = [](int64_t) { return RedKeys{1002}; }});
    refresh(kAlone);
    EXPECT_EQ(lit(), "---");
    init_red_dots(60200);
    EXPECT_EQ(lit(), "H-2");
}

TEST_F(RedDots, AMarkOfOneLoginGoesOutWhenItIsClosed) {
    add_red_rule({.id = kAlone, .lit = [] { return is_once_red(kAlone); }});
    close_once_red("5");  // a text is another mark
    update_dirty_reds();
    EXPECT_TRUE(marked("house"));
    close_once_red(kAlone);
    update_dirty_reds();
    EXPECT_FALSE(marked("house"));
}

TEST_F(RedDots, OneMarkAWidgetWithACallbackOfItsOwn) {
    std::string heard;
    Node& house = *view.child("house");
    attach_red_inf(house, kSlot, 1001, [&](bool lit) { heard += lit ? "+" : "-"; });
    setRedDotState(kSlot, true, 1001);
    setRedDotState(kSlot, true, 1002);  // another entry
    NodeTree::end_frame();
    EXPECT_EQ(heard, "-+");
    EXPECT_EQ(house.children().size(), 1u);
    house.remove();
    NodeTree::end_frame();
    setRedDotState(kSlot, false, 1001);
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
