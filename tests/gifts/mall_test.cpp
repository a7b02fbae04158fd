#include "gifts/mall/mall.h"

#include "common/hub/red_dot.h"
#include "gifts/pass_card.h"
#include "protocol/mall.h"
#include "protocol/pass_card.h"
#include "purchase/buy_tips.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/gifts/ids.h"
#include "tables/item_kinds.h"
#include "tests/paying_test.h"

namespace {

class MallTest : public PayingTest {
public:
    void open_mall(MallTab tab, int32_t page = 1) {
        enter();
        settle();
        createMallUI(tab, page);
        pass(1);
    }
    static void buy_by(std::string_view button) {
        tap(button);
        EXPECT_NE(text("Button_sure").find("代金券"), std::string::npos) << "a yes says what it pays";
        tap("Button_sure");
        settle();
    }
};

}  // namespace

TEST_F(MallTest, PacksAreHadToTheirLimitAndAgainTomorrow) {
    open_mall(Sub_View_LB);
    tap("ListView_1/#0/Button_buy");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView_1/#0/Image_buy"), "已领取");
    buy_by("ListView_1/#1/Button_buy");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView_1/#1/Image_buy"), "售罄");
    pay_for(servers, {110002});  // all of the page
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView_1/#3/Label_num"), "限购2次");
    tap("ListView_1/#3/Button_buy");
    for (int times = 2; times > 0; --times) {  // elsewhere, while he is asked
        EXPECT_EQ(text("content/Label_num"), "可购买" + std::to_string(times) + "次");
        pay_for(servers, {110002});
        pass(1), close_rewards();
    }
    tap("Button_sure");
    EXPECT_EQ(toast(), "售罄");
    go_back();

    pass_days(servers);
    pass(1.5);
    EXPECT_TRUE(find("ListView_1/#0/Button_buy"));
    EXPECT_EQ(text("ListView_1/#3/Label_num"), "限购3次");

    tap("ListView_btn/@钻石礼包");
    buy_by("diamonds/#4");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(find("diamonds/#4/Image_flag"));
    EXPECT_EQ(text("Image_zs/Label_lv"), "7");
}

TEST_F(MallTest, ACardGivesItsBoxEveryDayUntilItEnds) {
    open_mall(Sub_View_YK);
    tap("card_bg2/Image_57");
    EXPECT_EQ(toast(), "激活月卡可每日领取奖励");
    buy_by("card_bg2/Button_buy");
    EXPECT_TRUE(close_rewards());
    for (int day = 0; day < 2; ++day) {
        const int64_t gems = owned(ITM_MY_GEMS);
        tap("card_bg2/Image_57");
        EXPECT_TRUE(close_rewards());
        tap("card_bg2/Image_57");
        EXPECT_EQ(toast(), "今日已领取");
        EXPECT_EQ(owned(ITM_MY_GEMS), gems + 300);
        pass_days(servers);
        pass(0.5);
    }
    servers.on([](const JexMsgMonthCardDataMsg&) {});
    pass_days(servers, 30);
    pass(1.5);
    EXPECT_EQ(text("card_bg2/card_time"), "未激活");
    EXPECT_TRUE(find("card_bg2/Button_buy"));
}

TEST_F(MallTest, ACardThatHasEndedCallsNobody) {
    int32_t left = 60;
    servers.on([&](const JexMsgMonthCardDataMsg&) {
        return JexMsgMonthCardDataMsgAck{0, {{.mType = MONTH_CARD_PLAIN, .mTime = left}}};
    });
    enter();
    EXPECT_TRUE(getRedDotState(RID_FULI_601003));
    left = 0;
    pass(60 + 120);
    EXPECT_FALSE(getRedDotState(RID_FULI_601003));
}

TEST_F(MallTest, TheFirstPrivilegeLastsThreeDaysMore) {
    open_mall(Sub_View_YK, 2);
    EXPECT_TRUE(find("Image_tips"));
    buy_by("Button_buy1");
    pass(1);
    EXPECT_EQ(text("running"), "32天23时59分后失效");
    EXPECT_FALSE(find("Image_tips") || find("Button_buy1"));
}

TEST_F(MallTest, ThePassIsClaimedUnlockedAndRaised) {
    open_mall(Sub_View_YK);
    tap("Image_txz");
    pass(1);
    tap("ListView_1/#2/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView_1/#2/Button_get"), "继续领取");
    tap("ListView_1/#6/Button_get");
    EXPECT_EQ(asked<JexMsgPassCardGetRewMsg>(), 1) << "level 7 isn't reached";

    tap("ListView_1/#2/Button_get");
    buy_by("Button_buy");
    EXPECT_FALSE(find("ListView_2"));
    tap("ListView_1/#2/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView_1/#2/Button_get"), "已领取");

    const int64_t gems = owned(ITM_MY_GEMS);
    tap("Button_js");
    tap("Slider_1");
    tap("Button_rem");
    EXPECT_EQ(text("Label_text"), "购买6级至14级");
    tap("Button_sure");
    confirm();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(getPassCardData()->mActLevel, 14);
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 8 * 150 + 60) << "and the new level's reward";

    tap("Button_js"), tap("Button_sure");
    pass_days(servers, 3);
    pass(1.5);
    EXPECT_FALSE(find("Button_sure")) << "the next season's levels have other rewards";
    EXPECT_EQ(box(), "");
    EXPECT_EQ(text("Image_title/Label_lv"), "2");
    EXPECT_EQ(text("Button_js"), "解锁高级通行证");
    tap("Button_js"), tap("Button_buy");
    EXPECT_TRUE(find("Button_sure"));
    pay_for(servers, {400002});
    pass(1.5);
    EXPECT_FALSE(find("Button_sure")) << "he has it already";
    EXPECT_TRUE(dimmed("Button_js")) << "levels are sold in the last week only";
}

TEST_F(MallTest, NoLevelIsBoughtBeyondTheLast) {
    enter();
    onBuyPassCardLv(1, 25, [](int32_t) { ADD_FAILURE(); });
    pass(0.5);
    tap("Button_sure");
    EXPECT_FALSE(find("Button_sure"));
    EXPECT_EQ(box(), "");

    const PassRows rows(get_passCard_data(1).begin(), get_passCard_data(1).begin() + 5);
    for (const auto& [points, percent] : {std::pair{0, 0.f}, {150, 37.5f}, {200, 50.f}, {400, 100.f}, {450, 100.f}})
        EXPECT_EQ(getBarPercent(rows, points), percent);
}
