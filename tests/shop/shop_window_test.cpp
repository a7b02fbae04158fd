#include "common/hub/red_dot.h"
#include "common/popups/item_card.h"
#include "player/battle_bag.h"
#include "shop/shop_config.h"
#include "shop/shop_model.h"
#include "shop/shops.h"
#include "standin/bag.h"
#include "standin/refusals.h"
#include "standin/resets.h"
#include "tables/item_kinds.h"
#include "tables/shop/ids.h"
#include "tables/special_items.h"
#include "tests/game_test.h"
#include "tests/morning.h"

using ShopWindowTest = GameTest;

TEST_F(ShopWindowTest, GoodsAreSoldOnceAndComeAnewInTheMorning) {
    enter();
    EXPECT_TRUE(getRedDotState(RID_SHOP_301041));
    open(SID_SHOP);
    const int64_t gold = owned(ITM_MY_GOLD), price = shop_model().getShopList(SHOP_GENERAL)[1].itemPrice;
    for (const char* goods : {"itemList/#0", "itemList/#1"}) {
        tap(goods);
        tap("btn_buy");
        EXPECT_TRUE(close_rewards());
        tap(goods);
        EXPECT_FALSE(find("btn_buy"));
    }
    EXPECT_EQ(owned(ITM_MY_GOLD), gold - price);
    EXPECT_TRUE(find("itemList/#1/Image_11"));
    EXPECT_FALSE(getRedDotState(RID_SHOP_301041));

    go_back();
    EXPECT_TRUE(shop_model().getShopList(SHOP_GENERAL).empty());
    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return getRedDotState(RID_SHOP_301041); }, kMorning));
}

TEST_F(ShopWindowTest, ItsOwnCoinsAreCountedHoweverLateTheBagHearsOfThem) {
    enter([&] { account.items[ITEM_JJCOIN] = 90'000; });
    open(SID_SHOP_10206);
    const Color affordable = find("itemList/#0/txt_cost")->color();
    change_item(servers, ITEM_JJCOIN, -90'000);
    pass(0.3);
    EXPECT_EQ(text("bg_txt1"), "0");
    EXPECT_NE(find("itemList/#0/txt_cost")->color(), affordable);
}

TEST_F(ShopWindowTest, AGemFromTheCrystalShopGoesIntoTheGemBag) {
    enter();
    const size_t gems = get_battle_bag().get_dmd_ary_all().size();
    open(SID_SHOP_10207);
    tap("itemList/#0");
    tap("btn_buy");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(get_battle_bag().get_dmd_ary_all().size(), gems + 1);
    EXPECT_EQ(account.gems.size(), gems + 1);
}

TEST_F(ShopWindowTest, ARefusalLeavesTheCardReadyAndANewDayClosesIt) {
    enter();
    open(SID_SHOP);
    tap("itemList/#1");
    account.items[ITM_MY_GOLD] = 0;  // which the client doesn't know
    tap("btn_buy");
    EXPECT_FALSE(dimmed("btn_buy"));
    EXPECT_NE(toast(), "");
    servers.on([](const JexMsgShopBuy& ask) { return JexMsgShopBuyOK{.mShopId = ask.mShopId, .mRet = 98}; });
    tap("btn_buy");
    EXPECT_EQ(toast(), "购买失败") << "for a reason that has no words";
    pass_days(servers);
    pass(1);
    EXPECT_FALSE(find("btn_buy"));
}

/// The server uses its numbers again, and renews a shop when it likes.
TEST_F(ShopWindowTest, NobodyPaysAnotherPriceThanHeSaw) {
    enter();
    int32_t price = 10, left = 3;
    servers.on([&](const JexMsgShopSend& ask) {
        return JexMsgShopGet{0, ask.mShopId, left, {{7, 102001, 1, ITM_MY_GEMS, price}}};
    });
    open(SID_SHOP);
    tap("itemList/#0");
    left = 0;  // its clock is a little behind: the old goods still come
    pass(4);
    price = 5'000, left = 3'600;
    tap("btn_buy");
    EXPECT_EQ(toast(), "店主正在换货，请稍候");
    EXPECT_FALSE(dimmed("btn_buy"));
    pass(5);
    EXPECT_FALSE(find("btn_buy"));
    EXPECT_EQ(text("itemList/#0/txt_cost"), "5000");
    EXPECT_EQ(asked<JexMsgShopBuy>(), 0);
}

TEST_F(ShopWindowTest, ThreeRefreshesAreFreeAndEachFurtherOneCostsMore) {
    enter([&] { account.items[ITM_MY_GEMS] = 49; });
    open(SID_SHOP);
    for (const int64_t left : {49, 49, 49, 29}) {
        const int32_t first = shop_model().getShopList(SHOP_GENERAL)[0].goodsId;
        tap("btn_refresh");
        confirm();
        EXPECT_EQ(owned(ITM_MY_GEMS), left);
        EXPECT_FALSE(shop_model().getGoodsData(first, SHOP_GENERAL));
    }
    tap("btn_refresh");
    EXPECT_EQ(box(), "本次刷新需要消耗30钻石，是否刷新？");
    confirm();
    EXPECT_EQ(toast(), "钻石不足！");
    createRefreshTip();
    pass(0.5);
    tap("btn_ok");
    EXPECT_TRUE(find("txt_diam")) << "it stays open";
    tap("btn_cancel");
    EXPECT_EQ(asked<JexMsgShopRefresh>(), 4);

    tap("btnList/#1");
    servers.on([](const JexMsgShopRefresh& ask) { return JexMsgShopRefreshOK{0, ask.mShopId, REFUSED}; });
    createRefreshTip();
    pass(0.5);
    tap("btn_ok");
    EXPECT_EQ(toast(), "刷新失败");
}

/// Whose number now stands for something else.
TEST_F(ShopWindowTest, NothingIsBoughtWhileTheShelfIsFilledAnew) {
    without_mood();
    enter();
    int32_t thing = 102001;
    servers.on([&](const JexMsgShopSend& ask) {
        return JexMsgShopGet{0, ask.mShopId, 3'600, {{7, thing, 1, ITM_MY_GEMS, 10}}};
    });
    servers.on([&](const JexMsgShopRefresh& ask) {
        thing = 102002;
        return JexMsgShopRefreshOK{0, ask.mShopId};
    });
    open(SID_SHOP);
    servers.trouble.late = 2;
    tap("btn_refresh"), confirm();
    for (int i = 0; i < 2; ++i) {  // before the answer, and before the list that it has the client ask for
        tap("itemList/#0"), tap("btn_buy");
        EXPECT_EQ(toast(), "店主正在换货，请稍候");
        go_back(), pass(1);
    }
    pass(1);
    EXPECT_EQ(asked<JexMsgShopBuy>(), 0);
    tap("itemList/#0"), tap("btn_buy");
    EXPECT_EQ(asked<JexMsgShopBuy>(), 1);
}

TEST_F(ShopWindowTest, WhatIsPressedOnADeadLineIsNotBoughtBehindIt) {
    enter();
    int32_t price = 10;
    servers.on([&](const JexMsgShopSend& ask) {
        return JexMsgShopGet{0, ask.mShopId, 3'600, {{7, 102001, 1, ITM_MY_GEMS, price}}};
    });
    open(SID_SHOP);
    for (const char* press : {"btn_buy", "btn_refresh"}) {
        if (price == 10) tap("itemList/#0");
        servers.trouble.gone = true;
        tap(press);
        if (box() != "") confirm();
        price = 5'000;
        reconnect();
        EXPECT_EQ(text("itemList/#0/txt_cost"), "5000");
        EXPECT_FALSE(find("btn_buy"));
        EXPECT_FALSE(dimmed("btn_refresh"));
    }
    EXPECT_EQ(asked<JexMsgShopBuy>(), 0);
    EXPECT_EQ(asked<JexMsgShopRefresh>(), 0);
}

TEST_F(ShopWindowTest, AQuestionAboutOldGoodsThrowsNoNewOnesAway) {
    enter();
    int32_t left = 0;
    servers.on([&](const JexMsgShopSend& ask) {
        return JexMsgShopGet{0, ask.mShopId, left, {{7, 102001, 1, ITM_MY_GEMS, 10}}, 3};
    });
    for (const int32_t next : {0, 3'600}) {  // they are on their way, or there and as dear
        left = 3, open(SID_SHOP);
        tap("btn_refresh");
        left = next, pass(4);
        EXPECT_EQ(box(), "本次刷新需要消耗20钻石，是否刷新？");
        confirm();
        EXPECT_EQ(toast(), "店主已换货，请重新查看");
    }
    EXPECT_EQ(asked<JexMsgShopRefresh>(), 0);
}

TEST_F(ShopWindowTest, EachTabHasItsOwnShopCoinsAndTime) {
    enter();
    servers.on([](const JexMsgShopSend& ask) {
        const int32_t id = ask.mShopId;
        return JexMsgShopGet{0, ask.mShopId, id * 3'600 + 1'800, {{7, 102001, id}, {3, 102002, 1}, {7, 102003, 1}}};
    });
    open(SID_SHOP_10210);
    EXPECT_EQ(text("nameBg"), "塔防商店");
    for (const ShopInfo& shop : ShopInfos()) {
        tap("btnList/?" + shop.name());
        servers.push(JexMsgShopGet{0, SHOP_RELIC_RUN, 60});
        pass(0.1);
        EXPECT_EQ(text("nameBg"), shop.name());
        EXPECT_EQ(rows("currency"), std::ssize(shop.coins));
        EXPECT_EQ(std::stoi(text("txt_time")), shop.shop);
        EXPECT_TRUE(find("AniNd"));
        EXPECT_EQ(rows("itemList"), 2) << "of two with one number the first stays";
        EXPECT_EQ(text("itemList/#1/txt_name"), "历练");
    }
}

TEST_F(ShopWindowTest, TheOldTabStaysUntilTheNewOnesListHasCome) {
    enter();
    open(SID_SHOP_10206);
    EXPECT_TRUE(getRedDotState(RID_SHOP_301041)) << "the general shop's gift still waits";
    servers.trouble.late = 1;
    tap("btnList/#1");
    tap("btnList/#2");
    EXPECT_EQ(text("nameBg"), "竞技商店");
    pass(1.5);
    EXPECT_EQ(text("nameBg"), "遗迹商店");
    tap("btnList/#3");
    tap("btnList/#2");
    pass(1.5);
    EXPECT_EQ(text("nameBg"), "遗迹商店") << "he has gone back to it";
}

TEST_F(ShopWindowTest, AVisitToAnotherShopHidesNoGift) {
    enter();
    for (int visit = 1; visit <= 2; ++visit) {  // the second time nobody knows the general shop's shelves
        open(SID_SHOP_10206);
        EXPECT_TRUE(getRedDotState(RID_SHOP_301041)) << visit;
        go_back();
    }
}

TEST_F(ShopWindowTest, WhatWasBoughtThereClosesNoCardElsewhere) {
    enter();
    open(SID_SHOP);
    tap("itemList/#1"), tap("btn_buy");
    EXPECT_TRUE(close_rewards());
    go_back();
    openItemDetailsView({.thing = {102001, 1}});
    sendShopId(SHOP_GENERAL);  // as on a new day and after each break
    pass(1);
    EXPECT_TRUE(sees("历练"));
}

TEST_F(ShopWindowTest, ALateAnswerClosesNoOtherCard) {
    enter();
    open(SID_SHOP);
    servers.trouble.late = 2;
    tap("itemList/#1"), tap("btn_buy");
    go_back();
    tap("itemList/#2");
    ASSERT_TRUE(find("btn_buy"));
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(find("btn_buy"));
}
