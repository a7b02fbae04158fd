// The tab of heroes and a hero's details, played against the stand-in.

#include "standin/heroes.h"
#include "common/cells/hero_grid.h"
#include "common/hub/game_world.h"
#include "common/hub/red_dot.h"
#include "common/hub/tab_scene.h"
#include "common/popups/reward_window.h"
#include "game_test.h"
#include "hero/collection/book.h"
#include "hero/details.h"
#include "hero/details/level_rules.h"
#include "hero/preview.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/handbook.h"
#include "player/hero_share.h"
#include "player/popups.h"
#include "protocol/bond.h"
#include "protocol/hero.h"
#include "protocol/point.h"
#include "protocol/ranking.h"
#include "standin/bag.h"
#include "standin/hero/changes.h"
#include "standin/hero/growth.h"
#include "tables/bond.h"
#include "tables/hero/ids.h"
#include "tables/hero_level.h"

namespace {

constexpr int64_t kWatchman = 11, kWolf = 15, kBowman = 16;  // a normal, an epic and a legendary hero, all of level 40

struct HeroesTest : GameTest {
    static const QvBagHERO& hero(int64_t id) { return *get_battle_bag().get_bag_hero(id); }
    HeroBagRecord& record(int64_t id) { return *find_hero(account, id); }
    static std::string card(int64_t id) { return "heroes/hero_" + std::to_string(id); }

    static void open_tab() {
        switch_bottom_button("advBTN");
        pass(0.5);
    }
    static void open_details(int64_t id, HeroPageTag page = Page_LevelUp) {
        createRoleDetailView(id, {}, page);
        pass(0.1);
    }
};

TEST_F(HeroesTest, TheTabFiltersSellsPlacesAndLeadsThroughItsList) {
    enter([&] { account.items[ITM_MY_GEMS] = 99; });
    open_tab();
    EXPECT_EQ(hero(find_as<HeroGrid>("heroes")->seen().front()).mBatTag, 1);  // before the one of a higher level

    tap("Btn_addNum");
    confirm();
    EXPECT_EQ(toast(), "购买成功");
    EXPECT_TRUE(text("Label_heroNum").ends_with("/305"));
    tap("Btn_addNum");
    confirm();
    EXPECT_EQ(toast(), "钻石不足！");
    EXPECT_EQ(asked<JexMsgBagAdd>(), 1);

    tap("races/btn_2");
    const std::vector<int64_t> seen = find_as<HeroGrid>("heroes")->seen();
    for (const int64_t id : seen) EXPECT_EQ(hero(id).get_unit_race(), 2);
    tap(card(seen[0]));
    EXPECT_FALSE(find("btnLeft"));
    const std::pair<Vec2, size_t> swipes[] = {
        {{-120, 60}, 0}, {{-90, 0}, 0}, {{-120, 30}, 1}, {{120, 0}, 0}, {{120, 0}, 0}};
    for (const auto& [way, place] : swipes) {
        drag("playsfx", way);
        EXPECT_EQ(getCurrentHeroId(), seen[place]) << way.x << " " << way.y;
    }
    tap("btnLock");
    EXPECT_TRUE(find("btnLock/on"));
    EXPECT_EQ(record(seen[0]).mIsLock, 1);
}

TEST_F(HeroesTest, AHeldButtonClimbsUntilItIsLetGoOrASkillAsks) {
    enter();
    open_tab();
    tap(card(kWolf));
    const std::string life = text("iconHp/num");
    tap("btnLevelUp");
    pass(1);
    EXPECT_EQ(text("iconLv/num"), "45");
    EXPECT_NE(text("iconHp/num"), life);
    const std::string risen = text("iconHp/num");
    tap("btnShow");
    EXPECT_EQ(text("ListView_15/#0/txt_val"), risen);
    tap_outside();

    hold("btnLevelUp", 2);
    EXPECT_EQ(hero(kWolf).mHeroLv, 49);
    EXPECT_EQ(box(), "技能升级，是否升级？");
    confirm();
    pass(1);
    EXPECT_EQ(hero(kWolf).mHeroLv, 50);
    EXPECT_EQ(text("tipTxt"), "技能升级");
    tap_outside();

    go_back();
    const int64_t filled = find_as<HeroGrid>("heroes")->cells_filled();
    EXPECT_EQ(text(card(kWolf) + "/lv"), "lv:50");
    servers.push(JexMsgHeroUpdate{account.role_id, kWolf, HERO_PRO_LVUP, HeroLevelled{51, 50}});
    pass(0.2);
    EXPECT_EQ(find_as<HeroGrid>("heroes")->cells_filled(), filled + 1);
}

TEST_F(HeroesTest, TheButtonAsksForWhatCanBePaidAndOutlivesALostReply) {
    enter([&] { account.items[ITM_MY_GOLD] = get_LvUp_cost(40, 42).front().mCount; });
    open_details(kWolf);
    EXPECT_EQ(text("btnLevelUp"), "升2级");
    servers.trouble.silent = true;
    tap("btnLevelUp");
    tap("btnLevelUp");
    EXPECT_EQ(asked<JexMsgHeroSendOPT>(), 1);
    servers.trouble.silent = false;
    pass(12);
    hold("btnLevelUp", 1);
    EXPECT_EQ(hero(kWolf).mHeroLv, 42);
    EXPECT_EQ(toast(), "道具不足！看看从哪里能得到");
    EXPECT_TRUE(sees("挂机奖励"));
    EXPECT_FALSE(dimmed("btnLevelUp"));
    EXPECT_EQ(asked<JexMsgHeroSendOPT>(), 2);
}

TEST_F(HeroesTest, ALowHeroSkipsLevels) {
    enter();
    open_details(kLowHero);
    EXPECT_TRUE(dimmed("btn_altar"));
    tap("btnLevelUp");
    EXPECT_EQ(asked<JexMsgHeroSendOPT>(), 0);  // the first press only offers it
    tap("btnSkip");
    confirm();
    EXPECT_EQ(hero(kLowHero).mHeroLv, 60);
    EXPECT_FALSE(find("btnSkip"));
}

TEST_F(HeroesTest, TheOfferToSkipLevelsCostsOnePressOnly) {
    enter([&] {
        for (HeroBagRecord& one : account.heroes) one.mHeroLv = one.mLogicId == kLowHero ? 42 : 79;
    });
    open_details(kLowHero);
    for (int press = 0; press < 3; ++press) tap("btnLevelUp");
    EXPECT_EQ(asked<JexMsgHeroSendOPT>(), 2);
}

TEST_F(HeroesTest, ALateLevelIsCelebratedOverNobodyElse) {
    without_mood();
    enter();
    createRoleDetailView(kWolf, {kWolf, kBowman});
    tap("btnLevelUp");
    EXPECT_TRUE(find("rise"));
    tap("btnRight");
    EXPECT_FALSE(find("rise"));
    tap("btnLeft");
    const int32_t level = hero(kWolf).mHeroLv;
    servers.trouble.late = 2;
    tap("btnLevelUp");
    tap("btnRight");
    EXPECT_TRUE(wait_until([level] { return hero(kWolf).mHeroLv > level; }));
    pass(0.1);
    EXPECT_FALSE(find("rise"));
}

TEST_F(HeroesTest, ANewcomerCanRaiseHisFirstHero) {
    enter_as_newcomer();
    open_tab();
    tap(card(kWatchman));
    tap("btnLevelUp");
    EXPECT_EQ(hero(kWatchman).mHeroLv, 6);
    tap("btnShow");
    EXPECT_EQ(text("ListView_15/?暴击/txt_val"), "6%") << "he fights with it, though he wears nothing";
}

TEST_F(HeroesTest, TheGradePagePromotesAndItsMaterialLeavesTheTab) {
    enter([&] {
        account.heroes.push_back({.mLogicId = 950, .mHeroLv = 1, .mColor = 4, .mHeroId = record(kWatchman).mHeroId});
    });
    open_tab();
    const size_t heroes = find_as<HeroGrid>("heroes")->seen().size();
    tap(card(kWatchman));
    tap("btnUpS");
    tap("Button_58");
    tap("btn_ok");
    pass(4);
    tap_outside();
    EXPECT_EQ(text("txtQua"), "紫+1");
    EXPECT_EQ(text("Label_lv"), "140");
    go_back();
    EXPECT_EQ(find_as<HeroGrid>("heroes")->seen().size(), heroes - 1);
}

TEST_F(HeroesTest, EachCapSaysWhatLiftsIt) {
    enter([&] {
        record(kWatchman).mColor = 2;
        record(kBowman).mHeroLv = 100;
        record(kWolf).mColor = 12;
    });
    open_details(kBowman);
    EXPECT_EQ(text("icnInf/tip"), "祭祀等级需均达到60级");
    open_details(get_battle_bag().mVahaHeroIds.at(0));
    EXPECT_EQ(text("icnInf/tip"), "英灵殿共享中，无法升级");
    EXPECT_TRUE(dimmed("btnLevelUp"));
    EXPECT_EQ(raise_level(servers, kBowman, {100, 101}), NOT_REACHED);
    EXPECT_EQ(raise_level(servers, kWatchman, {40, 41}), NOT_REACHED);

    open_details(kWatchman);
    tap("btnMaxGo");
    confirm();
    EXPECT_EQ(text("Label_lv"), "60");

    open_details(kWolf, Page_Skill);  // the last grade of an epic hero
    EXPECT_TRUE(find("btnLevelUp"));
    tap("btnUpS");
    EXPECT_EQ(toast(), "这位英雄的品质已经无法再提升");
    EXPECT_EQ(page_for(hero(kTopHero), Page_Skill), Page_JueXinG);
    EXPECT_EQ(page_for(hero(kBowman), Page_JueXinG), Page_Skill);
}

TEST_F(HeroesTest, TheGradeDotGoesOutAtALookAndSparesWhoIsLeftBehind) {
    enter([&] {
        record(kLowHero).mColor = 5;
        for (const int32_t unit : {record(kBowman).mHeroId, record(kLowHero).mHeroId}) {
            account.heroes.push_back({.mLogicId = ++account.next_id, .mHeroLv = 1, .mColor = 4, .mHeroId = unit});
        }
    });
    pass(1);
    EXPECT_TRUE(getRedDotState(RID_HERO_50103, kBowman));
    EXPECT_TRUE(hero(kLowHero).getStarTip());
    EXPECT_FALSE(getRedDotState(RID_HERO_50103, kLowHero));
    open_details(kBowman);
    EXPECT_TRUE(find("btnUpS/redNdNa"));
    tap("btnUpS");
    pass(1);
    EXPECT_FALSE(find("btnUpS/redNdNa"));
}

TEST_F(HeroesTest, TheDotsOfGradeAndBondFollowWhatTheyTake) {
    enter([&] {
        account.bonds.erase(3);
        std::erase_if(account.heroes, [](const HeroBagRecord& one) { return one.mLogicId > kBowman; });
    });
    pass(1);
    EXPECT_FALSE(getRedDotState(RID_HERO_50107, kBowman));
    add_hero(servers, record(kBowman).mHeroId, 4);
    pass(1);
    EXPECT_TRUE(getRedDotState(RID_HERO_50107, kBowman));
    decompose(servers, {account.next_id});
    pass(1);
    EXPECT_FALSE(getRedDotState(RID_HERO_50107, kBowman));

    EXPECT_TRUE(getRedDotState(RID_QYST_308003, 3));
    const int32_t price = get_fetter_data(3, 1)->costItem.mCfgID;
    ASSERT_EQ(take_price(servers, {{price, owned(price)}}), GRANTED);
    pass(1);
    EXPECT_FALSE(getRedDotState(RID_QYST_308003, 3));
}

TEST_F(HeroesTest, PreviewsMeetTheStepAndLeaveTheHeroAlone) {
    enter();
    QvBagHERO bowman = hero(kBowman);
    const double power = bowman.get_unit_power();
    const HeroChanges ahead = getUpTipAttrShow(bowman, UP_GRADE, false);
    EXPECT_EQ(ahead[0].lastVal, power);
    EXPECT_EQ(ahead[1], (HeroChangeRow{kLevelCapRow, 100, 120}));
    EXPECT_EQ(getConnTipAttrShow(bowman, {.mHeroLv = 40, .mColor = 6}), ahead);
    EXPECT_EQ(bowman.mPower, power);

    ++bowman.mColor;
    EXPECT_EQ(getUpTipAttrShow(bowman, UP_GRADE, true), ahead);
    EXPECT_EQ(getConnTipAttrShow(bowman, {.mHeroLv = 40, .mColor = 6}, HeroStanding{40, 5, 40}), ahead);
    const HeroChanges level = getUpTipAttrShow(bowman, UP_LEVEL, true);
    EXPECT_LT(level[0].lastVal, level[0].curVal);
    EXPECT_EQ(level[1].lastVal, level[1].curVal);
}

TEST_F(HeroesTest, SkillNotesTellWhatComesWhen) {
    enter();
    open_details(kLowHero);
    tap("skill_1");
    EXPECT_TRUE(text("skillLabel2").ends_with("（英雄30级解锁）"));
    tap_outside();
    tap("skill_2");
    EXPECT_TRUE(text("Panel_70/txt").ends_with("（英雄10级解锁）"));
    EXPECT_FALSE(text("skillLabel2").ends_with("解锁）"));
    tap_outside();
    tap("skill_4");
    EXPECT_EQ(text("defen1/type"), "近战");
    EXPECT_EQ(text("sklNm"), "不下和棋");  // one that he has only there
}

TEST_F(HeroesTest, TheRankTakesOnlyItsOwnListAndGivesLateHeroesToTheirRows) {
    enter();
    servers.on([&](const JexMsgRankDetailDataMsg& ask) {
        servers.push(JexMsgRankDetailDataMsgAck{.mType = RANK_MAIN_STAGE, .mRankItem = {{.strNick = "别人"}}});
        return JexMsgRankDetailDataMsgAck{
            .mType = ask.mType,
            .mRankItem = {{.id = 1, .point = 70, .args = {5}}, {.id = 2, .point = 60, .args = {5}}, {.id = 3}}};
    });
    servers.on([](const JexUserHeroGetReq&) {});
    open_details(kWolf);
    tap("btnRank");
    EXPECT_FALSE(sees("别人"));
    EXPECT_TRUE(sees("虚位以待"));
    servers.push(JexUserHeroGetRst{
        0, 2, {{.mDbID = 5, .mHeroLv = 9, .mValLv = 33, .mColor = 5, .mCfgID = 10105, .mPower = 61}}});
    pass(0.2);
    EXPECT_EQ(text("rows/#1/pHero/level"), "33级");
    EXPECT_FALSE(find("rows/#0/pHero"));
    EXPECT_EQ(asked<JexUserHeroGetReq>(), 2);
}

TEST_F(HeroesTest, AwakeningTakesFreeCopiesAndAsksBeforeItTakesAnother) {
    enter([&] {
        std::erase_if(account.heroes,
                      [&](const HeroBagRecord& one) { return one.mHeroId == 10205 && one.mColor == 4; });
        for (const auto& [id, office, lock] : {std::tuple(950, 1, 0), {951, 0, 1}, {952, 0, 0}}) {
            account.heroes.push_back(
                {.mLogicId = id, .mHeroLv = 1, .mColor = 4, .mHeroId = 10205, .mTerrAppoint = office, .mIsLock = lock});
        }
        find_hero(account, kWatchman)->mHeroId = 10205, find_hero(account, kWatchman)->mColor = 4;
    });
    const int64_t gold = owned(ITM_MY_GOLD);
    open_details(kTopHero, Page_Skill);
    tap("icnInf/wake");
    EXPECT_EQ(text("CostNum"), "3/1");
    tap("JueXHero/wake");
    EXPECT_TRUE(wait_for("HeroTipWake/@战力"));
    EXPECT_EQ(owned(ITM_MY_GOLD), gold - 20'000);
    EXPECT_TRUE(get_battle_bag().get_bag_hero(950));
    tap_outside();
    tap("JueXHero/wake");
    pass(1);
    EXPECT_TRUE(get_battle_bag().get_bag_hero(950)) << "he is in office";
    confirm();
    pass(1);
    EXPECT_FALSE(get_battle_bag().get_bag_hero(950));
    tap_outside();
    tap("JueXHero/wake");
    EXPECT_TRUE(sees("已上阵、正在神殿中，确定选择他吗"));
    EXPECT_TRUE(get_battle_bag().get_bag_hero(kWatchman));
    confirm();
    pass(1);
    tap_outside();
    EXPECT_EQ(text("CostNum"), "已锁定");
    tap("JueXHero/wake");
    EXPECT_TRUE(sees("这位英雄已上锁，是否解除锁定？"));
    EXPECT_TRUE(get_battle_bag().get_bag_hero(951));
    tap_outside();
    go_back();
    EXPECT_EQ(text("LvTxt"), "3");
}

TEST_F(HeroesTest, AnAwakeningWhoseAnswerWasLostNamesThePriceOfTheNext) {
    enter();
    open_details(kTopHero, Page_Skill);
    tap("icnInf/wake");
    record(kTopHero).mWakeLv = 3;
    JexSendMsgToS(JexMsgHeroBagGet{.mUid = account.role_id});
    EXPECT_TRUE(wait_until([] { return text("LvTxt1") == "3级"; }));
}

TEST_F(HeroesTest, TheCollectionPaysForStoriesAndMilestones) {
    enter();
    pass(1);
    EXPECT_TRUE(getRedDotState(RID_HERO_50105));  // before the collection was ever opened
    EXPECT_EQ(getDrawHeroIdx(10106, 1), 1);       // legends first
    EXPECT_EQ(getDrawHeroIdx(10106, 2), 0);
    open_tab();
    tap("pages/@图鉴");
    EXPECT_TRUE(find("kind_10306/Image_fg"));
    EXPECT_FALSE(find("kind_10305/Image_fg"));

    scroll_to("kind_10001");
    tap("kind_10001");
    EXPECT_FALSE(find("Panel_link")) << "only his own could be linked";
    go_back();

    const int64_t gems = owned(ITM_MY_GEMS);
    tap("races/btn_1");
    EXPECT_TRUE(find("kind_10101/redNdNa"));
    tap("kind_10101");
    EXPECT_EQ(text("iconLv/num"), "180");
    tap("btnStory");
    EXPECT_TRUE(sees("他守的那盏灯"));
    tap("Image_78");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(find("Image_77"));
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 50);
    go_back();
    go_back();
    EXPECT_FALSE(find("kind_10101/redNdNa"));
    EXPECT_TRUE(find("BtnReward/redNdNa"));

    tap("BtnReward");
    servers.trouble.late = 0.5;
    tap("ListView_4/#1/Button_get");
    tap("ListView_4/#3/Button_get");  // while the first is under way
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(find("ListView_4/#1/gotTag"));
    EXPECT_TRUE(find("ListView_4/#3/Button_get"));
    EXPECT_EQ(asked<JexAwardSend>(), 1);
}

TEST_F(HeroesTest, EveryHeroOfThePlayersFitsIntoALineOfChat) {
    enter();
    size_t longest = 0;
    for (auto& [id, unit] : get_battle_bag().mHeros) longest = std::max(longest, hero_card(unit).dump().size());
    EXPECT_LT(longest, kLongestCard);
}

TEST_F(HeroesTest, OnlyAHeroWhoJoinsIsRemembered) {
    without_mood();
    enter();
    open_tab();
    tap("BtnTeam");
    tap("lsts/?不倒的林墙/Itm5/icn");
    EXPECT_TRUE(find("newType"));
    tap("icnInf");
    EXPECT_TRUE(find("ScnRolePage"));  // not before one has seen who it is
    pass(0.6);
    tap("playsfx");
    EXPECT_TRUE(find("ScnRolePage"));  // he speaks
    tap("icnInf");
    EXPECT_EQ(getHeroAwardState(10306), -1);
    go_back();

    show_reward_window({{HeroDT{.mCfgID = 10306, .mColor = 3, .mCount = 1}}});
    EXPECT_TRUE(wait_for("newType"));
    EXPECT_EQ(getHeroAwardState(10306), 0);  // his reward waits in the collection
    pass(1);
    tap("icnInf");
    EXPECT_TRUE(close_rewards());
}

TEST_F(HeroesTest, RewardsWaitForNoHeroWhoIsClosedWithAllOtherWindows) {
    enter();
    show_reward_window({{HeroDT{.mCfgID = 10306, .mColor = 3, .mCount = 1}}});
    EXPECT_TRUE(wait_for("newType"));
    close_windows_over_hall();  // a battle begins that he had asked for before
    EXPECT_FALSE(is_reward_window_show());
}

TEST_F(HeroesTest, ABondAsksForItsMembersAndStrengthensThem) {
    without_mood();
    enter([&] { account.bonds.erase(3); });
    const auto attack = [] {
        QvBagHERO wolf = hero(kWolf);
        wolf.rebuild_props();
        return wolf.get_cur_atr(PROP_Attack);
    };
    const double before = attack();
    ASSERT_TRUE(open(SID_QYST));
    tap("listView/?狼王父子");
    tap("Button_11");
    EXPECT_TRUE(sees("罗格在雪地里"));
    go_back();
    EXPECT_TRUE(text("tip1/title").ends_with("(2/2)"));
    EXPECT_TRUE(getRedDotState(RID_QYST_308003, 3));
    tap("Button_14");
    EXPECT_TRUE(find("tip1/sweep"));
    EXPECT_GT(attack(), before);

    tap("Button_14");
    EXPECT_EQ(toast(), "条件不足");
    EXPECT_FALSE(dimmed("Button_14"));
    EXPECT_TRUE(text("tip2/title").ends_with("(1/2)"));
    EXPECT_EQ(account.bonds[3], 1);
    EXPECT_FALSE(getRedDotState(RID_QYST_308003, 3));
}

TEST_F(HeroesTest, ABondWhoseAnswerWasLostNamesThePriceOfItsNextLevel) {
    enter([&] { account.bonds.erase(3); });
    open(SID_QYST);
    tap("listView/?狼王父子");
    servers.push(JexFettersGet{.mFetters = {{3, 1}}});
    pass(0.2);
    EXPECT_TRUE(text("costItem/Label_25").starts_with("40/"));
}

}  // namespace
