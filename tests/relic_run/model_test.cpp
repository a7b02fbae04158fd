#include "base/log.h"
#include "relic_run/model/run.h"
#include "tables/growth.h"
#include "tables/hero_grade.h"
#include "tables/property.h"
#include "tests/game_test.h"

namespace {

std::vector<JYMapCsv> full_floors(size_t count) { return {count, JYMapCsv{.mMapItem = {1, 1, 1, 1, 1}}}; }

/// The states of the lowest floors by their numbers, a word a floor.
std::string states_of(const RunProgress& progress, int32_t floors) {
    std::string text;
    for (int32_t floor = 1; floor <= floors; ++floor) {
        for (int32_t room = 1; room <= 5; ++room) text += std::to_string(progress.get_room_option({floor, room}));
        if (floor < floors) text += ' ';
    }
    return text;
}

TEST(RunProgress, StatesFollowFromTheSavedRooms) {
    const struct {
        const char *saved, *states, *saved_again;
        int32_t floor, room, percent;
    } cases[] = {
        {"", "22222 11111 11111", "", 1, 3, 0},
        {"3,4|", "66466 11111 11111", "3,4|", 1, 3, 0},
        {"2,5|3|", "66566 85668 22277", "2,5|3|", 3, 2, 20},
        {"2,4|3|", "66566 74667 11111", "2,4|3|", 2, 3, 10},
        {"5,5|", "66665 77722 11111", "5,5|", 2, 5, 10},
        {"1,5", "56666 22777 11111", "1,5|", 2, 1, 10},
        // Of broken ones the floors below the fault count
        {"9,5|3|", "66566 72227 11111", "3,5|", 2, 3, 10},
        {"2,5|3||2|", "66566 72227 11111", "3,5|", 2, 3, 10},
        {"2|3|", "66566 72227 11111", "3,5|", 2, 3, 10},
        {"x,y|-1|", "22222 11111 11111", "", 1, 3, 0},
    };
    for (const auto& is : cases) {
        SCOPED_TRACE(is.saved);
        const RunProgress progress(full_floors(10), is.saved);
        EXPECT_EQ(states_of(progress, 3), is.states);
        EXPECT_EQ(progress.saved_rooms(), is.saved_again);
        EXPECT_EQ(std::tuple(progress.get_cur_floor(), progress.get_cur_room(), progress.percent()),
                  std::tuple(is.floor, is.room, is.percent));
    }
}

TEST(RunProgress, KeepsToItsMapAndFollowsAServerThatIsBehind) {
    RunProgress progress(full_floors(3), "3,5|3|3|3|3|");
    EXPECT_TRUE(progress.is_cleared());
    for (const RoomAt outside : {RoomAt{4, 3}, {0, 1}, {1, 6}})
        EXPECT_FALSE(progress.set_room_op_sta(outside, YJI_OP_PASS));

    EXPECT_TRUE(progress.set_room_op_sta({1, 1}, YJI_OP_PASS));
    EXPECT_EQ(states_of(progress, 3), "56666 22777 11111");
    EXPECT_FALSE(progress.set_room_op_sta({3, 1}, YJI_OP_RUN));  // it would leave a gap
}

struct RunModel : GameTest {
    static constexpr int64_t kWhetstone = 810001, kLamp = 810014, kCurse = 810017, kArcher = 810101, kLeader = 810111;
    RelicRun run;

    RunModel() {
        enter();
        run.update_yij_data({.mCasleLv = 10, .mHeroLv = 30, .mColorH = 5, .mLeadLv = 50, .mfreeN = 2});
    }
    static QvYJPolCrd record(int64_t card, double life = 1, uint8_t out = 0) {
        return {card, CRD_FRM_SYS, 0, out, life};
    }
    RoomGains apply(RelicRoomResult result) {
        return run.apply_yij_events_param({.mCodeEvn = 1, .mParaEvn = {result}});
    }
    double life_of(int64_t card) const { return run.pool().get_yij_card(card)->mPerHP; }
    bool fights(int64_t card) const {
        return std::ranges::count(run.pool().fit_for_battle(OBJT_HERO), card, &QvYJCardCFG::mCardID) == 1;
    }
};

TEST_F(RunModel, TheCastleBeginsABattleWithItsWoundsAndItsBonus) {
    const auto full = static_cast<double>(get_castle_life_value(10));
    const struct {
        double life, bonus, expected;
    } cases[] = {{full / 2, 0.2, full * 0.7},
                 {full / 2, 0.6, full},
                 {full / 2, -0.9, 1},
                 {0.5, 0.9, 0},
                 {-99, 0, 0},
                 {-100, 0, full},
                 {-250, -0.25, full * 0.75}};
    for (const auto& is : cases)
        EXPECT_NEAR(RunCastle(10, is.life, is.bonus, 0).run_hp(), is.expected, 1e-6) << is.life;

    RunCastle castle(10, full, 0, 2);
    castle.set_share_left(0.6 / castle.get_castle_max_hp());
    EXPECT_EQ(castle.get_castle_server_hp(), 0);
    castle.reset_castle_life(3);
    EXPECT_NEAR(castle.run_hp(), full * 1.3, 1e-6);
}

TEST_F(RunModel, CardsTakeTheRunsLevelsAndNoRunInheritsWounds) {
    const int64_t own = account.heroes.front().mLogicId, other = account.heroes.back().mLogicId;
    run.take(QvYJSCCrdPol{{record(kArcher, 0), {own, CRD_FRM_BAG, 0, 0, 0.4}, {999'999'999, CRD_FRM_BAG}}, 0});
    EXPECT_FALSE(fights(other));
    run.take(QvYJSCCrdPol{{record(kArcher, 1), record(kLeader)}, 1});
    EXPECT_TRUE(fights(other) && fights(own) && !fights(kArcher));
    EXPECT_EQ(life_of(own), 0.4);
    EXPECT_EQ(run.pool().get_yij_card(kLeader)->get_inf_grade(), get_unit_grade(GRADE_UNT_LEAD, 50));

    run.update_yij_data({.mHeroLv = 30, .mColorH = 5});
    EXPECT_FALSE(run.take(QvYJSCCardSel{7, kArcher}) || fights(kArcher));
    run.take(QvYJSCCardSel{0, kArcher});
    ASSERT_TRUE(fights(kArcher));
    const QvBagHERO unit = run.pool().get_yij_card(kArcher)->build_bag_hero(5).value();
    EXPECT_EQ(std::tuple(unit.get_pvp_level(), unit.mColor, unit.mbSelf), std::tuple(35, 6, false));
}

TEST_F(RunModel, EveryResultOfARoomIsAppliedWhateverItsCode) {
    run.take(QvYJSCCrdPol{{record(810101, 0), record(810102, 0.5), record(810103, 0.9), record(kLeader, 0.5)}, 1});
    run.set_castle_share(0.5);
    apply(MsYiJHpEvnRLT{20, 30});
    apply(MsYiJCaveRLT{13, MsYiJCaveCastleHpRLT{-10}});
    EXPECT_EQ(std::tuple(life_of(810101), life_of(810102), life_of(810103), life_of(kLeader)),
              std::tuple(0, 0.8, 1, 0.5));
    EXPECT_NEAR(run.castle().share(), 0.6, 1e-9);

    const LogCapture log;
    apply(MsYiJHeroBackRLT{{record(810101, 1.3), record(5)}});
    EXPECT_EQ(life_of(810101), 1);
    apply(MsYiJHeroBackRLT{{record(810999)}});
    EXPECT_TRUE(log.has("[lostLocal]"));

    apply(MsYiJCaveRLT{12, MsYiJCaveRelifeRLT{-4}});
    EXPECT_EQ(run.free_revives(), 0);
    EXPECT_TRUE(apply(MsYiJBoxEvnRLT{}).items.empty());

    const auto cards = {record(kWhetstone), record(kLamp), record(kCurse), record(810999)};
    EXPECT_EQ(apply(MsYiJCaveRLT{10, MsYiJCaveCardRLT{1, cards}}).cards.size(), 3u);
    apply(MsYiJCaveRLT{11, MsYiJCaveCardRLT{0, {record(kLamp)}}});
    EXPECT_EQ(run.pool().get_props_used().size(), 2u);
    std::vector<int64_t> listed;
    for (const auto* card : run.pool().get_all_yj_prop_cards()) listed.push_back(card->mCardID);
    EXPECT_EQ(listed, (std::vector{kCurse, kLamp, kWhetstone}));
}

TEST_F(RunModel, AReviveFreesThePlayersOwnAtOnceAndTheRunsCardsWithTheNextRebuild) {
    const int64_t own = account.heroes.front().mLogicId;
    run.take(QvYJSCCrdPol{{record(kArcher, 0, 1), {own, CRD_FRM_BAG, 0, 1, 0}}, 1});
    EXPECT_FALSE(run.take(QvYJSCBuyTicket{.mSubResult = 12}) || fights(own));
    EXPECT_TRUE(run.take(QvYJSCBuyTicket{0, 1, 5}) && fights(own) && !fights(kArcher));
    apply(MsYiJCaveRLT{10, MsYiJCaveCardRLT{0, {}}});
    EXPECT_TRUE(fights(kArcher));
}

TEST_F(RunModel, TheCheckerKeepsTheRoomsOfTheLastGoodRecord) {
    QvYJCheck check;
    const auto told = [&check](const QvYJSvrInf& record, int32_t reset_flag) {
        return check.update_yij_data(record, reset_flag) == RunFault::None;
    };
    EXPECT_FALSE(check.try_close_yji());
    EXPECT_TRUE(told({.mRomInf = "3,5|3|2|2|1|2|3|3|3|3|3|3|", .mBoxInf = "810001|"}, 0) && check.try_close_yji());
    EXPECT_TRUE(!told({.mCasleLv = 0, .mCaveID = 4}, 0) && check.try_close_yji() && check.has_yj_prize());
    EXPECT_EQ(check.cave(), 4);  // the rest is taken from it
    EXPECT_TRUE(!told({.mCasleLv = 0}, 1) && !check.try_close_yji());
}

}  // namespace
