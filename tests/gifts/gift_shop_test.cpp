#include <algorithm>
#include <set>

#include "app/view.h"
#include "base/clock.h"
#include "common/hub/red_dot.h"
#include "common/popups/multiple_gift.h"
#include "device/settings.h"
#include "gifts/gift_rules.h"
#include "gifts/gift_wheel.h"
#include "gifts/records/choices.h"
#include "gifts/records/offers.h"
#include "gifts/records/top_ups.h"
#include "gifts/windows.h"
#include "net/packet_mgr.h"
#include "player/change_bag.h"
#include "player/events.h"
#include "player/handbook.h"
#include "protocol/gift.h"
#include "protocol/red_dot.h"
#include "protocol/small_activities.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/gifts/daily_gift.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/offers.h"
#include "tables/gifts/plans.h"
#include "tables/gifts/top_up.h"
#include "tables/item_kinds.h"
#include "tables/system.h"
#include "tests/paying_test.h"

namespace {

class GiftShopTest : public PayingTest {
public:
    /// In the shop's tab, which has asked for its offers.
    void enter_shop(const std::function<void()>& prepare = {}) {
        enter(prepare);
        settle();
        tap("btmBTN/guildBTN");
        pass(0.5);
    }
    void show(int32_t system) {
        ASSERT_TRUE(open(system));
        pass(0.6);
    }
    static void show(void (*create)()) {
        create();
        pass(0.6);
    }
    static void buy(std::string_view button) {
        tap(button);
        settle();
        EXPECT_TRUE(close_rewards()) << button;
    }
    static void claim(std::string_view button) {
        tap(button);
        EXPECT_TRUE(close_rewards()) << button;
    }
    /// The card of the chosen thing opens by itself, and goes with the next touch.
    static void choose(std::string_view slot, std::string_view entry) {
        if (!slot.empty()) tap(slot);
        tap(entry);
    }
    void next_day() {
        pass_days(servers);
        pass(2);
    }
};

}  // namespace

TEST(PackChoices, GoWithTheOrder) {
    const ChoicePack two{11, {{{501, 1}}, {{502, 1}, {503, 1}}}}, one{12, {{{601, 1}}}};
    PackChoices choices;
    EXPECT_EQ(choices.first_open_group(two), 1u);
    EXPECT_EQ(choices.items(two), (std::vector{501, 0}));
    EXPECT_EQ(choices.getZXItemStr(two), "501");
    choices.choose(11, 1, 0);
    EXPECT_EQ(choices.getOneZXItemStr({two, one}), "11|501|502|0|0|12|601|0|0|0|");
    choices.choose(11, 1, 2);
    EXPECT_EQ(choices.first_open_group(two), 1u) << "an entry that the table has lost";
}

TEST_F(GiftShopTest, LimitedPacksAreChosenBoughtAndBackTomorrow) {
    enter_shop();
    EXPECT_TRUE(getRedDotState(RID_GIFT_604501));
    show(G_XLLB_SYS_ID);
    claim("ListView_1/#0/Button_get");
    EXPECT_EQ(text("ListView_1/#0/Button_get"), "已领取");
    EXPECT_FALSE(getRedDotState(RID_GIFT_604501));

    tap("ListView_1/#2/Button_get");
    EXPECT_EQ(toast(), "请先确定自选道具");
    const int64_t scrolls = owned(103002), relics = owned(106001);
    choose("", "selIcon2");
    buy("ListView_1/#2/Button_get");
    EXPECT_EQ(owned(103002), scrolls + 1);
    EXPECT_EQ(text("ListView_1/#2/Label_buy"), "限购1次");

    tap("Button_buy");
    EXPECT_EQ(toast(), "一键购买失败，请先确定自选道具");
    choose("", "ListView_1/#3/selIcon3");
    buy("Button_buy");
    EXPECT_EQ(owned(103002), scrolls + 2);
    EXPECT_EQ(owned(106001), relics + 30);
    EXPECT_FALSE(find("Image_buy")) << "one of its packs is sold out";

    EXPECT_TRUE(getRedDotState(RID_GIFT_604506));
    tap("ListView_btn/@材料");
    EXPECT_FALSE(getRedDotState(RID_GIFT_604506));
    tap("ListView_btn/@每日");
    next_day();
    EXPECT_EQ(text("ListView_1/#0/Button_get"), "免费");
    EXPECT_TRUE(find("Image_buy"));
}

TEST_F(GiftShopTest, TheBundleHoldsOnlyWhatIsKnownAndShown) {
    enter([&] { account.main_stage = 19; });
    servers.trouble.late = 2;
    show(G_XLLB_SYS_ID);
    EXPECT_FALSE(find("Image_buy"));
    pass(2);
    const auto is_shown = [](const GiftCsvDailyRed* pack) { return pack->mShowParam <= 19; };
    EXPECT_EQ(rows("ListView_1"), std::ranges::count_if(get_gift_daily_reward(1), is_shown));
    EXPECT_EQ(text("Label_price1"), "原价: 18代金券");
    EXPECT_EQ(text("Label_price2"), "现价: 15代金券");

    servers.trouble.late = 0;
    change_battle_bag().mStageMain = 99;  // won behind the window: now there is a larger bundle, for 40
    std::vector<int32_t> cents;
    on_payment(servers, [&](const Payment& paid) { cents.push_back(paid.cents); });
    tap("Button_buy");
    choose("", "selIcon2");
    buy("Button_buy");
    EXPECT_EQ(cents, std::vector{1500});
}

TEST_F(GiftShopTest, TheDailySelectionBringsThePickedHero) {
    enter_shop();
    tap("Image_box");
    pass(0.6);
    claim("ListView_1/#0/Button_buy");
    EXPECT_EQ(text("ListView_1/#3/Image_buy"), "已领取");
    EXPECT_FALSE(getRedDotState(RID_GIFT_604100));
    tap("Button_sel");
    tap("ListView_31/#2");
    const int64_t fragments = owned(310205);
    buy("Button_all");
    EXPECT_EQ(owned(310205), fragments + 7);
    EXPECT_FALSE(find("Button_all"));
}

TEST_F(GiftShopTest, OnePaymentCountsInEveryTopUp) {
    enter_shop([&] { account.items[100030] = 1000; });
    servers.trouble.late = 2;
    show(SID_MAll_ZS);
    EXPECT_FALSE(find("ListView/#3/Image_log")) << "nobody has said yet that he never had it";
    servers.trouble.late = 0;
    pass(2);
    EXPECT_TRUE(find("ListView/#3/Image_log"));
    const std::string points = text("Label_exp");
    buy("ListView/#3");  // 68 yuan
    EXPECT_LT(owned(100030), 1000);
    EXPECT_FALSE(find("ListView/#3/Image_log"));
    EXPECT_NE(text("Label_exp"), points);
    go_back();

    show(G_LCHL_SYS_ID);
    claim("ListView_1/?累计充值3天/Button_get");
    EXPECT_EQ(text("ListView_1/?累计充值4天/Button_get"), "未开启");
    claim("ListView_1/?累计充值2天/Button_get");
    claim("Image_68/box");
    tap("Image_68/box");
    EXPECT_EQ(toast(), "今日已领取");
    EXPECT_FALSE(getRedDotState(RID_GIFT_604200));
    go_back();

    show(G_KFKH_SYS_ID);
    claim("ListView_1/?累计充值98元/Button_get");
    EXPECT_EQ(text("ListView_1/#7/txt_title"), "累计充值98元可获得");
    go_back();

    show(create_view_daily_pay);
    claim("ListView_1/#0/Button_get");
    claim("ListView_1/#0/Button_get");
    EXPECT_FALSE(getRedDotState(RID_GIFT_700004));
    go_back();

    show(create_pay_fan_view);
    EXPECT_EQ(text("Label_sum"), "已累计返利72钻");
    go_back();

    show(G_MRCZ_SYS_ID);
    claim("Button_get");
    claim("Button_get");
    EXPECT_EQ(text("Button_get"), "前往充值");
    claim("Image_reward/box");
    EXPECT_FALSE(getRedDotState(RID_LEFT_601070));
    next_day();
    EXPECT_TRUE(getRedDotState(RID_LEFT_601070));
    EXPECT_TRUE(getLCHLGiftData()->counts_next(4));
}

TEST_F(GiftShopTest, PlansPaidBehindClosedWindowsAreNotOfferedAgain) {
    enter_shop();
    show(G_JJLB_SYS_ID);
    tap("ListView_1/#0/Button_get");
    EXPECT_EQ(toast(), "请先购买成长基金");
    EXPECT_EQ(asked<JexMsgFundGetMsg>(), 0);
    EXPECT_FALSE(getRedDotState(RID_GIFT_604800));
    go_back();
    for (const int32_t product : {120101, 120201, 400001}) pay_for(servers, {product});
    pass(1);
    EXPECT_TRUE(getRedDotState(RID_GIFT_604800));

    show(G_JJLB_SYS_ID);
    EXPECT_EQ(text("Button_32"), "已购买");
    EXPECT_EQ(text("ListView_1/#0/way"), "95/5");
    claim("ListView_1/#0/Button_get");
    go_back();

    show(G_MLLB_SYS_ID);
    EXPECT_FALSE(find("Button_buy"));
    go_back();

    show(G_TZLB_SYS_ID);
    claim("Button_get");
    EXPECT_TRUE(dimmed("Button_get"));
    next_day();
    claim("Button_get");
    EXPECT_TRUE(find("ListView_1/#1/taken"));
    EXPECT_FALSE(find("ListView_1/#2/taken"));
}

TEST_F(GiftShopTest, ARefusedPrivilegeSaysSo) {
    enter();
    servers.on([](const CSYJiuCrd&) { return SCYJiuCrd{9}; });
    show(create_yjcard_view);
    EXPECT_EQ(toast(), "特权数据获取失败");
    EXPECT_FALSE(find("ListView_2")) << "an empty frame";

    pay_for(servers, {260010});
    pass(1);
    close_rewards();
    show(create_supertq_view);
    servers.on([](const CSSuperTQ& ask) { return SCSuperTQ{9, ask.mCurOpt}; });
    tap("ListView_2/#0/Button_get");
    EXPECT_EQ(toast(), "领取失败");
    EXPECT_TRUE(find("ListView_2"));
}

TEST_F(GiftShopTest, ThePassIsClaimedUnlockedAndToppedUp) {
    enter_shop();
    show(G_MLLB_SYS_ID);
    claim("rows/#2/Button_198");
    EXPECT_EQ(text("rows/#2/Button_198"), "继续领取");
    tap("rows/#2/Button_198");
    tap("Button_buy");
    settle();
    EXPECT_FALSE(sees("解锁后立即可领"));
    claim("rows/#2/Button_198");

    const int64_t gems = owned(ITM_MY_GEMS);
    claim("rows/#6/Button_198_0");
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 150 + 60);
    EXPECT_EQ(text("Label_num"), "600");
    EXPECT_EQ(text("rows/#7/Button_198_0"), "150钻购买");
    scroll_to("rows/#24");
    EXPECT_EQ(text("Image_bot/Label_lv"), "25");
}

TEST_F(GiftShopTest, OnlineRewardsRipenInTheWindow) {
    enter();
    show(G_ZSJL_SYS_ID);
    tap("Button_get");
    EXPECT_EQ(asked<JexMsgOnlineGetMsg>(), 0);
    game_clock().step(62);
    pass(2);
    const int64_t gold = owned(ITM_MY_GOLD);
    claim("Button_get");
    EXPECT_EQ(owned(ITM_MY_GOLD), gold + 10'000);
    EXPECT_EQ(text("Label_time").substr(0, 5), "00:04");
}

TEST_F(GiftShopTest, ExpiredOnlineRewardsAreClaimedOnce) {
    servers.on([](const JexMsgOnlineDataMsg&) { return JexMsgOnlineDataMsgAck{.mOnlineTime = 99'999}; });
    enter();
    tap("btmBTN/cityBTN");
    pass(2);
    EXPECT_EQ(asked<JexMsgOnlineGetMsg>(), 1);
}

TEST_F(GiftShopTest, TheWheelShowsTheRightPacksAlsoWhenTheyComeWhileItTurns) {
    enter();
    std::map<const Widget*, int> shown;
    const auto make_card = [] {
        auto card = make_node<Widget>();
        card->set_size({600, 300});
        return card;
    };
    GiftWheel& wheel = show_view(Layer::Main, make_node<QVBaseUI>())
                           ->add(make_node<GiftWheel>(Size{600, 900}, make_card,
                                                      [&](Widget& card, int pack) { shown[&card] = pack; }));
    wheel.set_count(9);
    wheel.turn(-1);
    pass(0.2);
    wheel.set_count(9);
    const auto high = [](const auto& card) { return card.first->position().y; };
    EXPECT_EQ(std::ranges::max_element(shown, {}, high)->second, 8);
}

TEST_F(GiftShopTest, TheTenPullIsLookedAtClaimedAndBought) {
    enter_shop();
    const size_t heroes = account.heroes.size();
    const auto order = getCardTbl(2);
    LCSetUserCfgStr("SLZXGift3", "10101,3|x");
    show(G_SLZX_SYS_ID);
    EXPECT_EQ(text("Button_3/btn_name"), "免费十连") << "a damaged order counts as none";
    EXPECT_FALSE(find("Button_buy"));
    servers.push(JexMsgHeroDrawingsInit{});
    tap("Button_2/btn_name");
    for (int i = 0; i < 30 && !find("btn_get"); ++i) tap_outside(), pass(1.2);
    EXPECT_TRUE(getHerosRecord().empty()) << "who is only looked at has not been met";
    pass(1);
    tap("btn_get");
    pass(4.2);
    confirm();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(account.heroes.size(), heroes + 10);
    EXPECT_EQ(getCardTbl(2), order);
    tap("Button_close");
    buy("Button_buy");
    EXPECT_EQ(account.heroes.size(), heroes + 40);
    EXPECT_EQ(text("Button_1/btn_name"), "已购买");
    EXPECT_FALSE(find("Button_buy"));
}

TEST_F(GiftShopTest, ANewLimitedGiftOpensAndTheLastOneTakesTheWindowAlong) {
    enter();
    settle();
    did(servers, Deed::StageWon, 1, 100);
    ASSERT_TRUE(wait_for("Label_6"));
    pass(0.5);
    EXPECT_FALSE(find("Button_you")) << "the one that ends last";
    tap("Button_zuo");
    EXPECT_EQ(text("Image_btn"), "128代金券");
    tap("Image_btn");
    EXPECT_EQ(toast(), "请先确定自选道具");
    const int64_t boxes = owned(242001);
    choose("", "selIcon2");
    buy("Image_btn");
    EXPECT_EQ(owned(242001), boxes + 30);
    EXPECT_EQ(text("Image_btn"), "68代金券");

    servers.push(JexMsgLimitGiftDataMsgAck{.mItemList = {{130001, 2}, {999, 1}}});
    pass(0.5);
    EXPECT_EQ(text("Image_btn"), "30代金券") << "one without a row is skipped";
    pass(3);
    EXPECT_FALSE(checkLimitGiftViewIsOpen());
    EXPECT_FALSE(find("leftBTN/LimitBtn"));
}

TEST_F(GiftShopTest, GrowthGiftsWaitForTheirHero) {
    enter();
    settle();
    createDynamicGiftView(DYNAMIC_GIFT_HERO);  // before its gifts have come
    pass(1);
    EXPECT_EQ(rows("ListView_btn"), 2) << "the third hero he has never met";
    EXPECT_EQ(rows("ListView_1"), 5);
    EXPECT_TRUE(text("ListView_1/#0/Label_day").starts_with("获得蓝+1的")) << "as his card says it";
    EXPECT_TRUE(dimmed("ListView_1/#4/Button_get"));
    tap("ListView_1/#4/Button_get");
    EXPECT_EQ(toast(), text("ListView_1/#4/Label_day") + "后开启");
    EXPECT_EQ(text("ListView_1/#0/txt_unlock"), "6代金券解锁");
    EXPECT_TRUE(getRedDotState(RID_GIFT_604911, 2));
    claim("ListView_1/#0/Button_get");
    EXPECT_EQ(text("ListView_1/#0/Button_get"), "6代金券");
    buy("ListView_1/#0/Button_get");
    EXPECT_TRUE(dimmed("ListView_1/#0/Button_get"));

    createDynamicGiftView(DYNAMIC_GIFT_MATERIAL);
    pass(0.5);
    claim("ListView_2/#0/Button_get");
    EXPECT_EQ(text("ListView_2/#0/Button_get"), "已领取");
    for (int visit = 0; visit < 2; ++visit) servers.push(JexMsgDTGiftDataMsgAck{.mActID = 1, .mGiftList = {{1, "一"}}});
    pass(0.5);
    EXPECT_EQ(rows("ListView_2"), 1) << "a series of one part starts anew too";
}

TEST_F(GiftShopTest, WhoeverOffersTheMaterialsFitsIntoTheirBanner) {
    enter();
    settle();
    const auto now = static_cast<int32_t>(get_local_time());
    std::set<float> sizes;
    for (const int32_t look : {1, 2}) {
        servers.push(
            JexMsgDTGiftListMsgAck{.mActList = {{1, "存货", 1, DYNAMIC_GIFT_MATERIAL, look, now - 9, now + 99}}});
        pass(0.1);
        createDynamicGiftView(DYNAMIC_GIFT_MATERIAL);
        pass(0.5);
        ASSERT_TRUE(find("vNode"));
        sizes.insert(find("vNode")->scale().y);
    }
    EXPECT_EQ(sizes.size(), 1u) << "on every day";
}

TEST_F(GiftShopTest, DealsAndPrivilegesAreBoughtToTheirLimit) {
    enter_shop();
    show(SID_DAILY_BUY);
    tap("ListView_1/#2/Button_buy");
    EXPECT_EQ(toast(), "通关主线120关后可购买");
    buy("ListView_1/#1/Button_buy");
    EXPECT_EQ(text("ListView_1/#1/Image_buy"), "售罄");
    go_back();
    for (const auto create : {create_tqmonth_view, create_yjcard_view, create_supertq_view}) {
        show(create);
        buy("Button_buy");
        EXPECT_FALSE(find("ListView_1/Button_buy"));
    }
    claim("Button_get");
    EXPECT_EQ(text("Button_get"), "已领取");
    next_day();
    EXPECT_EQ(text("Button_get"), "领取");
}

TEST_F(GiftShopTest, APrivilegeIsOfferedOnlyOnceTheServerHasToldOfIt) {
    servers.on([](const CSYJiuCrd&) {});
    enter_shop();
    show(create_yjcard_view);
    JexSendMsgToS(CSSuperTQ{});
    pass(1);
    EXPECT_FALSE(find("Button_buy")) << "he may have it already";
    servers.push(SCYJiuCrd{});
    pass(1);
    EXPECT_TRUE(find("Button_buy"));
}

TEST_F(GiftShopTest, TheBlindBoxIsOpenedThenBought) {
    enter_shop();
    show(G_MHLB_SYS_ID);
    tap("Button_get");
    pass(1.2);
    EXPECT_TRUE(find("slot_5/itemIcon"));
    EXPECT_TRUE(checkIsSpecialItem(getBlindBoxGiftData()->itemList.front().mCfgID));
    buy("Button_get");
    EXPECT_TRUE(getBlindBoxGiftData()->bought);
    next_day();
    EXPECT_FALSE(find("slot_1/itemIcon"));
    EXPECT_TRUE(getRedDotState(RID_GIFT_604400));

    tap("Button_get"), pass(1.2);
    servers.on([](const JexMsgBlindBoxDataMsg&) {});
    next_day(), tap("Button_get");
    EXPECT_EQ(toast(), "礼包已更新，请重新查看") << "yesterday's things still lie there";
}

TEST_F(GiftShopTest, TheSelectionSellsToItsLimitAndUntilItsDay) {
    account.server_opened = static_cast<int32_t>(now_seconds()) - 6 * 86'400;
    enter_shop();
    EXPECT_EQ(getGiftCloseTime(G_XSJX_SYS_ID), get_next_update_time());
    EXPECT_EQ(get_carnival_end(), get_next_update_time());
    show(G_XSJX_SYS_ID);
    buy("ListView_1/#4/Image_price");
    EXPECT_EQ(text("ListView_1/#4/Label_yuan"), "已购买");
    next_day();
    tap("ListView_1/#0/Image_price");
    EXPECT_EQ(toast(), "活动已结束");
}

TEST_F(GiftShopTest, TheCarnivalIsTheWeeklyOneFromItsEighthDayOn) {
    account.server_opened = static_cast<int32_t>(now_seconds()) - 6 * 86'400;
    enter_shop();
    show(G_KFKH_SYS_ID);
    EXPECT_EQ(text("txt_title"), "开服狂欢");
    next_day();
    EXPECT_EQ(text("txt_title"), "每周狂欢");
}

TEST_F(GiftShopTest, AGiftInStepsCallsFromTheBag) {
    enter([&] { account.items[120004] = 1; });
    events().raise(MULITEM_UPDATE);
    pass(0.3);
    EXPECT_TRUE(MUL_ITEM_RED_STATE.ask(120004));
    JexSendMsgToS(JexMsgMulItemGetMsg{1});
    pass(0.3);
    EXPECT_FALSE(MUL_ITEM_RED_STATE.ask(120004));
}

TEST_F(GiftShopTest, ARefusedBoostIsToldToWhoAsked) {
    enter();
    servers.push(MsgSCChLi{.mCodes = 7});
    pass(0.3);
    EXPECT_EQ(toast(), "");
    servers.on([](const MsgCSChLi&) { return MsgSCChLi{.mCodes = 7}; });
    ask_for_boost();
    pass(0.3);
    EXPECT_EQ(toast(), "畅爽助力打开异常(7)");
}

TEST_F(GiftShopTest, StagesBeyondTheTablesAreTheLast) {
    enter();
    EXPECT_EQ(get_lchl_stage_gift(0).front()->mStage, 1) << "stage 0 is the box";
    EXPECT_EQ(get_lchl_stage_gift(9).front()->mStage, 3);
    EXPECT_EQ(get_kfkh_stage_gift(9).front()->mStage, 3);
    EXPECT_TRUE(get_kfkh_stage_gift(0).empty());
    for (const int32_t stage : {0, 2, 7}) EXPECT_EQ(get_touzi_days(1, stage).front()->mMonth, 2) << stage;
}

TEST_F(GiftShopTest, TheStageThatOpensAnOfferAsksForItsDot) {
    enter();
    table_of<SystemCsv>().load_text("SystemID,OpenCdt,OpenPara\n70500,12,97\n");
    const int before = asked<JexRedDataReq>();
    for (const int32_t stage : {95, 96, 98, 99}) {
        change_battle_bag().mStageMain = stage;
        events().raise(MAIN_STATE_UPDATE);
        pass(0.2);
        EXPECT_EQ(asked<JexRedDataReq>(), before + (stage >= 97)) << stage;
    }
}
