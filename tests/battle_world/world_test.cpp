#include "battle/world/world.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "battle/world/borns.h"
#include "content.h"
#include "engine/schedule.h"
#include "tables/battle_copy.h"
#include "tables/growth.h"
#include "tables/load_steps.h"

namespace {

struct WorldTest : testing::Test {
    static void SetUpTestSuite() {
        use_game_content();
        load_all_tables();
    }
    static void TearDownTestSuite() { renew_session(); }
    ~WorldTest() override { clear_battle_worlds(); }

    std::vector<int32_t> events;  // those that every battle has
    int32_t result = -1;
    std::function<void(int32_t)> then;

    BattleWorld* make(int32_t kind = BAT_KND_MAIN) {
        BattleWorld* world = CreateBattleWorld(kind, "test");
        world->set_seed(5);
        world->attach_event_call([this](int32_t event, double, double second, const std::string&) {
            if (event == BEID_BAT_FINISH) result = static_cast<int32_t>(second);
            if (event != BEID_UPDATE_MP && event != BEID_WAVE_TIME && event != BEID_HIT_NUM) events.push_back(event);
            if (then) then(event);
        });
        return world;
    }
    static BattleObj* add_hero(BattleWorld& world, int32_t unit, int32_t slot) {
        BattleObj* hero = world.create_battle_obj(true, unit);
        hero->change_flag(true, BOF_GOD);
        hero->set_place_slot(slot);
        hero->initPosition({180.f * static_cast<float>(slot), 560});
        hero->apply_obj_init(OBJ_ST_IDLE);
        return hero;
    }
    static void start(BattleWorld& world, double clock = 180) {
        world.prepaire_battle_world("battle/");
        world.set_battle_clock(clock);
        world.push_wave_item(0, 30001, 5, 100, "", "1");
        world.prepaire_battle_end();
        world.start_world_ctrl();
        world.start_battle_world();
    }
    static void run(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) tick_schedules(1 / 60.);
    }
};

TEST_F(WorldTest, TellsItsEndInTheOrderThatHostsRelyOn) {
    BattleWorld* world = make();
    Node scene;
    world->attach_battle_scene(&scene);
    const int32_t hero = add_hero(*world, 10407, 3)->get_obj_id();
    add_hero(*world, 10306, 4);
    world->stop_battle_world();  // every preparation does, and nobody must hear of it
    EXPECT_TRUE(events.empty());

    std::string told;
    world->get_battle_obj(hero)->attach_event_call(
        [&](const std::string& event, const std::string& text) { told += event + " " + text + " "; });
    start(*world);
    EXPECT_EQ(world->get_battle_obj(hero)->get_obj_id(), hero);
    run(90);
    EXPECT_EQ(result, static_cast<int32_t>(BattleResult::win));
    EXPECT_EQ(events, (std::vector<int32_t>{BEID_SHOW_COEF, BEID_START_TIME, BEID_WILL_END, BEID_BAT_INF,
                                            BEID_BAT_FINISH, BEID_SHOW_OVER, BEID_BAT_END}));
    EXPECT_TRUE(told.starts_with("ShowMP 1 ")) << told;
    EXPECT_EQ(world->get_batinf_count(true), 2);
    EXPECT_GT(world->get_batinf_data(1).mComNum, 0);
    EXPECT_EQ(world->get_batinf_data(7).mUnitID, 0);
}

TEST_F(WorldTest, StoppingTellsTheWholeEndAtOnceAlsoFromInsideAnEvent) {
    BattleWorld* world = make();
    add_hero(*world, 10407, 3);
    then = [&](int32_t event) {
        if (event == BEID_START_TIME) world->stop_battle_world();
    };
    start(*world);
    run(1);
    EXPECT_EQ(result, static_cast<int32_t>(BattleResult::left));
    EXPECT_EQ(events.back(), BEID_BAT_END);
    EXPECT_TRUE(world->is_world_stop());

    // A pause holds the fight but isn't a stop, and a new start lifts it.
    then = nullptr;
    start(*world);
    run(2);
    world->pause_battle_world(true);
    const double paused_at = world->get_run_time();
    run(2);
    EXPECT_EQ(world->get_run_time(), paused_at);
    EXPECT_FALSE(world->is_world_stop());
    world->resart_battle_world();
    add_hero(*world, 10407, 3);
    start(*world);
    run(2);
    EXPECT_GT(world->get_run_time(), 1);
}

TEST_F(WorldTest, AnyEventMayEndTheWorld) {
    for (const int32_t last : {BEID_START_TIME, BEID_BAT_INF, BEID_BAT_FINISH, BEID_SHOW_OVER, BEID_BAT_END}) {
        events.clear();
        BattleWorld* world = make();
        auto scene = std::make_unique<Node>();
        world->attach_battle_scene(scene.get());
        add_hero(*world, 10407, 3);
        then = [&](int32_t event) {
            if (event != last) return;
            clear_battle_worlds();
            scene.reset();
        };
        start(*world, 2);
        run(10);
        EXPECT_EQ(GetBattleWorld("test"), nullptr);
        EXPECT_EQ(events.back(), last);
    }
}

TEST_F(WorldTest, UnitsOutliveTheSceneThatShowedThem) {
    BattleWorld* world = make();
    auto scene = std::make_unique<Node>();
    world->attach_battle_scene(scene.get());
    BattleObj* hero = add_hero(*world, 10407, 3);
    const int32_t id = hero->get_obj_id();
    world->attach_battle_scene(nullptr);
    EXPECT_EQ(world->get_battle_obj(id), hero);
    world->attach_battle_scene(scene.get());
    start(*world);
    run(3);
    scene.reset();  // without a word
    run(3);
    EXPECT_FALSE(world->get_battle_obj(id));
    EXPECT_GT(world->get_run_time(), 5);
}

TEST_F(WorldTest, TowerDefenceTellsWhatHappensOnItsMap) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("tower" + std::to_string(getpid()));
    write_file(folder / "map.tds", R"({"points": [{"Type": 1, "Name": "gate", "x": 540, "y": 900, "route": "road"},
        {"Type": 3, "Name": "hill", "x": 300, "y": 500}, {"Type": 4, "Name": "end", "x": 540, "y": 300}],
        "routes": {"road": [[540, 900], [540, 300]]}, "ground": [[0, 0, 240, 240, 200]]})");
    write_file(folder / "waves.csv", "WaveTime,UnitGroup,UnitNum,Born\n0,30002,2,gate\n9,30002,1,gate\n");
    resource_files().add_folder(folder);

    std::string told;
    BattleWorld* world = CreateBattleWorld(BAT_KND_TOWERD, "TowerdBAT");
    world->set_bat_mode(BMODE_TOWER);
    world->attach_event_call([&](int32_t event, double, double second, const std::string& text) {
        if (event == BEID_TD_BAT) told += (*Json::parse(text))["TdOpt"].text() + " ";
        if (event == BEID_BAT_FINISH) result = static_cast<int32_t>(second);
    });
    Node scene;
    world->prepaire_battle_world("");
    ASSERT_TRUE(world->load_td_scene(&scene, "map.tds", "waves.csv"));
    EXPECT_EQ(world->get_td_points().list().size(), 3u);
    EXPECT_EQ(world->get_max_wave(), 2);
    EXPECT_EQ(world->get_logic_value({100, 100}), 200);
    world->set_moveY(true, 20);
    world->set_battle_clock(3600);
    world->start_battle_world();
    run(1);
    world->touch_event_handler(TouchPhase::Ended, {310, 480});
    BattleObj* hero = world->create_battle_obj(true, 10306);
    run(6);
    hero->initPosition({300, 500});
    hero->apply_obj_init(OBJ_ST_IDLE);
    hero->change_flag(true, BOF_GOD);
    BattleObj* barracks = world->create_battle_obj(true, 8008);
    barracks->initPosition({300, 520});
    barracks->apply_obj_init(OBJ_ST_IDLE);
    barracks->set_gather_pos({450, 520});
    BattleObj* horn = world->create_battle_obj(true, 50012);  // calls the army that it is told
    horn->add_temp_prop(PROP_CallId, 4001);
    horn->add_temp_prop(PROP_MaxHP, 777);
    horn->push_call_off({0, 30});
    horn->initPosition({600, 500});
    horn->apply_obj_init(OBJ_ST_IDLE);
    run(1);
    int soldiers = 0;
    for (const Fighter& fighter : world->sim().field.fighters) {
        if (!fighter.fights() || fighter.master != horn->get_obj_id()) continue;
        ++soldiers;
        EXPECT_EQ(world->sim().field.plan(fighter).unit, 4001);
        EXPECT_EQ(fighter.max_hp(), 777);
    }
    EXPECT_EQ(soldiers, 3);
    run(60);
    EXPECT_NE(told.find("BuildPNT"), std::string::npos) << told;
    EXPECT_TRUE(told.starts_with("ShowPNT ShowPNT ShowPNT ShowPNT EnableWave ClickPNT EscapeTd EscapeTd ")) << told;
    EXPECT_NE(told.find("DropTd"), std::string::npos) << told;
    EXPECT_EQ(result, static_cast<int32_t>(BattleResult::win));
    resource_files().remove_folder(folder);
    std::filesystem::remove_all(folder);
}

TEST_F(WorldTest, NeitherSpeedNorPausesNorWhoWatchesChangeTheFight) {
    const auto play = [&](double speed, double frame, bool watched) {
        BattleWorld* world = make();
        Node scene;
        if (watched) world->attach_battle_scene(&scene);
        add_hero(*world, 10407, 3);
        start(*world, 60);
        world->set_fast_mode(speed);
        for (int i = 0; i < 20000 && !world->is_world_stop(); ++i) {
            if (watched) world->pause_battle_world(i % 7 == 0);
            tick_schedules(frame);
        }
        const QvBatInf hero = world->get_batinf_data(1);
        const std::string outcome = std::to_string(world->get_run_time()) + " " + std::to_string(hero.mComDmg) + " " +
                                    std::to_string(hero.mSklDmg) + " " + std::to_string(hero.mComNum);
        clear_battle_worlds();
        return outcome;
    };
    const std::string once = play(1, 1 / 60., false);
    EXPECT_EQ(play(2, 1 / 60., true), once);
    EXPECT_EQ(play(1, 1 / 24., true), once);
}

TEST_F(WorldTest, WhoComesWoundedStartsWounded) {
    BattleWorld* world = make();
    BattleObj* castle = world->create_battle_obj(true, CASTLE_UNIT);
    castle->add_temp_prop(PROP_MaxHP, 1000);
    castle->add_temp_prop(PROP_HpPer, 0.4);
    castle->apply_obj_init(OBJ_ST_IDLE);
    start(*world);
    EXPECT_DOUBLE_EQ(castle->get_obj_prop(PROP_HpPer), 0.4);
    int32_t told = 0;
    world->attach_event_call([&](int32_t event, double, double second, const std::string&) {
        if (event == BEID_CASTLE1 && !told) told = static_cast<int32_t>(second);
    });
    run(0.1);
    EXPECT_EQ(told, 40);
}

TEST_F(WorldTest, LeadersAndArmiesEnterAsTheirRecordsSay) {
    BattleWorld* world = make();
    BattleObj* onlooker = world->create_battle_obj(true, 4001);
    onlooker->add_temp_prop(PROP_SlotIdx, 201);
    onlooker->apply_obj_init(OBJ_ST_VIEW);
    const int32_t id = onlooker->get_obj_id();
    start(*world);
    world->pause_battle_world(true);  // they come all the same
    world->enter_army(R"({"mbSelf":true,"mCount":3,"mUnit":4001,"mform":1,"mEnter":1,"mCurLv":5,"mPlace":{"x":0,"y":0},
        "mViewG":201,"mbOffZ":true,"mbLife":true,"mProps":[{"mID":101,"mVal":500},{"mID":102,"mVal":7}],
        "mAtrEx":[{"mGroup":"templeStar","mAtrs":"101,100,2,0|"}]})");
    world->enter_army("{}");
    world->enter_army("nonsense");
    EXPECT_FALSE(world->sim().field.find(id));
    int soldiers = 0;
    for (const Fighter& fighter : world->sim().field.fighters) {
        if (!fighter.fights()) continue;
        ++soldiers;
        EXPECT_EQ(fighter.max_hp(), 600);
        EXPECT_TRUE(fighter.has(BOF_RELIFE));
    }
    EXPECT_EQ(soldiers, 3);

    const auto borns = create_born_data("yzj/my11");  // where scenes put soldiers by hand
    ASSERT_TRUE(borns);
    EXPECT_EQ(borns->get_born_count(), 10);
    EXPECT_EQ(borns->get_born_center(), (Vec2{540, 870}));
    EXPECT_EQ(borns->get_born_point(1), (Vec2{540, 900}));
    EXPECT_FALSE(create_born_data("yzj/42424242"));
}

TEST_F(WorldTest, ACopyOpensWithItsShowAndThenItsWaves) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("show" + std::to_string(getpid()));
    write_file(folder / "tables/cfgPVE/waves/show.csv",
               "WaveTime,UnitGroup,UnitNum,Percent,WaveLayout\n1,30001,2,10,\n");
    write_file(folder / "castle.csv", "WaveTime,UnitGroup,UnitNum\n0,6001,1\n3,30001,1\n");
    resource_files().add_folder(folder);
    BattleWorld* world = make();
    world->create_battle_obj(true, CASTLE_UNIT)->apply_obj_init(OBJ_ST_IDLE);
    int32_t castle = 0;
    world->attach_event_call([&](int32_t event, double, double second, const std::string&) {
        if (event == BEID_CASTLE2) castle = static_cast<int32_t>(second);
    });
    world->prepaire_battle_world("battle/");
    CopyBatCsv copy;
    copy.mShowFile = "show";
    push_show_monster(copy, 34, *world);
    world->push_wave_ctrl(1, 0, "castle.csv");
    world->start_battle_world();
    run(2);
    EXPECT_EQ(world->sim().waves.come(), 4);  // two for each digit
    EXPECT_EQ(castle, 0);
    run(7);
    EXPECT_EQ(castle, 100);  // a castle among the waves is the enemy's
    run(3);
    EXPECT_EQ(world->sim().waves.come(), 6);
    resource_files().remove_folder(folder);
    std::filesystem::remove_all(folder);
}

TEST_F(WorldTest, AttributesComeInGroupsThatReplaceEachOther) {
    BattleWorld* world = make();
    BattleObj* hero = add_hero(*world, 10101, 1);
    const double life = hero->get_obj_prop(PROP_MaxHP);
    hero->push_expend_atr("Artif6", "101,100,2,0|102,5,2,0|");
    hero->update_obj_props();
    EXPECT_NEAR(hero->get_obj_prop(PROP_MaxHP), life + 100, 1e-6);
    hero->remove_expend_atr("Artif6");
    hero->push_expend_atr("Artif6", "101,50,2,0");
    hero->update_obj_props();
    EXPECT_NEAR(hero->get_obj_prop(PROP_MaxHP), life + 50, 1e-6);
    EXPECT_GT(world->get_heroes_supply().mAddHP, 0);
    EXPECT_EQ(world->release_active_skill(hero->get_obj_id()), 1);
    EXPECT_EQ(world->release_active_skill(99), 1);
    EXPECT_FALSE(world->create_battle_obj(true, 4242));
}

}  // namespace
