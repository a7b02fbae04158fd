#include "player/offers.h"
#include "player/bounties.h"
#include "player/festival.h"
#include "player/guild_chests.h"
#include "player/handbook.h"
#include "player/little_game.h"
#include "player/star_plan.h"
#include "player/territory_tax.h"
#include "player/tower_progress.h"
#include "protocol/guild.h"
#include "protocol/player_info.h"
#include "protocol/territory_city.h"
#include "tables/constant.h"

TEST_F(LittleGame, PrivilegesThatWereBought) {
    EXPECT_TRUE(can_buy_tq_gift(5));
    close_tq_gift_buy(5);
    EXPECT_FALSE(can_buy_tq_gift(5));
    receive(SCYJiuCrd{0, {{6, 1}}});
    EXPECT_FALSE(can_buy_tq_gift(5));  // what isn't named stays
    receive(SCYJiuCrd{0, {{5, 0}}});
    EXPECT_TRUE(can_buy_tq_gift(5));
    receive(SCSuperTQ{0, OPT_ASK, 1, 3});
    receive(SCSuperTQ{9, OPT_ASK, 0, 0});
    EXPECT_EQ(get_super_boxs(), 3);
}

TEST_F(LittleGame, TaxesGatherUntilTheyAreCollected) {
    table_of<ConstCsv>().load_text("ConstID,cstValue,cstValue2\n5122,60,1\n5124,600,3\n");
    QvLordTax& tax = get_lord_tax();
    EXPECT_EQ(tax.mTaxStateTime.size(), 2u);  // a threshold that is missing isn't asked
    receive(JxGetTaxTimeMsgAck{7, 100, 200});
    receive(JxGetTaxOneKeyMsgAck{7, TAX_MINE_CHECK, 0, 0, JxStructMineTax{{{GOLD, 1}}, {}}});
    EXPECT_EQ(tax.mMineTaxTime, 200);
    receive(JxGetTaxOneKeyMsgAck{7, TAX_MINE_CHECK, 0, 0, JxStructMineTax{}});
    EXPECT_EQ(tax.mMineTaxTime, 0);
    receive(JxGetTaxOneKeyMsgAck{7, TAX_CITY, 0, 1});
    EXPECT_EQ(tax.mCityTaxTime, 100);  // refused
    receive(JxGetTaxOneKeyMsgAck{7, TAX_CITY});
    EXPECT_EQ(tax.mCityTaxTime, 0);
    EXPECT_EQ(tax.mObjMsg->mTaxType, TAX_CITY);
}

TEST_F(LittleGame, DailyBoxOfTowerDefence) {
    note_red_dots();
    receive(JexMsgTowerDefDataMsgAck{0, {{1, 2}}, {}, 0});
    EXPECT_EQ(heard, "");
    receive(JexMsgTowerDefDataMsgAck{0, {{2, 3}}, {8}, 1});
    EXPECT_EQ(heard, "403001 400000 ");
    EXPECT_TRUE(get_tower_data_mgr().has_full_star_level());
    EXPECT_EQ(get_tower_data_mgr().get_prize_sta(8), 1);
    receive(TdMsgSCFullStar{0, TD_OPT_SELECT, REWARD_TAKEN, 60});
    EXPECT_FALSE(td_red_can_join());
    receive(TdMsgSCFullStar{0, TD_OPT_SELECT, REWARD_READY, 60});
    EXPECT_TRUE(td_red_can_join());
}

/// New levels deserve a red dot for whoever has never played one.
TEST_F(LittleGame, TowerDefenceCallsThoseWhoAreNewToIt) {
    session().get<TowerChapters>().open_with_new_levels = [] { return true; };
    EXPECT_FALSE(td_red_can_join());  // nobody knows yet
    receive(JexMsgTowerDefDataMsgAck{.mIsEnd = 1});
    EXPECT_TRUE(td_red_can_join());
}

TEST_F(LittleGame, BountiesWaitWhenAnyPageHasOne) {
    receive(JxGetTotalTaskMsgAck{.mTaskList = {{1, 1, 0, BOUNTY_DONE}}});
    EXPECT_FALSE(getCanVal());
    receive(JxGetTotalTaskMsgAck{.mTaskList = {{2, 1, 0, BOUNTY_RUNS}}, .mIsEnd = 1});
    EXPECT_TRUE(getCanVal());
    receive(JxGetTotalTaskMsgAck{.mIsEnd = 1});
    EXPECT_FALSE(getCanVal());
}

TEST_F(LittleGame, GuildSharesItsChests) {
    const auto chest = [](int64_t id) {
        return KaoBxInf{.mLogicId = id, .mExpired = 2'000'000'000, .mBxState = CHEST_READY};
    };
    receive(JexMsgUnionUpdate{7, 5});
    receive(MsgSCKaoSHInit{.mClubID = 5, .mDatas = {chest(1)}, .mEnd = 0});
    receive(MsgSCKaoSHInit{.mClubID = 5, .mDatas = {chest(2)}});
    receive(MsgSCKaoSHRef{.mClubID = 5, .mDatas = {chest(3)}});
    EXPECT_EQ(guild_chests().chests.size(), 3u);
    receive(MsgSCKaoSHInit{.mClubID = 5, .mDatas = {chest(3)}});
    EXPECT_TRUE(has_kaosh_red_dot());
    receive(MsgSCKaoSHGet{0, 5, 3});
    EXPECT_FALSE(has_kaosh_red_dot());
    receive(JexMsgUnionUpdate{7, 0});
    EXPECT_TRUE(guild_chests().chests.empty());
}

TEST_F(LittleGame, HeroesAreNewOnlyOnce) {
    bool new_head = false;
    const auto listener = events().on(HEAD_REF_RED, [&](const bool& waits) { new_head = waits; });
    receive(JexMsgHeroDrawingsInit{.mHUnLockData = {{ELF, 0, 0}}});
    EXPECT_TRUE(new_head);
    EXPECT_FALSE(getNeedShowDetailSt({.mCfgID = ELF, .mColor = 3}));
    EXPECT_TRUE(getNeedShowDetailSt({.mCfgID = ELF, .mColor = 4}));
    EXPECT_FALSE(getNeedShowDetailSt({.mCfgID = ORC, .mColor = 2}));  // too common, but met
    EXPECT_FALSE(getNeedShowDetailSt({.mCfgID = ORC, .mColor = 3}));
    EXPECT_TRUE(getNeedShowDetailSt({.mCfgID = TWIN, .mColor = 3}));
    receive(JexMsgGotReward{HEAD_CLIKED, ELF, 0});
    receive(JexMsgGotReward{HEAD_CLIKED, ORC, 0});
    EXPECT_FALSE(new_head);
}

TEST_F(LittleGame, FestivalAnswersOfferByOffer) {
    note(LUM_GIVE_GIFT_REF);
    SCLumOneYREQ shop;
    shop.mCode = FESTIVAL_OVER;
    receive(shop);
    EXPECT_FALSE(is_lum51_end());
    SCLumGiveGiftGet taken;
    taken.mRet = FESTIVAL_NOT_YET;
    receive(taken);
    EXPECT_EQ(heard, "");
    taken.mRet = 0;
    taken.mDay = 2;
    receive(taken);
    EXPECT_EQ(festival().gifts.mDaySta[2], REWARD_TAKEN);
    SCLumZKGet card;
    card.mDay = 1'000'000;  // no such day
    receive(card);
    EXPECT_TRUE(festival().card.mItms.empty());
}

TEST_F(LittleGame, StarPlanKeepsItsMissions) {
    receive(SCPCAllSQ{0, 60, {{1, 5, REWARD_READY}}, 0});
    EXPECT_EQ(star_plan().ends_at, 0);
    receive(SCPCAllSQ{0, 60, {{2, 0, REWARD_NOT_YET}}, 1});
    EXPECT_GT(star_plan().ends_at, 0);
    receive(SCPlanCaiPz{0, 1, 1, {1}});
    EXPECT_EQ(star_plan().missions[1].mState, REWARD_TAKEN);
    EXPECT_EQ(star_plan().missions.size(), 2u);
}
