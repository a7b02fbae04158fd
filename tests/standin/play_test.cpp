#include <gtest/gtest.h>

#include "content.h"
#include "protocol/battle.h"
#include "protocol/journey.h"
#include "protocol/mail.h"
#include "protocol/shop.h"
#include "protocol/task.h"
#include "standin/neighbours.h"
#include "standin/server.h"
#include "standin/teams.h"
#include "tables/load_steps.h"

namespace {

/// The desk's servers with the game's own content.
class Play : public testing::Test {
protected:
    Play() {
        use_game_content();
        load_all_tables();
    }

    template <Message Reply, Message Request>
    Reply ask(const Request& request) {
        Reply reply;
        bool answered = false;
        for (const Packet& packet : servers.answer({.id = Request::kId, .body = encode(request)})) {
            if (packet.id == Reply::kId) answered = decode(packet.body, reply);
        }
        EXPECT_TRUE(answered) << Reply::kName;
        return reply;
    }

    StandIn servers;
    Account& account = servers.account;
};

}  // namespace

TEST_F(Play, ThingsAreSoldOnceForWhatTheyCost) {
    const auto shop = ask<JexMsgShopGet>(JexMsgShopSend{});
    ASSERT_GT(shop.mGoodsList.size(), 1u);
    const QvShopGoods& goods = shop.mGoodsList[1];
    const JexMsgShopBuy buy{.mGoodsId = goods.goodsId};
    account.items[goods.itemCost] = goods.itemPrice - 1;
    EXPECT_NE(ask<JexMsgShopBuyOK>(buy).mRet, 0);
    account.items[goods.itemCost] = goods.itemPrice;
    EXPECT_EQ(ask<JexMsgShopBuyOK>(buy).mRet, 0);
    EXPECT_EQ(account.items[goods.itemCost], 0);
    EXPECT_EQ(account.items[goods.itemId], goods.itemNum);
    EXPECT_NE(ask<JexMsgShopBuyOK>(buy).mRet, 0);
    EXPECT_EQ(ask<JexMsgShopGet>(JexMsgShopSend{}).mGoodsList[1].itemState, 1);
}

TEST_F(Play, CampaignGoesOnFromItsStage) {
    const auto start = [&](int32_t stage) {
        return ask<BatMsgSCStart>(
            BatMsgCSStart{.mSvrBat = eBATTLE_COPY_MAIN, .mIdOfSys = 30200, .mStarArg = QvBatMainStartMsgArg{stage}});
    };
    EXPECT_EQ(start(account.main_stage).mCode, BATTLE_RET_SYSDATA);
    const BatMsgSCStart battle = start(account.main_stage + 1);
    EXPECT_EQ(battle.mCode, BATTLE_RET_SUCCESS);
    EXPECT_EQ(battle.mIdOfSys, 30200);
    BatMsgCSOver over{.mBatUID = battle.mBatUID, .mSvrBat = eBATTLE_COPY_MAIN, .mIdOfSys = 30200};
    const int32_t before = account.main_stage;
    ask<BatMsgSCOver>(over);
    EXPECT_EQ(account.main_stage, before);
    over.mVictory = BATTLE_RESULT_WIN;
    ask<BatMsgSCOver>(over);
    EXPECT_EQ(account.main_stage, before + 1);
}

TEST_F(Play, TheAccountWinsTheFirstStagesAndItsNextOne) {
    give_everything(account);
    const std::optional<BattleTeam> team = team_of(account, BAT_KND_MAIN, 0);
    ASSERT_TRUE(team);
    for (const int32_t stage : {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, account.main_stage + 1})
        EXPECT_TRUE(play_stage(stage, *team, 1).won()) << stage;
}

TEST_F(Play, AWinBeyondTheTeamCountsButIsDoubted) {
    give_everything(account);
    for (const int32_t passed : {95, 400}) {
        const LogCapture log;
        account.main_stage = passed;
        ask<BatMsgSCOver>(BatMsgCSOver{.mSvrBat = eBATTLE_COPY_MAIN, .mVictory = BATTLE_RESULT_WIN});
        EXPECT_EQ(account.main_stage, passed + 1);
        EXPECT_EQ(log.has("unlikely win"), passed == 400);
    }
}

TEST_F(Play, QuickChallengesAreFoughtOut) {
    give_everything(account);
    const auto challenge = [&](int64_t whom) { return ask<ArenSCJump>(ArenCSJump{.mDstUid = whom}); };
    EXPECT_EQ(challenge(kFirstNeighbour).mResult, 1);  // there is no formation for it yet
    account.formations.push_back(account.formations.front());
    account.formations.back().mKindID = BAT_KND_PvP1;
    EXPECT_EQ(challenge(42).mResult, 1);
    const ArenSCJump strongest = challenge(kFirstNeighbour);
    EXPECT_EQ(strongest.mResult, 0);
    EXPECT_EQ(strongest.mWinRlt, 0);
    EXPECT_EQ(challenge(kFirstNeighbour + kNeighbours - 1).mWinRlt, 1);
}

TEST_F(Play, RewardsLeadOn) {
    const auto chapter = ask<AdvnMsgSCGet>(AdvnMsgCSGet{});
    EXPECT_EQ(chapter.mChapter, 1);
    ASSERT_FALSE(chapter.mTasks.empty());
    for (const TaskProgress& task : chapter.mTasks) ask<AdvnMsgSCRef>(AdvnMsgCSPick{.mTaskId = task.mID});
    EXPECT_EQ(ask<AdvnMsgSCRef>(AdvnMsgCSPick{GUIDETASK_RWD_CHAPTER, 1, 0}).mChapter, 2);

    const auto tasks = ask<JexMsgMainTaskDataMsgAck>(JexMsgMainTaskDataMsg{});
    ASSERT_FALSE(tasks.mMainTaskList.empty());
    const int32_t first = tasks.mMainTaskList[0].mId;
    const auto next = ask<JexMsgTaskDataMsgAck>(JexMsgTaskRewardGetMsg{TASK_MAIN_TYPE, {first}});
    EXPECT_EQ(next.mTaskList.at(0).mId, first + 1);

    EXPECT_FALSE(ask<JexMsgMailListResult>(JexMsgMailListSend{}).mSystemMails.empty());
    EXPECT_FALSE(ask<JexMsgMailGetResult>(JexMsgMailGetSend{}).mSucList.empty());
    EXPECT_TRUE(ask<JexMsgMailGetResult>(JexMsgMailGetSend{}).mSucList.empty());
}
