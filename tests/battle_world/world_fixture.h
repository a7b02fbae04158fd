#pragma once

#include <gtest/gtest.h>

#include "battle/world/world.h"
#include "content.h"
#include "engine/schedule.h"
#include "tables/growth.h"
#include "tables/load_steps.h"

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

    BattleWorld* make(int32_t kind = BAT_KND_MAIN, int32_t mode = BMODE_MAIN) {
        BattleWorld* world = CreateBattleWorld(kind, "test", mode);
        world->set_seed(5);
        world->attach_event_call([this](const BattleNews& news) {
            const int32_t event = event_of(news);
            if (const auto* decided = std::get_if<FinishNews>(&news)) result = decided->result;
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
    static BattleObj* add(BattleWorld& world, bool own, int32_t unit, Vec2 place) {
        BattleObj* object = world.create_battle_obj(own, unit);
        object->initPosition(place);
        object->apply_obj_init(OBJ_ST_IDLE);
        return object;
    }
    static void start(BattleWorld& world, double clock = 180, int32_t drops = 0) {
        world.prepare({.clock = clock, .enemies = {{.unit = 30001, .count = 5}}, .drops = drops});
        world.start_battle_world();
    }
    static void run(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) tick_schedules(1 / 60.);
    }
};
