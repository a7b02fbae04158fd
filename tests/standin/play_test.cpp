#include <gtest/gtest.h>

#include "content.h"
#include "net/heartbeat.h"
#include "protocol/battle.h"
#include "protocol/idle_reward.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "protocol/shop.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/neighbours.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/teams.h"
#include "tables/item_kinds.h"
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

    BatMsgSCStart start_stage(int32_t stage) {
        return ask<BatMsgSCStart>(BatMsgCSStart{
            .mTeamID = 0, .mSvrBat = eBATTLE_COPY_MAIN, .mIdOfSys = 30200, .mStarArg = QvBatMainStartMsgArg{stage}});
    }
    BattleCode report(int64_t battle, BattleOutcome outcome) {
        const BatMsgCSOver over{
            .mBatUID = battle, .mSvrBat = eBATTLE_COPY_MAIN, .mIdOfSys = 30200, .mVictory = outcome};
        return ask<BatMsgSCOver>(over).mCode;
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

TEST_F(Play, CampaignGoesOnFromItsStageAndTakesOneReportForEachBattle) {
    const int32_t before = account.main_stage;
    EXPECT_EQ(start_stage(before).mCode, BATTLE_RET_SYSDATA);
    EXPECT_EQ(report(start_stage(before + 1).mBatUID, BATTLE_RESULT_LOSE), BATTLE_RET_SUCCESS);
    EXPECT_EQ(account.main_stage, before);

    const int64_t abandoned = start_stage(before + 1).mBatUID, battle = start_stage(before + 1).mBatUID;
    EXPECT_EQ(report(battle, BATTLE_RESULT_WIN), BATTLE_RET_SUCCESS);
    for (const int64_t number : {battle, abandoned, battle + 1})
        EXPECT_EQ(report(number, BATTLE_RESULT_WIN), BATTLE_RET_NOBATTLE);
    EXPECT_EQ(account.main_stage, before + 1);
}

TEST_F(Play, APriceIsTakenWholeOrNotAtAll) {
    const std::map<int32_t, int64_t> purse = {{ITM_MY_GOLD, 10}, {ITM_MY_GEMS, 5}};
    account.items = purse;
    EXPECT_EQ(take_price(servers, {{ITM_MY_GOLD, 1}, {ITM_MY_GEMS, 6}}), TOO_FEW_GEMS);
    EXPECT_EQ(take_price(servers, {{ITM_MY_GOLD, 6}, {ITM_MY_GOLD, 6}}), TOO_LITTLE_GOLD);
    EXPECT_EQ(take_price(servers, {{102001, 1}}), TOO_FEW_ITEMS);
    EXPECT_EQ(take_price(servers, {{ITM_MY_GOLD, -1}}), REFUSED);
    EXPECT_EQ(account.items, purse);

    int64_t gems_spent = 0;
    on_deed(servers, [&](const Done& done) {
        if (done.deed == Deed::ItemSpent && done.what == ITM_MY_GEMS) gems_spent += done.times;
    });
    EXPECT_EQ(take_price(servers, {{ITM_MY_GOLD, 10}, {ITM_MY_GEMS, 2}}), GRANTED);
    EXPECT_EQ(count_held(account, ITM_MY_GOLD), 0);
    EXPECT_EQ(gems_spent, 2);
}

TEST_F(Play, EveryMorningThatPassesIsCalledOnceAtItsOwnTime) {
    std::vector<int64_t> mornings;
    std::vector<int32_t> week_begins;
    on_new_day(servers, [&] { mornings.push_back(seconds_of_day(now_seconds())); });
    on_new_week(servers, [&] { week_begins.push_back(get_week_day(now_seconds())); });
    pass_time(servers, daily_reset_in() - 1);
    EXPECT_TRUE(mornings.empty());
    pass_time(servers, 1);
    EXPECT_EQ(mornings.size(), 1u);
    pass_days(servers, 6);
    EXPECT_EQ(mornings, std::vector<int64_t>(7, 4 * 3'600));
    EXPECT_EQ(week_begins, std::vector{1});
    EXPECT_EQ(ask<JxMsgHeartSC>(JxMsgHeartCS{}).mServerTime, now_seconds());
}

TEST_F(Play, WhoEmptiesTheIdleChestOftenGetsNoLess) {
    ask<GJMsgSCPick>(GJMsgCSPick{});
    const int64_t before = account.items[ITM_MY_STAR];
    for (int claim = 0; claim < 6; ++claim) {
        pass_time(servers, 600);
        EXPECT_EQ(ask<GJMsgSCPick>(GJMsgCSPick{}).mCode, 0);
    }
    EXPECT_GE(account.items[ITM_MY_STAR], before + 4);
}

TEST_F(Play, TheNewcomerGetsHisShareOnceAndNothingOfTheVeteran) {
    int32_t shares = 0;
    servers.for_veteran([&] { shares += 100; });
    servers.for_newcomer([&] { ++shares; });
    account.make_newcomer();
    for (int i = 0; i < 2; ++i) EXPECT_EQ(ask<JxMsgLgnBlockSC>(JxMsgLgnBlockCS{}).mNickName, "");
    EXPECT_EQ(shares, 1);
    const std::optional<BattleTeam> team = team_of(account, BAT_KND_MAIN, 0);
    ASSERT_TRUE(team);
    EXPECT_EQ(team->heroes.size(), 2u);  // he stands alone, in the second place
    EXPECT_TRUE(play_stage(1, *team, 1).won());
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
        report(start_stage(passed + 1).mBatUID, BATTLE_RESULT_WIN);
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

TEST_F(Play, WhatAMailBringsIsGivenOnce) {
    servers.open_account();
    EXPECT_FALSE(ask<JexMsgMailListResult>(JexMsgMailListSend{}).mSystemMails.empty());
    EXPECT_FALSE(ask<JexMsgMailGetResult>(JexMsgMailGetSend{}).mSucList.empty());
    EXPECT_TRUE(ask<JexMsgMailGetResult>(JexMsgMailGetSend{}).mSucList.empty());
}
