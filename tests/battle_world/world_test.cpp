// The run of a world, and what it tells of it.

#include <filesystem>

#include "battle/world/borns.h"
#include "engine/picture_file.h"
#include "tables/battle_copy.h"
#include "world_fixture.h"

namespace {

TEST_F(WorldTest, TellsItsEndInTheOrderThatHostsRelyOn) {
    BattleWorld* world = make();
    Node scene;
    world->attach_battle_scene(&scene);
    const int32_t hero = add_hero(*world, 10407, 3)->get_obj_id();
    add_hero(*world, 10306, 4);
    world->stop_battle_world();  // every preparation does, and nobody must hear of it
    EXPECT_TRUE(events.empty());

    start(*world);
    EXPECT_EQ(world->get_battle_obj(hero)->get_obj_id(), hero);
    run(90);
    EXPECT_EQ(result, static_cast<int32_t>(BattleResult::win));
    EXPECT_EQ(events, (std::vector<int32_t>{BEID_SHOW_COEF, BEID_START_TIME, BEID_WILL_END, BEID_BAT_INF,
                                            BEID_BAT_FINISH, BEID_SHOW_OVER, BEID_BAT_END}));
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

    // A pause holds the fight but isn't a stop.
    then = nullptr;
    start(*world);
    run(2);
    Subscription pause = world->hold_still();
    const double paused_at = world->get_run_time();
    run(2);
    EXPECT_EQ(world->get_run_time(), paused_at);
    EXPECT_FALSE(world->is_world_stop());
    pause.end();
    world->resart_battle_world();
    add_hero(*world, 10407, 3);
    start(*world);
    run(2);
    EXPECT_GT(world->get_run_time(), 1);
}

TEST_F(WorldTest, AnyEventMayStopRestartOrDestroyTheWorld) {
    const std::vector<int32_t> ending{BEID_WILL_END, BEID_BAT_INF, BEID_BAT_FINISH, BEID_SHOW_OVER, BEID_BAT_END};
    enum Deed { stop, restart, destroy };
    for (const int32_t moment : {BEID_SHOW_COEF, BEID_START_TIME, BEID_WAVE_TIME, BEID_CASTLE1, BEID_UPDATE_MP,
                                 BEID_WILL_END, BEID_BAT_INF, BEID_BAT_FINISH, BEID_SHOW_OVER, BEID_BAT_END}) {
        for (const Deed deed : {stop, restart, destroy}) {
            SCOPED_TRACE(testing::Message() << "deed " << deed << " in event " << moment);
            BattleWorld* world = make();
            auto scene = std::make_unique<Node>();
            world->attach_battle_scene(scene.get());
            const auto begin = [&] {
                add(*world, true, UNIT_CASTLE, {540, 530});
                add_hero(*world, 10407, 3);
                start(*world, 2);
            };
            bool done = false;
            then = [&](int32_t event) {
                if (event != moment || std::exchange(done, true)) return;
                if (deed == stop) return world->stop_battle_world();
                events.clear();
                if (deed == restart) return world->resart_battle_world(), begin();
                world->destroy_battle_world();
                world->stop_battle_world();  // whoever still holds it does no harm
                EXPECT_FALSE(world->create_battle_obj(true, 10101));
                scene.reset();
            };
            events.clear();
            begin();
            run(12);
            ASSERT_TRUE(done);
            // The whole end, once and in order; nothing of a run that was given up.
            std::erase_if(events, [&](int32_t event) { return std::ranges::count(ending, event) == 0; });
            EXPECT_EQ(events, deed == destroy ? std::vector<int32_t>{} : ending);
            EXPECT_EQ(GetBattleWorld("test") == nullptr, deed == destroy);
        }
    }
}

/// A host that does anything at any time, between ticks and in the middle of the events of the world and of its heroes.
TEST_F(WorldTest, WhateverAHostDoesEndsAreToldInOrder) {
    Random random(11);
    auto scene = std::make_unique<Node>();
    BattleWorld* world = nullptr;
    std::vector<int32_t> heroes{0};
    int32_t last = 0;  // of the events of an end, in this run
    int depth = 0, ends = 0;
    Subscription pause;
    std::function<void()> meddle = [&] {
        if (depth > 2) return;
        ++depth;
        const int32_t hero = heroes[static_cast<size_t>(random.between(0, std::ssize(heroes) - 1))];
        if (!(world = GetBattleWorld("test")))
            world = make(random.between(0, 3) ? BAT_KND_MAIN : BAT_KND_AUTO), last = 0;
        switch (random.between(0, 15)) {
            case 0: world->stop_battle_world(); break;
            case 1: last = 0, world->resart_battle_world(); break;
            case 2: world->destroy_battle_world(); break;
            case 3: pause = random.between(0, 3) ? Subscription() : world->hold_still(); break;
            case 4: world->attach_battle_scene(random.between(0, 3) ? scene.get() : nullptr); break;
            case 5: scene = std::make_unique<Node>(); break;
            case 6: world->remove_battle_obj(hero); break;
            case 7: world->clear_player_team(); break;
            case 8: world->enter_army({.unit = 4001, .count = 3, .formation = 1, .layout = 1}); break;
            case 9: world->ntf_debug_finish(true); break;
            case 10: world->release_active_skill(hero); break;
            case 11:
            case 12: last = 0, start(*world, 20), world->set_fast_mode(6); break;
            default:
                BattleObj* made = add_hero(*world, 10407, 3);
                made->add_temp_prop(PROP_IntMp, 1000);
                made->attach_event_call([&](const HeroNews&) { meddle(); });
                heroes.push_back(made->get_obj_id());
        }
        --depth;
    };
    then = [&](int32_t event) {
        const std::map<int32_t, int32_t> follows{{BEID_WILL_END, 0},
                                                 {BEID_BAT_INF, BEID_WILL_END},
                                                 {BEID_BAT_FINISH, BEID_BAT_INF},
                                                 {BEID_SHOW_OVER, BEID_BAT_FINISH},
                                                 {BEID_BAT_END, BEID_SHOW_OVER}};
        EXPECT_EQ(last, follows.contains(event) ? follows.at(event) : 0) << "before " << event;
        if (follows.contains(event)) last = event;
        ends += event == BEID_BAT_END;
        if (random.between(0, 7) == 0) meddle();
    };
    for (int i = 0; i < 2000 && !HasFailure(); ++i) {
        meddle();
        run(0.25);
    }
    then = nullptr;
    clear_battle_worlds();
    EXPECT_GT(ends, 20);
}

TEST_F(WorldTest, TheEndClearsTheFieldAndOnlyAPreparationLetsItRunAgain) {
    BattleWorld* world = make(BAT_KND_YJ, BMODE_CPYP);
    Node scene;
    world->attach_battle_scene(&scene);
    add_hero(*world, 10407, 3);
    const size_t nodes = scene.children().size();
    start(*world);
    run(3);
    ASSERT_GT(scene.children().size(), nodes);
    world->stop_battle_world();
    EXPECT_EQ(result, static_cast<int32_t>(BattleResult::lose));  // where units are placed, who leaves has lost
    world->enter_army({.unit = 2001});
    world->start_battle_world();
    run(1);
    EXPECT_TRUE(world->is_world_stop());
    EXPECT_EQ(scene.children().size(), nodes);

    world->prepare({});
    world->start_battle_world();
    EXPECT_FALSE(world->is_world_stop());
    world->destroy_battle_world();
    EXPECT_TRUE(scene.children().empty());
}

TEST_F(WorldTest, AHerosSlotHearsOfItsSkillFromBeginningToEnd) {
    BattleWorld* world = make();
    world->set_auto_mode(false);
    BattleObj* hero = world->create_battle_obj(true, 10407);
    hero->add_temp_prop(PROP_IntMp, 1000);
    hero->change_flag(true, BOF_GOD);
    hero->set_place_slot(1);
    hero->initPosition({540, 560});
    hero->apply_obj_init(OBJ_ST_IDLE);
    std::vector<HeroNews> told;
    hero->attach_event_call([&](const HeroNews& news) { told.push_back(news); });
    int refreshed = 0;
    then = [&](int32_t event) { refreshed += event == BEID_UPDATE_MP; };
    start(*world);
    run(2);
    EXPECT_EQ(refreshed, 1);  // a full bar plays a sound each time
    EXPECT_TRUE(told.empty());

    // Nobody is in reach yet: the tap isn't lost.
    EXPECT_EQ(world->release_active_skill(hero->get_obj_id()), 0);
    EXPECT_EQ(hero->get_obj_prop(PROP_CrrMP), hero->get_obj_prop(PROP_MaxMP));
    for (int i = 0; i < 600 && told.empty(); ++i) run(0.1);
    EXPECT_EQ(world->release_active_skill(hero->get_obj_id()), 1);
    run(6);
    world->stop_battle_world();
    ASSERT_GE(told.size(), 4u);
    EXPECT_EQ(std::pair(told.front().kind, told.front().use), std::pair(HeroNews::Casts, 1));
    const double damage = std::round(world->get_batinf_data(1).mSklDmg);
    EXPECT_EQ(std::vector(told.end() - 3, told.end()),
              (std::vector<HeroNews>{{HeroNews::Harms, 1, damage}, {HeroNews::Ends, 1}, {HeroNews::Leaves}}));

    told.clear();
    start(*world);
    run(1);
    EXPECT_TRUE(told.empty());  // nothing of the last run
}

TEST_F(WorldTest, TheIdleShowGoesOnForEverWithThoseWhoAreToldToFight) {
    BattleWorld* world = make(BAT_KND_AUTO);
    Node scene;
    world->attach_battle_scene(&scene);
    BattleObj* castle = add(*world, true, UNIT_CASTLE, {540, 530});
    BattleObj* leader = add(*world, true, 2001, {540, 700});
    start(*world, 20, 100);
    run(150);  // nobody defends it
    EXPECT_FALSE(world->is_world_stop());
    EXPECT_EQ(leader->get_obj_prop(PROP_HpPer), 1);
    EXPECT_LT(castle->get_obj_prop(PROP_HpPer), 0.1);
    EXPECT_EQ(std::ranges::count(events, BEID_DROP_ITEM), 0);

    leader->add_temp_prop(PROP_MaxHP, 5000);
    leader->add_temp_prop(PROP_Attack, 5000);
    leader->enable_guaj_attack(true);
    run(120);
    EXPECT_GT(std::ranges::count(events, BEID_DROP_ITEM), 5);
    EXPECT_GT(castle->get_obj_prop(PROP_HpPer), 0.5);  // or it would burn for hours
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

TEST_F(WorldTest, MonstersWalkRoundWhatALogicMapBlocks) {
    // A pixel is 120 units: a lake from the left edge to x = 840 at y = 960 to 1080, and the wall at 480 to 600.
    Pixels map{9, 16, std::string(9 * 16 * 4, '\xff')};
    for (size_t x = 0; x < 9; ++x) {
        if (x < 7) map.rgba.replace((7 * 9 + x) * 4, 3, {'\xff', 0, 0});
        map.rgba.replace((11 * 9 + x) * 4, 3, {115, 63, '\x8c'});
    }
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("logic" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    ASSERT_TRUE(write_png(folder / "lake.png", map));
    resource_files().add_folder(folder);

    Node scene;
    BattleWorld* world = make();
    world->attach_battle_scene(&scene);
    world->lay_out({.ways = "lake.png"});
    world->resart_battle_world();  // a copy loads its map only once
    add(*world, true, UNIT_CASTLE, {});
    const BattleObj* wolf = add(*world, false, 30002, {300, 1300});
    start(*world);
    EXPECT_EQ(world->get_logic_value({300, 1000}), 200);
    EXPECT_EQ(world->get_logic_value({900, 1000}), 0);
    EXPECT_EQ(world->get_logic_value({300, 500}), 150);
    for (int i = 0; i < 150; ++i, run(0.1)) ASSERT_LT(world->get_logic_value(wolf->getPosition()), 200);
    EXPECT_LT(wolf->getPosition().y, 700);

    world->lay_out({});  // the next scene has none
    EXPECT_EQ(world->get_logic_value({300, 1000}), 0);
    resource_files().remove_folder(folder);
    std::filesystem::remove_all(folder);
}

TEST_F(WorldTest, TowerDefenceTellsWhatHappensOnItsMap) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("tower" + std::to_string(getpid()));
    write_file(folder / "map.tds", R"({"points": [{"Type": 1, "Name": "gate", "x": 540, "y": 900, "route": "road"},
        {"Type": 3, "Name": "hill", "x": 300, "y": 500}, {"Type": 4, "Name": "end", "x": 540, "y": 300}],
        "routes": {"road": [[540, 900], [540, 300]]}, "ground": [[0, 0, 240, 240, 200]]})");
    write_file(folder / "waves.csv", "WaveTime,UnitGroup,UnitNum,Born\n0,30002,2,gate\n9,30002,1,gate\n");
    resource_files().add_folder(folder);

    std::string told;
    BattleWorld* world = CreateBattleWorld(BAT_KND_TOWERD, "TowerdBAT", BMODE_TOWER);
    world->attach_event_call([&](const BattleNews& news) {
        if (const auto* decided = std::get_if<FinishNews>(&news)) result = decided->result;
        if (const auto* tower = std::get_if<TowerNews>(&news)) {
            std::visit(HearNews{[&](const TowerNews::ShowPNT&) { told += "shown "; },
                                [&](const TowerNews::ClickPNT&) { told += "touched "; },
                                [&](const TowerNews::BuildPNT&) { told += "called "; },
                                [&](const TowerNews::EnableWave&) { told += "wave "; },
                                [&](const TowerNews::EscapeTd&) { told += "escaped "; },
                                [&](const TowerNews::DropTd&) { told += "fallen "; }, [](const auto&) {}},
                       tower->what);
        }
    });
    Node scene;
    world->attach_battle_scene(&scene);
    world->lay_out({.own = {530, 20}});
    const WorldSetup level{.clock = 3600, .waves = {{.mGuaiFile = "waves.csv"}}, .map = "map.tds"};
    world->prepare(level);
    EXPECT_EQ(world->get_max_wave(), 2);
    EXPECT_EQ(world->get_logic_value({100, 100}), 200);
    world->start_battle_world();
    run(1);
    dynamic_cast<Widget&>(*scene.find("hill")).touched({.phase = TouchPhase::Ended});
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
    EXPECT_NE(told.find("called"), std::string::npos) << told;
    EXPECT_TRUE(told.starts_with("shown shown shown shown wave touched escaped escaped ")) << told;
    EXPECT_NE(told.find("fallen"), std::string::npos) << told;
    EXPECT_EQ(result, static_cast<int32_t>(BattleResult::win));

    // Once more on the same world: the leader goes where it is sent, and the very last monster takes the last life.
    world->resart_battle_world();
    world->prepare(level);
    int escaped = 0, stops = 0;
    world->attach_event_call([&](const BattleNews& news) {
        if (const auto* decided = std::get_if<FinishNews>(&news)) result = decided->result;
        const auto* tower = std::get_if<TowerNews>(&news);
        if (!tower) return;
        if (std::holds_alternative<TowerNews::EscapeTd>(tower->what) && ++escaped == 3) world->ntf_debug_finish(false);
        stops += std::holds_alternative<TowerNews::LeaderStops>(tower->what);
    });
    world->start_battle_world();
    BattleObj* leader = add(*world, true, 2001, {1000, 1500});
    leader->setHomePosition({900, 1701});
    run(60);
    EXPECT_EQ(stops, 1);
    EXPECT_EQ(world->pick_up_obj(true, {900, 1760}), leader);
    EXPECT_EQ(result, static_cast<int32_t>(BattleResult::lose));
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
            const Subscription pause = watched && i % 7 == 0 ? world->hold_still() : Subscription();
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
    BattleObj* castle = world->create_battle_obj(true, UNIT_CASTLE);
    castle->add_temp_prop(PROP_MaxHP, 1000);
    castle->add_temp_prop(PROP_HpPer, 0.4);
    castle->apply_obj_init(OBJ_ST_IDLE);
    start(*world);
    EXPECT_DOUBLE_EQ(castle->get_obj_prop(PROP_HpPer), 0.4);
    int32_t told = 0;
    world->attach_event_call([&](const BattleNews& news) {
        const auto* life = std::get_if<OwnCastleNews>(&news);
        if (life && !told) told = life->percent;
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
    const Subscription pause = world->hold_still();  // they come all the same
    world->enter_army({.unit = 4001,
                       .level = 5,
                       .count = 3,
                       .formation = 1,
                       .layout = 1,
                       .onlookers = 201,
                       .revives = true,
                       .properties = {{101, 500}, {102, 7}},
                       .groups = {{"templeStar", "101,100,2,0|"}}});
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
    EXPECT_EQ(borns->get_born_center(), (Vec2{540, 921}));
    EXPECT_EQ(borns->get_born_point(1), (Vec2{540, 950}));
    EXPECT_FALSE(create_born_data("yzj/42424242"));
}

TEST_F(WorldTest, ACopyOpensWithItsShowAndThenItsWaves) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("show" + std::to_string(getpid()));
    write_file(folder / "tables/cfgPVE/waves/show.csv",
               "WaveTime,UnitGroup,UnitNum,Percent,WaveLayout\n1,30001,2,10,\n");
    write_file(folder / "castle.csv", "WaveTime,UnitGroup,UnitNum\n0,6001,1\n3,30001,1\n");
    resource_files().add_folder(folder);
    BattleWorld* world = make();
    world->create_battle_obj(true, UNIT_CASTLE)->apply_obj_init(OBJ_ST_IDLE);
    int32_t castle = 0;
    world->attach_event_call([&](const BattleNews& news) {
        if (const auto* life = std::get_if<OtherCastleNews>(&news)) castle = life->percent;
    });
    CopyBatCsv copy;
    copy.mShowFile = "show";
    WorldSetup setup{.waves = {{.mGuaiFile = "castle.csv"}}};
    push_show_monster(copy, 34, setup);
    world->prepare(setup);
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

TEST_F(WorldTest, ARoundOfAChallengeDoesntRepeatTheWarningsOfThoseBefore) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("rounds" + std::to_string(getpid()));
    WorldSetup setup{.challenge = true};
    for (const std::string name : {"first", "second", "third"}) {
        write_file(folder / name, "WaveTime,UnitGroup,UnitNum,Tip\n0,30001,1," + name + "\n");
        setup.waves.push_back({.mGuaiFile = name});
    }
    resource_files().add_folder(folder);
    BattleWorld* world = make();
    add(*world, true, UNIT_CASTLE, {});
    std::string told;
    world->attach_event_call([&](const BattleNews& news) {
        if (const auto* warning = std::get_if<WarningNews>(&news)) told += warning->text + " ";
    });
    world->prepare(setup);
    world->start_battle_world();
    run(3);
    EXPECT_EQ(told, "first second third ");
    resource_files().remove_folder(folder);
    std::filesystem::remove_all(folder);
}

}  // namespace
