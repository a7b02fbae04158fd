#include "activity/festival.h"
#include "activity/star_plan.h"
#include "player/little_game.h"

TEST_F(LittleGame, FestivalAnswersOfferByOffer) {
    hear_festival_messages(world);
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
    festival().gm_shop.mActSt = OfferState::Over;
    card.mDay = 3;  // which no list has named
    card.mType = WEEK_CARD_OWNER;
    card.mState = WEEK_CARD_TAKEN;
    receive(card);
    EXPECT_EQ(festival().card.mItms[3].mState1, WEEK_CARD_OVER);
    EXPECT_EQ(festival().card.mItms[3].mState2, WEEK_CARD_TAKEN);
}

TEST_F(LittleGame, StarPlanKeepsItsMissions) {
    hear_star_plan_messages(world);
    receive(SCPCAllSQ{0, 60, {{1, 5, REWARD_READY}}, 0});
    EXPECT_EQ(star_plan().ends_at, 0);
    receive(SCPCAllSQ{0, 60, {{2, 0, REWARD_NOT_YET}}, 1});
    EXPECT_GT(star_plan().ends_at, 0);
    receive(SCPlanCaiPz{0, 1, 1, {1}});
    EXPECT_EQ(star_plan().missions[1].mState, REWARD_TAKEN);
    receive(SCPlanCaiSQ{0, 1, 1, {{3, 4, REWARD_READY}}});
    EXPECT_EQ(star_plan().missions.size(), 3u);
}
