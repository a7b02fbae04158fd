#include "standin/tavern/tavern.h"

#include "common/cells/hero_grid.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/popups/reward_window.h"
#include "engine/stage.h"
#include "net/line_events.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/hand_downs.h"
#include "player/server_settings.h"
#include "standin/bag.h"
#include "standin/heroes.h"
#include "standin/resets.h"
#include "tables/tavern/ids.h"
#include "tavern/rules.h"
#include "tavern/state.h"
#include "tests/game_test.h"

namespace {

constexpr int32_t kTicket = 103001, kHighTicket = 103002, kCallToken = 103004, kEnergy = 103006, kCoin = 103008,
                  kStone = 103009;
constexpr int32_t kLegend = 10107;

struct TavernTest : GameTest {
    Tavern& tavern = account.of<Tavern>();

    static size_t heroes() { return get_battle_bag().get_units_by_kind(OBJT_HERO).size(); }
    void hold_now(int32_t item, int64_t count) {
        change_item(servers, item, static_cast<int32_t>(count - count_held(account, item)));
        pass(0.3);
    }
    /// Touches the cards on, and whoever steps forward away, until the result's buttons can be reached.
    static void see_result() {
        ASSERT_TRUE(wait_for("aniNode"));
        for (int i = 0; i < 30 && !find("btn_continue"); ++i) tap_outside(), pass(1.2);
        pass(1.2);
        tap_outside();
    }
    static int turned() {
        int faces = 0;
        for (int i = 1; i <= 10; ++i)
            faces += find("card_" + std::to_string(i)) && !find("card_" + std::to_string(i) + "/paibei");
        return faces;
    }
};

TEST_F(TavernTest, FreeDrawsRunOutAndComeBackWithTheDay) {
    enter([&] { account.items[kTicket] = 0; });
    EXPECT_TRUE(getRedDotState(RID_PUB_301011, PUB_NORMAL));
    open(SID_PUB);
    tap("btn_one");
    for (int i = 0; i < 2; ++i) {
        see_result();
        EXPECT_EQ(text("btn_continue/btnName"), "免费招募");
        tap("btn_continue");
    }
    see_result();
    tap("btn_continue");
    EXPECT_EQ(toast(), "招募道具不足！");
    tap("btn_ok");
    EXPECT_EQ(text("btn_one"), "招募|1");
    EXPECT_TRUE(find("Image_time"));
    EXPECT_FALSE(getRedDotState(RID_PUB_301011, PUB_NORMAL));

    pass_days(servers);
    EXPECT_TRUE(wait_until([] { return text("btn_one") == "免费招募"; }));
    EXPECT_EQ(asked<JexMsgRecruit>(), 3);
}

TEST_F(TavernTest, TheRingTurnsBothWaysAndTellsEachDrawsOdds) {
    enter();
    open(SID_PUB);
    tap("Image_item4");
    EXPECT_TRUE(find("Image_tips"));
    drag("Image_item4", Vec2{-120, 0});
    pass(0.3);
    drag("Image_item1", Vec2{-120, 0});
    pass(0.3);
    EXPECT_TRUE(find("Image_icon1"));
    tap("Button_133");
    EXPECT_TRUE(sees("英雄（可升至彩+2） 8%"));
}

TEST_F(TavernTest, TheTownStaysHiddenWhenAShopClosesOverIt) {
    enter();
    tap("btmBTN/cityBTN");
    open(SID_PUB);
    tap("Button_go");
    ASSERT_TRUE(wait_for("shangBg"));
    go_back();
    EXPECT_FALSE(find("jzHJiuD"));
    go_back();
    EXPECT_TRUE(find("jzHJiuD"));
}

TEST_F(TavernTest, TenHighDrawsCostNineAndBringTheWishedHero) {
    enter([&] {
        account.items[kHighTicket] = 9, account.items[ITM_MY_GEMS] = 2300;
        account.settings[s_auto_fj] = 1;
        tavern.high_draws_left = 10;
    });
    open(SID_PUB_HIGH);
    tap("Image_icon1/Button_46");
    EXPECT_TRUE(sees("放入心愿英雄后"));  // what the "?" tells
    go_back();
    tap("icon_bg1");
    tap("Button_ok");
    EXPECT_EQ(toast(), "请先选择心愿英雄");
    tap("ListView_2/?伊芙琳/hero");
    tap("Button_ok");
    EXPECT_EQ(text("Image_icon1/Label_num"), "10");

    const size_t before = get_battle_bag().get_hero_color_of(kLegend, kWishedGrade).size();
    tap("btn_ten");
    see_result();
    EXPECT_EQ(turned(), 10);
    EXPECT_EQ(owned(ITM_MY_GEMS), 50);
    EXPECT_EQ(get_battle_bag().get_hero_color_of(kLegend, kWishedGrade).size(), before + 1);
    EXPECT_EQ(heroes(), account.heroes.size());
    tap("btn_continue");
    EXPECT_EQ(box(), "钻石不足, 是否前往充值");
    cancel();
    tap("btn_ok");
    EXPECT_TRUE(close_rewards());  // the green ones were decomposed
    EXPECT_TRUE(sees("后刷新"));
}

TEST_F(TavernTest, ADoubleTapDrawsOnceThoughTheAnswerComesDuringItsSecond) {
    without_mood();
    servers.trouble.late = 0.3;
    enter([&] { account.items[kTicket] = 100; });
    open(SID_PUB);
    const Node& ten = *find("btn_ten");
    const Vec2 middle = ten.to_world({ten.size().w / 2, ten.size().h / 2});
    stage().finger_down(0, middle);
    stage().finger_up(0, middle);
    pass(0.25);
    stage().finger_down(0, middle);
    ASSERT_TRUE(wait_for("aniNode"));
    stage().finger_up(0, middle);
    pass(1);
    EXPECT_EQ(asked<JexMsgRecruit>(), 1);
}

TEST_F(TavernTest, WhoTapsOnToHurryTheCardsDrawsNoOthers) {
    without_mood();
    enter([&] { account.items[kTicket] = 100; });
    open(SID_PUB);
    tap("btn_ten");
    ASSERT_TRUE(wait_for("aniNode"));
    for (int i = 0; i < 60; ++i) {
        if (find("btn_continue"))
            tap("btn_continue");
        else
            tap_outside();
    }
    EXPECT_EQ(toast(), "请看清价格，再点一次");
    EXPECT_EQ(asked<JexMsgRecruit>(), 1);
    pass(0.6);
    tap("btn_continue");
    EXPECT_EQ(asked<JexMsgRecruit>(), 2);
}

TEST_F(TavernTest, CardsRestForARareHeroAndFollowAShortList) {
    enter();
    open(SID_PUB);
    servers.on([](const JexMsgRecruit&) {
        return JexMsgRecruitBack{.mPubId = PUB_NORMAL,
                                 .mRecruitNum = 10,
                                 .mHeroData = {{10101, 1, 1}, {kLegend, 1, 7}, {10102, 1, 1}, {-5, 1, 9}}};
    });
    tap("btn_ten");
    pass(6);
    EXPECT_EQ(turned(), 2);
    EXPECT_EQ(text("card_1/name"), "守夜人");
    tap_outside();
    pass(2);
    EXPECT_EQ(turned(), 4);  // nobody knows the last one, and that holds nothing up
    EXPECT_TRUE(find("btn_ok"));
}

TEST_F(TavernTest, NothingIsSentThatCannotSucceedNorTwice) {
    enter([&] { account.items[ITM_MY_GEMS] = 100'000; });
    open(SID_PUB_HOPE);
    tap("btn_one");
    EXPECT_EQ(toast(), "没有选择心愿英雄");
    tavern.wished[PUB_CHERI] = kLegend, tavern.hopes_left = 0;
    open(SID_PUB_HOPE);
    tap("btn_one");
    EXPECT_TRUE(toast().starts_with("不可招募"));
    EXPECT_EQ(asked<JexMsgRecruit>(), 0);

    open(SID_PUB);
    servers.trouble.late = 1;
    account.hero_room = 0;  // which the client doesn't know
    tap("btn_ten");
    tap("btn_ten");
    pass(1);
    EXPECT_EQ(toast(), "招募失败");
    EXPECT_EQ(asked<JexMsgRecruit>(), 1);

    servers.trouble.late = 0;
    account.hero_room = static_cast<int32_t>(account.heroes.size());
    enter_again();
    open(SID_PUB);
    tap("btn_one");
    EXPECT_NE(toast(), "");
    EXPECT_EQ(asked<JexMsgRecruit>(), 1);
}

TEST_F(TavernTest, TheWishedHeroUsesUpAHope) {
    enter([&] { account.items[ITM_MY_GEMS] = 1'000'000, tavern.wished[PUB_CHERI] = kLegend; });
    while (tavern.hopes_left == Tavern::kHopesAWeek) {
        JexSendMsgToS(JexMsgRecruit{.mPubId = PUB_CHERI, .mRecruitNum = 1});
        pass(0.1);
    }
    pass(0.2);
    EXPECT_EQ(pub_model().hope().num, Tavern::kHopesAWeek - 1);
}

TEST_F(TavernTest, CallsGatherEnergyForFurtherOnes) {
    enter([&] { account.items[kEnergy] = 90, account.items[kCallToken] = 2; });
    open(SID_PUB_RACE);
    tap("item_3");
    tap("Button_call");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("Label_power"), "100");
    EXPECT_EQ(tavern.today[PUB_RACE_1 + 2].mRecruitNum, 1);

    tap("item_0");
    tap("Button_get");
    EXPECT_EQ(toast(), "请先选择需要的元素");
    tap("item_5");
    EXPECT_EQ(toast(), "所需能量值不足");
    tap("item_1");
    tap("Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(kEnergy), 0);
    go_back();

    VIP_LEVEL.answer([] { return 4; });
    tap("item_0");
    EXPECT_EQ(toast(), "需要5级名望特权开启");
}

TEST_F(TavernTest, RewardsOutliveTheirShow) {
    enter([&] { tavern.wished[PUB_WISH] = kLegend; });
    open(SID_PUB_WISH);
    tap("Button_one");
    pass(1);
    EXPECT_FALSE(is_reward_window_show());
    open(SID_PUB_RACE);  // the ball goes with its window
    EXPECT_TRUE(close_rewards());

    servers.trouble.late = 1;
    tap("Button_call");
    tap("Image_btn1");
    EXPECT_TRUE(close_rewards());
}

TEST_F(TavernTest, AHeroWhoIsCalledOrWishedForIsSeenAlsoWhereHeIsAllThatCame) {
    enter([&] { account.items[kCallToken] = 1, tavern.wished[PUB_WISH] = kLegend; });
    servers.on([](const JexMsgRecruit& ask) {
        return JexMsgRecruitBack{.mPubId = ask.mPubId, .mRecruitNum = 1, .mHeroData = {{kLegend, 1, 4}}};
    });
    open(SID_PUB_RACE);
    tap("item_3");
    tap("Button_call");
    EXPECT_TRUE(close_rewards());
    open(SID_PUB_WISH);
    tap("Button_one");
    pass(3);
    tap("Image_qiu");
    EXPECT_TRUE(close_rewards());
}

TEST_F(TavernTest, WhoCameByADrawWhoseAnswerIsLostIsShownAfterTheBreak) {
    without_mood();
    enter([&] { account.items[kHighTicket] = 9; });
    open(SID_PUB_HIGH);
    const size_t before = account.heroes.size();
    servers.trouble.late = 4;
    tap("btn_ten");
    events().raise(EVN_CERTAIN);  // of something else
    reconnect();
    EXPECT_EQ(account.heroes.size(), before + 10);
    servers.trouble.late = 0;
    EXPECT_TRUE(wait_until(is_reward_window_show, 30));
    EXPECT_TRUE(close_rewards());
}

TEST_F(TavernTest, ADoubtAboutSomethingElseHidesNobodyWhoCameUnseen) {
    without_mood();
    enter([&] { account.items[kHighTicket] = 9; });
    servers.on([&](const JexMsgRecruit&) {
        add_hero(servers, kLegend, 4);
        servers.take_pushed();  // the news of it is lost, too
    });
    open(SID_PUB_HIGH);
    tap("btn_one");
    ASSERT_TRUE(wait_until([] { return get_packet_mgr().is_in_doubt(JexMsgRecruit::kId); }, 30));
    events().raise(EVN_CERTAIN);
    EXPECT_TRUE(wait_until(is_reward_window_show, 30));
}

TEST_F(TavernTest, APageThatIsOpenedAgainPlaysWhatTheEarlierOneHasAskedFor) {
    enter([&] { tavern.wished[PUB_WISH] = kLegend; });
    servers.trouble.late = 3;
    open(SID_PUB_WISH);
    tap("Button_one");
    open(SID_PUB_WISH);
    tap("Button_one");
    pass(4);
    EXPECT_EQ(asked<JexMsgRecruit>(), 1);
    EXPECT_FALSE(is_reward_window_show()) << "the ball waits for his touch";
    open(SID_PUB_RACE);
    EXPECT_TRUE(close_rewards());
}

TEST_F(TavernTest, AnExchangeIsPaidLookedAtAndThenTakenOrLeft) {
    enter([&] { account.items[kStone] = 100; });
    open(SID_PUB_RACE);
    tap("Image_btn/@英雄置换");
    const std::vector<int64_t> list = exchange_candidates();
    const auto cell = [](int64_t hero) { return "hero_" + std::to_string(hero); };
    const HeroBagRecord old = *find_hero(account, list[0]);
    tap(cell(list[0]));

    servers.trouble.late = 1;
    tap("Button_zh");
    tap(cell(list[1]));  // too late
    servers.trouble.late = 0;
    ASSERT_TRUE(wait_for("Button_no"));
    pass_days(servers);  // the tavern's data come anew
    pass(2);
    tap("Button_no");
    tap("Button_zh");
    const int32_t offered = tavern.offer.unit;
    tap("Button_ok");

    EXPECT_EQ(owned(kStone), 100 - 2 * getHeroZHCost(old.mColor).mCount);
    EXPECT_FALSE(get_battle_bag().get_bag_hero(old.mLogicId));
    const QvBagHERO* came = get_battle_bag().get_bag_hero(account.heroes.back().mLogicId);
    ASSERT_TRUE(came);
    EXPECT_EQ(std::tuple(came->mCfgID, came->mColor, came->mHeroLv), std::tuple(offered, old.mColor, old.mHeroLv));
    EXPECT_TRUE(find("Label_tip2"));
}

TEST_F(TavernTest, AnOfferThatIsPaidForOutlastsItsPageAndTheClient) {
    enter([&] { account.items[kStone] = 100; });
    const auto go_to_exchange = [this] {
        open(SID_PUB_RACE);
        tap("Image_btn/@英雄置换");
    };
    go_to_exchange();
    const int64_t chosen = exchange_candidates().front();
    tap("hero_" + std::to_string(chosen));
    servers.trouble.late = 1;
    tap("Button_zh");
    tap("Image_btn/#0");  // the reply finds another page
    pass(1);
    servers.trouble.late = 0;
    const int64_t left = owned(kStone);
    tap("Image_btn/@英雄置换");
    EXPECT_TRUE(find("Button_ok"));
    servers.on([](const JexMsgHeroBagGet&) {});
    enter_again();
    go_to_exchange();  // before his heroes are known
    servers.answer_as_usual<JexMsgHeroBagGet>();
    ASSERT_TRUE(wait_until([] { return heroes() > 0; }, 30));
    go_to_exchange();
    EXPECT_TRUE(find("Button_ok"));
    EXPECT_FALSE(find("Button_zh"));

    servers.on([](const JexHeroZHMsg& ask) { return JexHeroZHMsgAck{REFUSED, 77, ask.mOp}; });
    tap("Button_no");
    EXPECT_TRUE(find("Button_zh")) << "he is free again, whatever the server says";
    servers.answer_as_usual<JexHeroZHMsg>();
    tap("Button_zh");
    tap("Button_ok");
    EXPECT_EQ(owned(kStone), left) << "the offer was still there";
    EXPECT_FALSE(get_battle_bag().get_bag_hero(chosen));
}

TEST_F(TavernTest, TenAtOnceLeaveTheFreeDrawAndWhatIsDecomposedIsShown) {
    enter([&] { account.items[kTicket] = 20; });
    open(SID_PUB);
    tap("btn_ten");
    see_result();
    tap("btn_ok");
    close_rewards();
    EXPECT_EQ(text("btn_one"), "免费招募");
    servers.on([](const JexMsgRecruit&) {
        return JexMsgRecruitBack{.mPubId = PUB_NORMAL, .mRecruitNum = 1, .mDecItemList = {{102001, 30}}};
    });
    tap("btn_one");
    EXPECT_TRUE(close_rewards());
}

TEST_F(TavernTest, HeroesOfTheTempleAreNotExchanged) {
    enter();
    const int64_t lent = exchange_candidates().front();
    account.temple_cells.begin()->second.mHeroID = lent;
    enter_again();
    open(SID_PUB_RACE);
    tap("Image_btn/@英雄置换");
    ASSERT_TRUE(is_in_temple(exchange_candidates().back()));
    find_as<HeroGrid>("ListView_2")->jump_to(lent);
    tap("hero_" + std::to_string(lent));
    EXPECT_EQ(toast(), "神殿里的英雄不能置换");
    EXPECT_FALSE(find("Button_zh"));
}

TEST_F(TavernTest, TheWellAsksForAHeroOnlyOnceItIsOpen) {
    enter([&] { account.main_stage = 20, account.items[ITEM_VIP_EXP] = 0; });
    open(SID_PUB_HIGH);
    tap("Image_btn3");
    EXPECT_TRUE(sees("主线通关"));
    EXPECT_FALSE(find("sel_log"));
}

TEST_F(TavernTest, WishesArePaidWithCoinsThenDiamondsEachUpToALimit) {
    enter([&] { account.items[kCoin] = 10, account.items[ITM_MY_GEMS] = 10'000; });
    EXPECT_TRUE(getRedDotState(RID_PUB_301030));
    open(SID_PUB_WISH);
    EXPECT_TRUE(find("sel_log"));
    tap("Image_icon");
    tap("ListView_2/#1/hero");
    tap("Button_ok");
    for (int i = 0; i < 2; ++i) {
        tap("Button_ten");
        pass(3);
        EXPECT_FALSE(find("Button_ten") || is_reward_window_show());  // the ball waits
        tap("Image_qiu");
        EXPECT_TRUE(close_rewards());
    }
    EXPECT_EQ(text("counts"), "今日已许愿: 10/100次|今日钻石已许愿: 10/10次");
    EXPECT_EQ(owned(ITM_MY_GEMS), 7000);
    EXPECT_FALSE(getRedDotState(RID_PUB_301030));
    tap("Button_one");
    EXPECT_EQ(toast(), "道具不足无法许愿");
    hold_now(kCoin, 1);
    EXPECT_FALSE(dimmed("Button_one"));
}

TEST_F(TavernTest, BeyondTheDaysCoinsAWishSaysThatItTakesDiamonds) {
    enter([&] {
        account.items[kCoin] = 10;
        tavern.today[PUB_WISH] = {.mPubId = PUB_WISH, .mRecruitNum = 95};
    });
    open(SID_PUB_WISH);
    EXPECT_EQ(text("Button_one/txt_num1"), "1");
    EXPECT_EQ(text("Button_ten/txt_num1"), "3000");
}

TEST_F(TavernTest, ANewcomerSeesWhatOpensWishing) {
    enter_as_newcomer([&] { account.main_stage = 3; });
    get_main_ctrl().open_window(SID_PUB);
    pass(0.5);
    EXPECT_FALSE(find("Image_item4"));
    tap("Image_btn3");
    EXPECT_EQ(text("opRichText"), "主线通关[3/50]关，或达到名望特权[0/6]级开启");
    EXPECT_TRUE(dimmed("Button_one"));
}

}  // namespace
