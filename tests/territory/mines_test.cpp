#include <set>

#include "base/random.h"
#include "common/hub/red_dot.h"
#include "protocol/territory_site.h"
#include "tables/player_tables.h"
#include "tables/territory/ids.h"
#include "territory/mines/crew.h"
#include "territory/mines/mine_ctrl.h"
#include "territory/territory_news.h"
#include "tests/territory/land_test.h"

namespace {

bool shares_nothing(const MinerCrew& crew) {
    for (const auto held : {&MinerAniObj::point, &MinerAniObj::road_out, &MinerAniObj::road_back}) {
        std::set<size_t> taken;
        for (const MinerAniObj& miner : crew.miners()) {
            if (miner.*held && !taken.insert(*(miner.*held)).second) return false;
        }
    }
    return true;
}

}  // namespace

TEST(MinerCrew, EverybodyComesHomeAndNobodyIsLost) {
    for (const int32_t at_first : {0, 1, 2, 6, 11}) {
        seed_random(static_cast<uint64_t>(at_first));
        MinerCrew crew(MinePlan::of_the_town(), at_first);
        for (const int32_t count : {at_first, 3, 9, 1}) {
            crew.set_count(count, true, count == 1);
            std::set<int> went_back;
            int home = 0;
            for (int tick = 0; tick < 900; ++tick) {
                home += crew.step(0.1);
                ASSERT_TRUE(shares_nothing(crew));
                for (const MinerAniObj& miner : crew.miners()) {
                    if (miner.state == MinerAniObj::ST_BACK) went_back.insert(miner.number);
                }
            }
            EXPECT_EQ(std::ssize(crew.miners()), count);
            EXPECT_EQ(std::ssize(went_back), count);
            EXPECT_GE(home, count);
        }
    }
}

TEST_F(LandTest, CoinsThatTheClientCountedGoWithTheCollection) {
    enter();
    MineModel mine;
    mine.initData(100, {{1, MINE_MID, 1000}, {2, MINE_MID, 50000}, {3, 21001, 0}});
    const CastleCsvMine& level = *get_castle_mine(1);
    for (int64_t now = 1001; now <= 1060; ++now) mine.updateMainMineCnt(now);
    EXPECT_EQ(mine.getCoinCnt(), 100 + level.mYield * (60 + 59) / 86400)
        << "however often it is counted; nothing for the future, or for who is away";
    mine.updateMainMineCnt(1000 + 900 * 86400);
    EXPECT_EQ(mine.getCoinCnt(), level.mReserves);
    mine.take_coins(100, 1000 + 900 * 86400);
    EXPECT_EQ(mine.getCoinCnt(), 0);
}

TEST_F(LandTest, AMineIsTakenAndManned) {
    enter_land();
    open_site(21003);
    fight();
    EXPECT_TRUE(find("site_21003/mineTopBg"));
    open_site(21003);
    tap("Button_callback");
    EXPECT_EQ(toast(), "暂无可召回矿工");
    tap("Button_dispatch");
    EXPECT_EQ(text("Label_curMiner"), "派遣矿工：5/5");
    EXPECT_EQ(text("JWAdd"), "爵位加成：+36000/天");
    tap("Button_dispatch");
    EXPECT_EQ(toast(), "无矿工可派遣");
    tap("slot_2");
    EXPECT_EQ(text("Label_allMiner"), "剩余矿工：1/7");
    tap_outside();
    EXPECT_FALSE(find("site_21003/mineTopBg"));
    EXPECT_TRUE(find("site_21003/mineSkel"));
}

TEST_F(LandTest, AMineThatIsTakenBehindItsOpenWindowIsNotFoughtForAgain) {
    enter_land();
    open_site(21003);
    EXPECT_TRUE(find("Button_challenge"));
    land.mines[21003] = {};  // as after a battle whose verdict was lost
    reconnect();
    pass(kSlowestNews);
    EXPECT_FALSE(find("Button_challenge"));
    open_site(21003);
    EXPECT_TRUE(find("LandMine"));
}

TEST_F(LandTest, ADoubleTapOnAMinesFlagStillShowsWhatItBrought) {
    enter_land();
    events().raise(EVN_FIND_BUILD, 21001), pass(1);
    const Node& flag = *find("site_21001/taxBaseNode");
    tap(flag), tap(flag);
    EXPECT_TRUE(wait_for("Panel_mine"));
    EXPECT_EQ(text("Panel_mine/Panel_reward1").find("暂无收益"), std::string::npos);
}

TEST_F(LandTest, TheTownsMineIsWorked) {
    enter();
    servers.on([](const JexMineInitSend&) { return JexMineInitResult{2}; });
    open(SID_MINE);
    pass(0.5);
    EXPECT_FALSE(find("MineUI"));
    EXPECT_EQ(get_ctrl_mine().model().getMineLv(), 17);
    servers.answer_as_usual<JexMineInitSend>();
    open(SID_MINE);
    ASSERT_TRUE(wait_for("MineUI"));
    pass(1.5);
    EXPECT_EQ(rows("yard/miners"), 5);

    tap("Image_reward");
    EXPECT_TRUE(close_rewards());
    EXPECT_LT(get_ctrl_mine().model().getCoinCnt(), 100);
    tap("Button_up");
    EXPECT_EQ(text("Label_level"), "18");

    const float lift = find("lift")->position().y;
    tap("mine_21002/Button_dispatch");
    EXPECT_LT(find("lift")->position().y, lift);
    EXPECT_EQ(text("mine_21002/Label_miners"), "1/4");
    EXPECT_EQ(get_ctrl_mine().model().getExpaMinerCnt(), 3);
    tap("Button_back");
    EXPECT_EQ(text("mine_21001/Label_miners"), "0/3");
    tap("Button_back");
    EXPECT_EQ(toast(), "暂无可召回矿工");
}

TEST_F(LandTest, MinesThatAreHeldComeFirstAlsoWhereTheServersSaySoLate) {
    enter();
    servers.on([](const JxGetLandAbstractMsg&) {});
    open(SID_MINE);
    ASSERT_TRUE(wait_for("MineUI"));
    servers.answer_as_usual<JxGetLandAbstractMsg>();
    ask_for_sites(LAND_TYPE_MINE);
    EXPECT_TRUE(wait_for("galleries/#0/working"));
    EXPECT_TRUE(find("galleries/#1/working"));
}

TEST_F(LandTest, AfterANightAsideTheMinesShowWhatHasBeenDug) {
    enter();
    open(SID_MINE);
    ASSERT_TRUE(wait_for("MineUI"));
    const std::string evening = text("mine_21001/Label_store");
    pass_time(servers, 8 * 3'600), reconnect();
    const std::string morning = text("mine_21001/Label_store");
    EXPECT_NE(morning, evening);
    pass_time(servers, 1'800), pass(60);
    EXPECT_NE(text("mine_21001/Label_store"), morning) << "nor does it stand still while he looks";
}

TEST_F(LandTest, NothingCallsToAMineAtItsTop) {
    enter([&] { account.of<TownMine>().level = 30; });
    open(SID_MINE);
    ASSERT_TRUE(wait_for("MineUI"));
    tap("Button_up");
    EXPECT_EQ(toast(), "等级已达上限");
    EXPECT_FALSE(getRedDotState(RID_MINE_305003));
}

TEST_F(LandTest, AMineWhoseRiseWasntAnsweredShowsItsNextPrice) {
    enter();
    open(SID_MINE);
    ASSERT_TRUE(wait_for("MineUI"));
    servers.on([this](const JexMineUpSend&) { ++account.of<TownMine>().level; });
    tap("Button_up");
    pass(14);
    EXPECT_EQ(text("Label_level"), "18");
}
