#include "ranking/ranking.h"

#include "common/hub/game_world.h"
#include "common/hub/red_dot.h"
#include "engine/scroll_view.h"
#include "ranking/rank_ctrl.h"
#include "standin/ranking/ranking.h"
#include "tables/item_kinds.h"
#include "tables/ranking/ids.h"
#include "tables/task.h"
#include "tests/game_test.h"
#include "tests/hands/within_reach.h"

namespace {

using RankingTest = GameTest;

TEST_F(RankingTest, FromTheMonumentToABoardAndItsMilestones) {
    enter([&] { account.main_stage = 99; });
    tap("btmBTN/cityBTN");
    open(SID_WZFB);
    EXPECT_FALSE(sees("暂无"));
    EXPECT_EQ(text("item_1/Label_score"), "第180关");
    EXPECT_TRUE(find("item_1/redNdNa"));

    tap("item_1");
    pass(0.3);
    EXPECT_EQ(text("top_node/Image_1/Label_name"), ranking_of(servers, RANK_MAIN_STAGE).front().strNick);
    EXPECT_EQ(rows("ListView_26/rows"), 38);
    EXPECT_EQ(text("ranks/item_1/Label_num"), std::to_string(own_rank(servers, RANK_MAIN_STAGE)));
    EXPECT_EQ(text("ranks/item_1/Label_score"), "第99关");

    const int64_t gems = owned(ITM_MY_GEMS);
    tap("Button_reward");
    tap("ListView_1/rows/#0/Button_get");  // before stage 100: this one alone
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 100);
    EXPECT_TRUE(getRedDotState(RID_RANK_307002));

    account.main_stage = 100;
    reconnect();
    tap("ListView_1/rows/#1/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView_1/rows/#4/Button_get"), "已领取");
    EXPECT_EQ(text("ListView_1/rows/#5/Button_get"), "未完成");
    EXPECT_FALSE(getRedDotState(RID_RANK_307002));
    EXPECT_TRUE(getRedDotState(RID_RANK_307003));

    close_windows_over_hall();  // a way to something else leads out
    EXPECT_TRUE(find("jzJianZ")) << "the town stays hidden";
}

TEST_F(RankingTest, WhoReadsABoardsMilestonesStaysWhereHeIs) {
    without_mood();
    enter();
    open(SID_WZFB), pass(1);
    tap("item_1"), pass(0.5);
    servers.trouble.late = 4;
    tap("Button_reward"), pass(0.5);
    EXPECT_TRUE(find("ListView_1/rows/#0")) << "they are known";
    servers.trouble.late = 0;
    pass(5);
    scroll_to_end("ListView_1/rows"), pass(1);
    const auto* list = find_as<ScrollView>("ListView_1/rows");
    const Vec2 seen = list->offset();
    get_rank_ctrl().sendRankRewardDataReq(RANK_MAIN_STAGE);  // as for all open windows
    pass(1);
    EXPECT_EQ(list->offset(), seen);
}

TEST_F(RankingTest, ABoardTakesOnlyItsOwnPagesAndOnlyWhenTheyAreWhole) {
    enter();
    servers.on([](const JexMsgRankDetailDataMsg&) {});
    const auto page = [&](int32_t type, ListPart part, const char* name, int64_t own) {
        servers.push(JexMsgRankDetailDataMsgAck{0, type, {{type, 11'000'500, 9, name}}, own, 0, part});
        pass(0.1);
    };
    createRackDetailUI(20302);
    page(20302, LIST_FIRST, "断掉的", 1);
    reconnect();
    page(20302, LIST_MIDDLE, "第一", 1);
    page(RANK_DRAGON, LIST_LAST, "别的榜", 2);
    EXPECT_FALSE(sees("第一"));
    page(20302, LIST_LAST, "第二", 3);
    page(RANK_DRAGON, LIST_LAST, "别的榜", 4);

    EXPECT_EQ(text("top_node/Image_1/Label_name"), "第一");
    EXPECT_EQ(text("top_node/Image_3/Label_name"), "虚位以待");
    EXPECT_EQ(rows("ListView_26/rows"), 7);
    EXPECT_EQ(text("ranks/item_1"), "未上榜|[S11] 小城主|3");
    EXPECT_EQ(text("txt_title"), "排行榜");
    EXPECT_FALSE(find("Button_reward"));
}

TEST_F(RankingTest, MilestonesOfTwoBoardsArriveSideBySide) {
    enter();
    const int32_t real = get_point_data_with_kind(PKIND_LEVEL).front()->mRewardID;
    servers.on([&](const JexMsgRankRewardDataMsg& ask) {
        JexMsgRankRewardDataMsgAck page{0, ask.mType, ask.mStartIdx};
        const int32_t count = ask.mType == RANK_MAIN_STAGE ? 20 : 3;
        for (int32_t i = ask.mStartIdx; i < std::min(ask.mStartIdx + ask.mCount, count); ++i) {
            page.mRewardList.push_back({.id = real + i, .state = i > 0});
        }
        return page;
    });
    RankCtrl& ranks = get_rank_ctrl();
    for (const int32_t type : {RANK_MAIN_STAGE, RANK_ARCHER}) ranks.sendRankRewardDataReq(type);
    pass(0.5);
    EXPECT_EQ(asked<JexMsgRankRewardDataMsg>(), 4);  // twenty end with an empty page
    EXPECT_EQ(ranks.milestones(RANK_MAIN_STAGE)->size(), 20);
    EXPECT_EQ(ranks.getAllCanGetList(RANK_MAIN_STAGE), std::vector{real});
    EXPECT_TRUE(ranks.getAllCanGetList(RANK_ARCHER).empty());  // they are of another kind
}

}  // namespace
