#include "base/times.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_grid.h"
#include "common/hub/red_dot.h"
#include "player/bag_hero.h"
#include "protocol/mini_game.h"
#include "standin/bag.h"
#include "standin/double_reward/double_reward.h"
#include "standin/hero/changes.h"
#include "tables/double_reward/ids.h"
#include "tables/territory/bounties.h"
#include "tables/territory/ids.h"
#include "territory/cities/bounty_rules.h"
#include "territory/territory_news.h"
#include "territory/yields.h"
#include "tests/territory/land_test.h"

TEST_F(LandTest, YieldsFollowLevelAndGovernor) {
    enter();
    const JXCityCsv city{
        .mRecomAppoint = 1, .mAdditionRatio = {0.2, 0.35}, .mCityTax = {{ITM_MY_GOLD, 1000}, {kWarrant, 50}}};
    const struct {
        int32_t level;
        Governor governor;
        int32_t item;
        int64_t all, for_level, for_race;
    } cases[] = {{1, Governor::None, ITM_MY_GOLD, 1000, 100, 0},
                 {3, Governor::Any, ITM_MY_GOLD, 1400, 300, 0},
                 {3, Governor::OfItsRace, ITM_MY_GOLD, 1550, 300, 150},
                 {9, Governor::OfItsRace, kWarrant, 50, 0, 0},
                 {9, Governor::Any, ITM_MY_GEMS, 0, 0, 0}};
    for (const auto& told : cases) {
        const CityYield yield = get_city_yield(city, told.level, told.governor, told.item);
        EXPECT_EQ(std::tuple(whole_part(yield.mAll), whole_part(yield.mAddL), whole_part(yield.mAddR)),
                  std::tuple(told.all, told.for_level, told.for_race));
    }
    EXPECT_EQ(whole_percent(city.get_yield_more_ratio().mRatio3), 15);
    const std::pair<double, const char*> texts[] = {
        {9998, "9998/天"}, {9999, "416/时"}, {239976, "166/分"}, {14398560, "166/秒"}};
    for (const auto& [total, words] : texts) EXPECT_EQ(get_yield_str(total), words);
}

TEST_F(LandTest, ASummaryKeepsWhatItDoesNotTell) {
    enter();
    LandItemData& merchant = *getLandDataWithId(71007);
    merchant.setDetailInfo(TerritoryEventObj{.mState = EVENT_OPEN, .mRewardCount = 2, .mCoord = 1});
    for (const auto& [told, place] : {std::pair{2, 2}, {0, 1}, {-1, 1}, {3, 1}}) {
        merchant.setAbstractInfo(TerritoryEventObj{.mState = EVENT_OPEN, .mCoord = told});
        EXPECT_EQ(merchant.mRandomIndex(), place);
    }
    EXPECT_EQ(merchant.record<TerritoryEventObj>()->mRewardCount, 2);
    EXPECT_FALSE(merchant.has_details());
    merchant.setAbstractInfo(TerritoryEventObj{.mState = EVENT_INIT});
    merchant.setIsCapture(true);
    EXPECT_FALSE(merchant.is_captured());
}

TEST_F(LandTest, TheNextSiteIsNamedOnceAllThatAreHeldAreKnown) {
    enter();
    ask_for_sites(LAND_TYPE_MINE);
    pass(0.5);
    EXPECT_EQ(getMinPowerBuild(), 0) << "the mines don't tell which villages are held";
    ask_for_sites();
    pass(0.5);
    EXPECT_EQ(getMinPowerBuild(), 13301);
    getLandDataWithId(13301)->setIsCapture(true);
    sortUncaptureBuild();
    clearLandDataWithId(13301);
    sortUncaptureBuild();
    EXPECT_EQ(getMinPowerBuild(), 13302) << "what was taken once isn't named again";
}

TEST_F(LandTest, AVillageIsTakenAndRaised) {
    enter_land([&] { account.items[kCityPlans] = 5; });
    go_to(13301);
    EXPECT_TRUE(find("site_13301/recNode"));
    tap("Button_battle");
    fight(false);
    EXPECT_TRUE(find("Panel_challenge"));
    fight();
    EXPECT_FALSE(find("LandCityBox") || find("site_13301/recNode") || find("site_13301/powerNode"));
    EXPECT_EQ(text("Button_village/txt_count"), "5/12");
    EXPECT_EQ(getMinPowerBuild(), 13302);

    account.items[kCityPlans] = owned(kCityPlans);
    open_site(13301, "Button_up");
    await("Panel_up/Button_up");
    servers.trouble.late = 1;
    tap("Panel_up/Button_up");
    tap("Panel_up/Button_up");
    pass(1);
    EXPECT_EQ(asked<JxCityOpMsg>(), 1) << "the second level's price hadn't been shown";
    EXPECT_EQ(text("level_box/value"), "2/10");
    EXPECT_EQ(text("Label_levelAdd"), "等级加成：+20%(+1920/天)");
    EXPECT_EQ(text("cost"), "7|/5");
    servers.trouble.late = 0;
    tap("Panel_up/Button_up");
    pass(1);
    tap("Panel_up/Button_up");
    EXPECT_EQ(toast(), "道具不足");
}

TEST_F(LandTest, ACityWhoseVerdictIsLostIsHeldAllTheSame) {
    without_mood();
    enter_land();
    open_site(13301);
    servers.on([&](const BatMsgCSOver&) { land.cities[13301] = {.mLv = 1}; });
    tap("Button_challenge");
    pass(0.6);
    tap("btnStart");
    ASSERT_TRUE(wait_for("btnFast"));
    GetBattleWorld("batCpy")->ntf_debug_finish(true);
    const int games = asked<JexMygameGetInfo>();
    pass(12);
    EXPECT_EQ(text("Button_village/txt_count"), "5/12");
    EXPECT_GT(asked<JexMygameGetInfo>(), games) << "a castle opens some";
}

TEST_F(LandTest, ACityThatIsTakenBehindItsOpenWindowLooksAsIfOpenedAnew) {
    enter_land();
    const auto height = [] { return find("LandCityBox/frame")->size().h; };
    for (const int32_t city : {13101, 13301}) {
        open_site(city);
        land.cities[city].mLv = 1;  // as after a battle whose verdict was lost
        reconnect();
        pass(kSlowestNews);
        EXPECT_TRUE(find("Panel_up"));
        EXPECT_FALSE(find("LandCityBox/Image_race"));
        const float seen = height();
        tap_outside();
        open_site(city, "Button_up");
        EXPECT_EQ(seen, height());
        tap_outside();
    }
}

TEST_F(LandTest, AGovernorOfItsRaceRaisesACastlesYield) {
    enter_land();
    open_site(13101);
    fight();
    EXPECT_EQ(text("Button_city/txt_count"), "3/6");
    tap("Button_city");
    EXPECT_EQ(text("list/#2/tax_1"), "57600/天");
    tap("list/#2/Button_add");
    tap("races/btn_3");
    const int64_t hero = find_as<HeroGrid>("heroes")->seen().at(0);
    tap("hero_" + std::to_string(hero));
    EXPECT_TRUE(sees("种族英雄税收额外+15%"));
    servers.push(JxCityOpMsgAck{11101, TERRITORY_CITY_APPOINT, 0, {{hero}}});
    servers.push(JxCityOpMsgAck{13101, TERRITORY_CITY_APPOINT, 0, {}});
    pass(0.3);
    EXPECT_EQ(text("Button_leave"), "委任") << "another city's reply, and one that names nobody";
    tap("Button_leave");
    EXPECT_EQ(text("Button_leave"), "卸任");
    go_back();
    EXPECT_EQ(text("list/#2/tax_1"), "77760(+20160)/天");

    tap("list/#0/Button_add");
    EXPECT_EQ(std::ranges::count(find_as<HeroGrid>("heroes")->seen(), hero), 0);
    go_back();
    tap("list/#2/Image_icon");
    EXPECT_EQ(text("list/#3"), "城堡|1/1|城镇|0/1|村庄|0/2");
    tap("list/#2/Button_go");
    EXPECT_TRUE(wait_for("LordBuildDetail/heroNode"));
    EXPECT_TRUE(find("site_13101/captureNode"));
}

TEST_F(LandTest, AGovernorIsKnownThoughOnlyTheReplySaysSo) {
    enter_land();
    servers.on([this](const JxCityOpMsg& ask) {
        const bool comes = ask.mCityOptType == TERRITORY_CITY_APPOINT;
        land.cities[ask.mTerritoryId].mOwnerHeroID = comes ? ask.mOptParaList[0].mHeroLoginID : 0;
        return JxCityOpMsgAck{ask.mTerritoryId, ask.mCityOptType, 0, ask.mOptParaList};
    });
    open_site(11101, "Button_appoint");
    tap("hero_" + std::to_string(find_as<HeroGrid>("heroes")->seen().at(0)));
    tap("Button_leave"), pass(kSlowestNews);
    events().raise(MINE_REF_TERDT, {11101, LAND_TYPE_CITY});  // any news of the city
    EXPECT_EQ(text("Button_leave"), "卸任");
    tap("Button_leave");
    EXPECT_EQ(land.cities[11101].mOwnerHeroID, 0);
}

TEST_F(LandTest, WhoIsRefusedSeesWhatHeDidOnHisOtherDevice) {
    enter_land();
    open_site(11101, "Button_appoint");
    const std::vector<int64_t> heroes = find_as<HeroGrid>("heroes")->seen();
    tap("hero_" + std::to_string(heroes.at(0)));
    land.cities[11101].mOwnerHeroID = heroes.at(1);
    tap("Button_leave"), pass(kSlowestNews);
    EXPECT_EQ(text("Button_leave"), "卸任");
    go_back();

    open_site(21001);
    await("Button_dispatch");
    for (Miner& miner : account.of<TownMine>().miners) miner.mapId = 21002;
    tap("Button_dispatch"), pass(kSlowestNews);
    EXPECT_EQ(text("Label_allMiner"), "剩余矿工：0/7");
    tap_outside();

    tap("Button_taskTop"), pass(kSlowestNews);
    account.of<BountyBoard>().bounties.resize(1);
    account.of<BountyBoard>().bounties[0].task.mIsTaskEnd = BOUNTY_TAKEN;
    tap("ListView_4/#0/Button_getReward"), pass(kSlowestNews);
    EXPECT_TRUE(find("Label_noTask"));
    go_back();

    tap("Button_22"), pass(kSlowestNews);
    account.of<Peerage>().daily_taken = true;
    tap("Button_get"), pass(kSlowestNews);
    EXPECT_TRUE(dimmed("Button_get"));
    go_back();

    land.springs[31001].mState = SPRING_IN_USE;
    land.springs[31001].mCdTime = static_cast<int32_t>(now_seconds());
    open_site(31001), tap("Button_use"), pass(kSlowestNews);
    open_site(31001);
    EXPECT_EQ(text("Button_use"), "使用中");
}

TEST_F(LandTest, ABountyAtItsEndIsAskedForUntilItIsDone) {
    const auto now = static_cast<int32_t>(get_local_time());
    BountyState state = BOUNTY_RUNS;  // the server's clock is behind
    enter_land();
    servers.on([&](const JxGetTotalTaskMsg&) {
        return JxGetTotalTaskMsgAck{.mTaskList = {{1, 301, now - 48 * 3600, state}}, .mIsEnd = 1};
    });
    tap("Button_taskTop"), pass(1.5);
    EXPECT_EQ(text("ListView_4/#0/Label_40"), "已完成");
    EXPECT_FALSE(find("ListView_4/#0/Button_speed"));
    state = BOUNTY_DONE;
    EXPECT_TRUE(wait_for("ListView_4/#0/Button_getReward", 4));
}

TEST_F(LandTest, ABountyIsSentSpedUpAndClaimed) {
    enter_land([&] {
        account.of<BountyBoard>().bounties = {{{1, 301}}, {{2, 301}}};
        account.items[100009] = 1;
    });
    tap("Button_taskTop");
    pass(0.3);
    tap("ListView_4/#1/Button_dispatch");
    tap("LandCityDispatch/Button_dispatch");
    EXPECT_EQ(toast(), "未满足派遣需求");
    tap("LandCityDispatch/Button_oneKey");
    decompose(servers, {find_as<HeroNode>("selectHero")->getData().mDbID});  // on his other device
    EXPECT_TRUE(close_rewards());
    tap("LandCityDispatch/Button_oneKey");
    tap("LandCityDispatch/Button_dispatch");
    EXPECT_EQ(toast(), "派遣成功");
    EXPECT_TRUE(find("ListView_4/#0/Button_dispatch")) << "the same errand, but another bounty";
    EXPECT_EQ(text("Label_totalNum"), "12590");

    const int64_t gems = owned(ITM_MY_GEMS);
    tap("ListView_4/#1/Button_speed");
    confirm();
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 40);
    EXPECT_TRUE(getRedDotState(RID_LDXS_405000));
    tap("Button_oneKey");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(getRedDotState(RID_LDXS_405000));

    for (int most = 10; most > 0 && find("Label_free"); --most) tap("Button_refresh");
    EXPECT_FALSE(find("Label_free"));
    EXPECT_EQ(rows("ListView_4"), 5);
    change_item(servers, 100009, -1);  // the last one, of which the bag hears after the list
    pass(0.3);
    tap("Button_refresh");
    const int price = 20 / reward_factor(ACT_DOUBLE_ID2);
    EXPECT_EQ(box(), "是否花费" + std::to_string(price) + "钻石刷新当前任务");
    confirm();
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 40 - price);
    tap("Button_level");
    EXPECT_EQ(text("Label_title"), "2级");
}

TEST_F(LandTest, BountiesHaveAnOrderAndDemands) {
    enter();
    std::vector<int64_t> order;
    for (const auto& task : in_board_order({{1, 501, 0, BOUNTY_RUNS},
                                            {2, 301},
                                            {3, 201, 0, BOUNTY_DONE},
                                            {4, 601},
                                            {5, 601, 0, BOUNTY_TAKEN},
                                            {6, 9}}))
        order.push_back(task.mLogicID);
    EXPECT_EQ(order, (std::vector<int64_t>{3, 4, 2, 1}));
    EXPECT_EQ(get_speed_up_price(3601), 2 * get_speed_up_price(3600));

    const JXRwdTaskCsv task{.mRwdTaskGrade = 4, .mRwdTaskGradeNum = 2, .mRwdTaskRace = {{1, 2}, {3, 1}}};
    using Party = std::vector<BountyHero>;
    EXPECT_TRUE(task.is_met_by(Party{{1, 4}, {1, 4}, {3, 2}}));
    EXPECT_FALSE(task.is_met_by(Party{{1, 4}, {3, 4}, {5, 4}}));
    EXPECT_FALSE(task.is_met_by(Party{{1, 4}, {1, 3}, {3, 2}}));

    const JXRwdTaskCsv for_anybody{.mRwdTaskGrade = 4};
    QvBagHERO hero;
    hero.mColor = 4;
    EXPECT_EQ(check_quick_dispatch(for_anybody, {&hero}).size(), 1u);
    hero.mTerrtask = 1;
    EXPECT_TRUE(check_quick_dispatch(for_anybody, {&hero}).empty()) << "he is away";
}
