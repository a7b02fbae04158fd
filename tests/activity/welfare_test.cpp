#include "protocol/welfare.h"
#include "common/hub/red_dot.h"
#include "protocol/player_info.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"
#include "tests/paying_test.h"

using WelfareTest = PayingTest;

TEST_F(WelfareTest, APaymentAllowsASecondSignInAndTheNextDayAThird) {
    enter();
    open(F_FULI_ID);
    tap("Button_sign");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(getRedDotState(RID_FULI_601001));
    tap("Button_sign");
    EXPECT_EQ(box(), "当天充值任意金额可额外获得一次签到奖励，是否前往充值");
    cancel();
    EXPECT_EQ(asked<JexMsgActSignInGetMsg>(), 1);

    pay_for(servers, {.product = 502001});
    pass(0.5);
    EXPECT_TRUE(getRedDotState(RID_FULI_601001));
    tap("Button_sign");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("Button_sign"), "已领取");
    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return text("Button_sign") == "签到"; }));
}

TEST_F(WelfareTest, LevelGiftsAndCardsAreClaimedOnTheirPages) {
    enter();
    pass(1);
    open(F_DJLB_ID);
    pass(0.5);
    tap("ListView/#0/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView/#0/Button_get"), "已领取");

    tap("tab_3");
    tap("card2/GetBTN");
    EXPECT_EQ(toast(), "累充达到后将自动激活");
    pay_for(servers, {.product = 502002});
    pass(0.5);
    tap("card2/GetBTN");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("card2/GetBTN"), "已领取");

    tap("tab_4");
    tap("Button_buy2");  // ninety days, which aren't for ever
    settle();
    EXPECT_TRUE(sees("后失效"));
}

TEST_F(WelfareTest, ANewLevelsGiftIsOfferedThoughTheLevelIsToldLast) {
    enter();
    open(F_DJLB_ID);
    pass(0.5);
    EXPECT_EQ(text("ListView/#3/Button_get"), "未达成");
    give(servers, {{ITM_MY_GEMS, 5}}, USERLEVELUPREWARD);
    servers.push(JexMsgLevelGiftNotifyMsgAck{70});
    pass(0.5);
    servers.push(JexMsgPlayerInfoOPACK{account.role_id, PLAYER_OP_TYPE_EX::USERLV, 70});
    EXPECT_TRUE(wait_until([] { return text("ListView/#3/Button_get") == "领取"; }));
}

TEST_F(WelfareTest, TheFirstRechargeIsBoughtOnceAndPaysDayByDay) {
    enter();
    open(SID_SCHD);
    pass(0.5);
    EXPECT_EQ(text("Button_get"), "6代金券激活");
    tap("Button_get");
    settle();
    EXPECT_EQ(text("Button_get"), "领取");
    const size_t heroes = account.heroes.size();
    tap("Button_get");
    EXPECT_TRUE(close_rewards()) << "the hero himself";
    EXPECT_EQ(account.heroes.size(), heroes + 1);
    EXPECT_FALSE(getRedDotState(RID_LEFT_601020));
    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return getRedDotState(RID_LEFT_601020); }));
}

TEST_F(WelfareTest, SevenDaysClaimTodayWhicheverDayIsShown) {
    enter();
    open(SID_ACT_7DAY);
    pass(0.5);
    for (int day = 0; day < 5; ++day) tap("Button_r");
    EXPECT_TRUE(sees("克莱尔"));
    const int64_t fragments = owned(310205);
    tap("Button_85");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(310205), fragments + 30);
    EXPECT_EQ(text("Button_85"), "已签到");
}
