#include "battle/world/world.h"
#include "conveyor/battle_events.h"
#include "conveyor/messages.h"
#include "engine/progress.h"
#include "player/battle_bag.h"
#include "relic_run/model/run.h"
#include "tables/battle_config.h"
#include "tests/game_test.h"
#include "tests/tables/table_files.h"

namespace {

template <class... Fields>
std::string wire(Fields... fields) {
    std::string body;
    Stream stream = Stream::writer(body);
    stream(fields...);
    return body;
}

using ConveyorTables = TableFiles;

TEST_F(ConveyorTables, FloorsAndDealsStandInReverse) {
    write("tables/Conveyor/Config_CvyMap1.csv", "Row1,Row2,Row3,Row4,Row5\n0,0,12,0,0\n12,13,0,0,0\n");
    write("tables/Conveyor/Config_CvyField.csv", "FieldID,FieldEvent,DealKind\n12,1,2\n13,5,0\n");
    write("tables/Conveyor/Config_CvyDeal2.csv", "DealID,DealTime,CardKind\n1,2.5,1\n2,,4\n");
    load_all_conveyor_csv();

    const std::vector<CnyMapCsv> floors = load_conveyor_csv_nml(77);
    ASSERT_EQ(floors.size(), 2u);
    EXPECT_EQ(std::pair(floors[0].mSingle, floors[1].mSingle), std::pair(0, 3));
    EXPECT_TRUE(floors[0].get_cnymap_field(2)->get_card_deal().empty());
    const std::vector<QvCrdDeal> deals = floors[1].get_cnymap_field(3)->get_card_deal();
    ASSERT_EQ(deals.size(), 2u);
    EXPECT_EQ(std::tuple(deals[0].mDealID, deals[0].mDealTM, deals[1].mDealTM), std::tuple(2, 0.0, 2.5));
    clear_all_conveyor_csv();
    EXPECT_FALSE(get_conveyor_field(12));
}

struct Conveyor : GameTest, ConveyorRun {
    std::string done;

    Conveyor() {
        enter();
        table_of<QvCardCFG>().load_text("CardID,CardKind,UnitID,CardPool\n900001,1,10101,1\n900002,2,2001,1\n");
    }
    void note(const char* what, int64_t id) { done += what + std::to_string(id) + " "; }
    void add_to_card_pool(const QvCardCFG& card) override { note("add", card.mCardID); }
    void create_cny_card_view(const QvCardCFG&) override {}
    void reomve_card_from_all(int64_t card) override { note("remove", card); }
    void rebuild_card_pol() override { done += "rebuild "; }
    void push_out_cards(const CnyOutCard& card) override { note("place", card.mIdCard); }
    void remove_out_card(int32_t slot) override { note("clear", slot); }

    void apply(const std::string& body) {
        CnySCEvent results;
        ASSERT_TRUE(decode(body, results));
        results.apply_cny_events_param(*this);
    }
};

TEST_F(Conveyor, TheTableGoesBeforeThePlayersUnits) {
    const QvCardCFG printed = QvPolCard{.mIdCard = 900002, .mbRemove = 1}.make_local_card(true).value();
    EXPECT_TRUE(printed.is_born_format() && printed.is_card_lock() && !get_card_conveyor(900002)->is_card_lock());
    const QvPolCard leader{.mIdCard = get_battle_bag().get_unit_by_kind(2)->get_db_id()};
    EXPECT_FALSE(leader.make_local_card(true).value().is_born_format());
    EXPECT_FALSE(leader.make_local_card(false));
    EXPECT_FALSE(get_card_conveyor(900001)->get_unit_props({}, {}).value().mHeroAb);
    EXPECT_EQ(get_card_pool(1).size(), 2u);
}

TEST_F(Conveyor, ARefusedRoomStillAppliesItsResults) {
    std::optional<RoomResultNews> heard;
    const Subscription ear = events().on(EVN_MSG_758, [&](const RoomResultNews& news) { heard = news; });
    const std::string card = wire(int64_t{900001}, uint8_t{1}, uint8_t{1}, uint8_t{0}),
                      slot = wire(int64_t{5}, 0, uint8_t{4});
    mfreeNum = 2;
    apply(wire(0, 5, 9, 6, 12, -4, 13, 25, 99, 10, 1, 1) + card + wire(11, 0, 1) + card + wire(14, 0, 1) + slot +
          wire(7, 2));
    EXPECT_EQ(done, "add900001 remove900001 rebuild clear4 ");
    EXPECT_EQ(std::pair(mfreeNum, mHpCoef), std::pair(0, 0.25));
    EXPECT_TRUE(sees("操作失败") && heard && heard->mRltOP == 9 && (heard->at == RoomAt{7, 2}));

    for (const int energy : {0, 1}) {
        apply(wire(0, 3, 0, 1, 10, energy, 1, 1)), pass(0.2);
        EXPECT_EQ(asked<CnyCSCardOut>(), energy);
    }
}

TEST(ConveyorMessages, HaveTheirOwnBodiesUnderTheRunsIds) {
    MessageCatalogue all;
    RegPacketConveyor(all);
    EXPECT_EQ(all.all().size(), 19u);
    CnyCSSubCrd report;
    report.add_submit_card(7, 2, 300);
    EXPECT_EQ(encode(report), wire(1, int64_t{7}, 300, uint8_t{2}));
    EXPECT_EQ(encode(CnySCReset{}).size() + 8, encode(QvYJSCReset{}).size());
}

/// A scene that notes what its events ask of it.
struct Scene final : ChoiceBattle {
    Progress waves, boss, life;
    Node marks;
    BattleWorld& world = *CreateBattleWorld(BAT_KND_YJ, "choice");
    std::string done;

    Scene() { wave = &waves, bossHP = &boss, BarHP = &life, hpSeg = &marks; }
    ~Scene() { world.destroy_battle_world(); }
    BattleWorld& get_world_cpp() override { return world; }
    void ref_mp_prog(int32_t object) override { done += "energy" + std::to_string(object) + " "; }
    void show_castle_damage(const CsvEffCastle*, bool shown) override { done += shown ? "stands " : "ruin "; }
    void send_choice_over(BattleOutcome result, const BattleTotals& statistics) override {
        done += "over" + std::to_string(result) + "," + std::to_string(statistics.mMyKill) + " ";
    }
    void exit_choice_battle() override { done += "exit "; }
    void leave_battle() override { done += "leave "; }
};

struct ChoiceBattleEvents : GameTest {
    ChoiceBattleEvents() { enter(); }
};

TEST_F(ChoiceBattleEvents, TheWorldMovesTheSceneUntilItsEnd) {
    Scene scene;
    const auto calls = reg_yij_bat_cpp_evn();
    const auto tell = [&](const BattleNews& news) { calls.at(event_of(news))(news, scene); };
    tell(WaveNews{0.25, 0});
    EXPECT_EQ(scene.waves.percent(), 75);
    EXPECT_TRUE(scene.boss.visible());
    tell(BossLifeNews{0});
    EXPECT_FALSE(scene.boss.visible() || scene.marks.visible());
    tell(OwnCastleNews{40});
    EXPECT_EQ(scene.life.percent(), 40);
    tell(KillNews{7});
    EXPECT_EQ(scene.mKilled, 7);
    FinishNews decided{BATTLE_RESULT_WIN};
    decided.totals.mMyKill = 7;
    for (const BattleNews& news : {BattleNews(EnergyNews{3}), BattleNews(decided), BattleNews(EndNews())}) tell(news);
    EXPECT_EQ(scene.done, "stands energy3 over1,7 exit ");
}

TEST_F(ChoiceBattleEvents, TheWavesStartOnceAndTheirFightersAreCounted) {
    QvYJBATEvn later(1), now(0);
    EXPECT_EQ(now.get_evn_id(), later.get_evn_id() + 1);
    EXPECT_TRUE(now.update_event(0) && !later.update_event(0.6) && later.update_event(0.6));

    Scene scene;
    scene.world.create_battle_obj(true, 10101)->apply_obj_init(OBJ_ST_IDLE);
    const auto start = create_yj_evn_wave(0.5, scene);
    EXPECT_TRUE(!start->update_event(0.4) && scene.world.is_world_stop());
    EXPECT_TRUE(start->update_event(0.4) && !scene.world.is_world_stop());
    pass(1);
    reg_yij_bat_cpp_evn().at(BEID_BAT_INF)(RecordsNews(), scene);
    EXPECT_EQ(std::pair(scene.mBatInfA.size(), scene.mBatInfB.size()), std::pair(size_t{1}, size_t{0}));
    EXPECT_GT(scene.mRunTM, 0);
}

}  // namespace
