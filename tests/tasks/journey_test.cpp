#include "tasks/journey.h"

#include "app/events.h"
#include "base/text.h"
#include "common/hub/campaign_tab.h"
#include "common/hub/hub.h"
#include "hero/gear/equip_page.h"
#include "hero/stronger_hero.h"
#include "player/change_bag.h"
#include "protocol/journey.h"
#include "standin/tasks/task_book.h"
#include "tables/system.h"
#include "tables/system_ids.h"
#include "tables/tavern/ids.h"
#include "tests/game_test.h"

namespace {

struct JourneyTest : GameTest {
    TaskBook& book = account.of<TaskBook>();

    void claim_all_tasks() {
        for (int cell = 0; cell < rows("itmlst"); ++cell) {
            const std::string button = "itmlst/#" + std::to_string(cell) + "/btn";
            if (text(button) != "领取") continue;
            tap(button);
            close_rewards();
        }
    }
};

}  // namespace

TEST_F(JourneyTest, FromStage10TheBarLeadsFromTaskToTask) {
    enter_as_newcomer([&] { account.main_stage = 9; });
    EXPECT_FALSE(find("TaskAdven"));
    change_battle_bag().set_main_cur_wave(10, 0);
    EXPECT_EQ(text("TaskAdven/prog"), "(可领取)");
    EXPECT_TRUE(find("TaskAdven/redtip"));

    tap("OptBtn");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("TaskAdven/title") + text("TaskAdven/prog"), "多一双靴子0/1");
    int opened = 0;
    get_main_ctrl().add(SID_PUB, [&](const OpenRequest&) { ++opened; });
    tap("OptBtn");
    EXPECT_EQ(opened, 1);
    did(servers, Deed::Draw);
    EXPECT_TRUE(wait_until([] { return text("TaskAdven/prog") == "(可领取)"; }, 2));
}

TEST_F(JourneyTest, AClaimedChapterBringsTheNextAndTheLastOneEndsTheInvitation) {
    enter([&] {
        for (const Deed deed : {Deed::ArtifactComposed, Deed::Draw}) book.ever.done.add(deed, 9);
        account.heroes.front().mHeroLv = 60;
    });
    tap("TaskAdven/Open");
    for (const char* chapter : {"第6章", "第7章"}) {
        EXPECT_EQ(text("TaskAdvenUI/number"), chapter);
        EXPECT_TRUE(find("lckTip"));
        claim_all_tasks();
        EXPECT_EQ(text("TaskAdven/desc"), "领取章节奖励");
        tap("pickbtn");
        EXPECT_TRUE(close_rewards());
    }
    EXPECT_EQ(text("pickbtn"), "已领取");
    go_back();
    EXPECT_FALSE(find("TaskAdvenUI"));
    EXPECT_EQ(text("TaskAdven/desc"), "已领取");
    EXPECT_FALSE(find("TaskAdven/lqND") || find("TaskAdven/redtip"));
}

TEST_F(JourneyTest, OtherChaptersAreLockedOrPastAndAPushLeavesThemAlone) {
    enter();
    tap("TaskAdven/Open");
    drag("story", Vec2{29, 0});
    EXPECT_EQ(text("TaskAdvenUI/number"), "第6章");
    drag("story", Vec2{-40, 0});
    EXPECT_TRUE(find("itmlst/#0/lock"));
    EXPECT_FALSE(find("itmlst/#0/btn") || find("rightBtn"));

    book.chapter = 7;  // the one that he looks at
    pass(1.5);
    EXPECT_TRUE(find("itmlst/#0/btn"));

    tap("leftBtn");
    EXPECT_EQ(text("itmlst/#2/txtProg") + text("itmlst/#2/btn") + text("pickbtn"), "25/25已领取已领取");
    book.chapter = 5;
    pass(1.5);
    EXPECT_EQ(text("TaskAdvenUI/number"), "第6章");
}

TEST_F(JourneyTest, ARefusedClaimIsToldAndCanBeTriedAgain) {
    enter();
    servers.on([](const AdvnMsgCSPick&) { return AdvnMsgSCPick{2}; });
    tap("OptBtn");
    EXPECT_EQ(toast(), "冒险之旅奖励领取失败");
    servers.answer_as_usual<AdvnMsgCSPick>();
    tap("OptBtn");
    EXPECT_TRUE(close_rewards());
}

TEST_F(JourneyTest, AClaimWhoseNewsWentDownWithTheLineIsKnownAfterwards) {
    enter([&] { book.ever.done.add(Deed::ArtifactComposed, 9); });
    tap("TaskAdven/Open");
    ASSERT_EQ(text("itmlst/#0/btn"), "领取");
    servers.trouble.late = 1;
    tap("itmlst/#0/btn");
    servers.trouble = {.gone = true}, pass(0.5);
    servers.trouble = {}, pass(6);
    EXPECT_NE(text("itmlst/#0/btn"), "领取");
}

TEST_F(JourneyTest, SomeTasksPointAtTheVeryPlace) {
    enter();
    int circles = 0, site = 0;
    const Subscription battle = events().on(EVN_SHOW_CIRCLE, [&] { ++circles; });
    const Subscription land =
        events().on(CLICK_BTM_BTN_LORD, [&](const TerritoryFocus& focus) { site = focus.terrId; });
    go_to_model(*get_adventure_task_data(101));
    go_to_model(*get_adventure_task_data(27));
    EXPECT_EQ(circles, 1);
    EXPECT_EQ(site, 11301);

    int slot = 0;
    const Subscription gear = events().on(EQUIP_SHOW_CIRCLE, [&](int32_t shown) { slot = shown; });
    go_to_model(*get_adventure_task_data(203));
    EXPECT_TRUE(wait_until([&] { return slot > 0; }, 1));
    EXPECT_TRUE(find("item1") && slot == check_is_equip_guide()->slot);
}

/// Nothing else leads a new player.
TEST_F(JourneyTest, NoTaskComesBeforeTheStageThatOpensItsSystem) {
    int64_t stage = 0;
    for (const TaskZhXCsvG& task : table_of<TaskZhXCsvG>().rows()) {
        const SystemCsv& system = *get_system_cfg(task.get_goto_sysui());
        EXPECT_LE(to_integer(system.mOpenPara).value_or(0), stage) << task.get_task_mission()->mMisDesc;
        EXPECT_NE(task.mGuideID, task.mMission);
        if (system.mSystemId == SID_BATTLE) stage = task.get_task_mission()->mMisPara;
    }
}
