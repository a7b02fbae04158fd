#include "player/offers.h"
#include "player/festival.h"
#include "player/little_game.h"
#include "player/star_plan.h"
#include "player/territory_tax.h"
#include "player/tower_progress.h"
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
