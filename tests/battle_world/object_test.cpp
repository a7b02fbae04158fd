// Units as those see them who make and place them.

#include <algorithm>

#include "battle/world/numbers.h"
#include "tables/training.h"
#include "world_fixture.h"

namespace {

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
    const double supply = world->get_heroes_supply().mAddHP;
    EXPECT_GT(supply, 0);
    world->set_team_atrs(true, {"101,1000,2,0"});  // the castle's numbers are asked for right after
    EXPECT_GT(world->get_heroes_supply().mAddHP, supply);
    world->set_team_atrs(true, {});
    EXPECT_DOUBLE_EQ(world->get_heroes_supply().mAddHP, supply);
    EXPECT_EQ(world->release_active_skill(hero->get_obj_id()), 1);
    EXPECT_EQ(world->release_active_skill(99), 1);
    EXPECT_FALSE(world->create_battle_obj(true, 4242));
}

TEST_F(WorldTest, LevelTablesGiveWhatWasNotSetByHand) {
    BattleWorld* world = make();
    BattleObj* castle = world->create_battle_obj(true, UNIT_CASTLE);
    ASSERT_EQ(world->get_castle_obj(), castle);  // its properties are set before it is initialised
    EXPECT_FALSE(world->get_castle_obj(false));

    BattleObj* leader = world->create_battle_obj(true, 2001);
    leader->change_flag(true, BOF_SYS_ATR);
    leader->add_temp_prop(PROP_MaxHP, 800);
    leader->add_temp_prop(PROP_CrrHP, 200);
    leader->apply_obj_init(OBJ_ST_IDLE);
    leader->add_temp_prop(PROP_CrrLvl, 30);
    leader->update_obj_props();
    EXPECT_EQ(leader->get_obj_prop(PROP_Attack), get_lead_att_value(2001, 1, 30));
    EXPECT_EQ(leader->get_obj_prop(PROP_MaxHP), 800);
    EXPECT_EQ(leader->get_obj_prop(PROP_CrrHP), 200);
}

TEST_F(WorldTest, AttacksAndSkillsAreCountedForEachFight) {
    BattleWorld* world = make();
    add(*world, true, UNIT_CASTLE, {});
    const BattleObj* hero = add_hero(*world, 10102, 3);
    start(*world);
    run(25);
    EXPECT_GT(hero->get_obj_prop(PROP_SklRun), 0);
    EXPECT_GT(hero->get_obj_prop(PROP_AtkRun), hero->get_obj_prop(PROP_SklRun));
    world->prepare({});
    EXPECT_EQ(hero->get_obj_prop(PROP_AtkRun) + hero->get_obj_prop(PROP_SklRun), 0);
}

TEST_F(WorldTest, PlacedUnitsBeginWhereTheyWereDraggedTo) {
    BattleWorld* world = make(BAT_KND_PvP1, BMODE_PvP1);
    Node scene;
    world->attach_battle_scene(&scene);
    BattleObj* hero = add(*world, true, 10101, {200, 700});
    hero->set_card_up(50);
    hero->initPosition({400, 800});
    hero->setLocalZOrder(9600);
    const Rect box = hero->get_card_node()->getShadowBBoxA();  // lifting it doesn't move what others bump into
    EXPECT_EQ((Vec2{box.x + box.w / 2, box.y + box.h / 2}), (Vec2{400, 800}));

    BattleObj* building = add(*world, true, 8001, {200, 560});
    building->setPosition({800, 560});  // to another slot
    building->setLocalZOrder(5800);
    start(*world);
    EXPECT_EQ(hero->getPosition(), (Vec2{400, 800}));
    run(1);
    EXPECT_EQ(building->getPosition(), (Vec2{800, 560}));
    EXPECT_EQ(building->z(), 5800);
    EXPECT_EQ(hero->z(), static_cast<int>(std::floor(4500 - hero->getPosition().y)));
}

TEST_F(WorldTest, ACardChangesItsDress) {
    JexNdCard card;
    card.set_my_res("archer_1001");
    EXPECT_TRUE(card.int_card(UNIT_ARCHER));
    EXPECT_FALSE(card.set_my_res("archer_1001"));
    EXPECT_TRUE(card.set_my_res("archer_1002"));
    EXPECT_EQ(card.children().size(), 1u);
    EXPECT_FALSE(card.int_card(424242));
}

TEST_F(WorldTest, NumbersNeverCoverEachOtherNorLeaveTheScreen) {
    BattleNumbers numbers;
    Random random(1);
    for (int i = 0; i < 400; ++i) {
        const Vec2 at{static_cast<float>(random.between(0, 200)), static_cast<float>(random.between(900, 1000))};
        numbers.add_number(
            static_cast<BattleNumbers::Kind>(random.between(BattleNumbers::energy, BattleNumbers::critical)),
            static_cast<int32_t>(random.between(1, 4)), at, static_cast<double>(random.between(1, 9000)));
        numbers.go_on(0.02f);
        const std::vector<Rect> boxes = numbers.boxes();
        ASSERT_FALSE(boxes.empty());
        for (size_t one = 0; one < boxes.size(); ++one) {
            ASSERT_GE(boxes[one].x, 0);
            for (size_t other = 0; other < one; ++other) {
                const Rect both = boxes[one].meet(boxes[other]);
                ASSERT_LT(both.w * both.h, 1);
            }
        }
    }
}

TEST_F(WorldTest, WhatABossIsAboutToDoCanBeReadUntilItEnds) {
    BattleNumbers numbers;
    numbers.top = 1600;
    bool ready = true;
    const auto pass = [&](float seconds) {
        for (float at = 0; at < seconds; at += 0.05f) {
            numbers.add_number(BattleNumbers::wound, 3, {500, 1480}, 90);
            numbers.go_on(0.05f, [&](int32_t fighter) { return ready && fighter == 7; });
        }
    };
    const auto is_read = [&] {
        return std::ranges::any_of(numbers.boxes(), [](const Rect& box) { return box.y + box.h > 1599; });
    };
    numbers.add_word(BattleNumbers::name, 7, {500, 1750}, "举灯");
    for (int i = 0; i < 5; ++i) {
        pass(0.5f);
        EXPECT_TRUE(is_read());
        for (const Rect& box : numbers.boxes()) EXPECT_LE(box.y + box.h, 1601);
    }
    ready = false;
    pass(2);
    EXPECT_FALSE(is_read());
}

}  // namespace
