#include "player/bag_rune.h"
#include "player/battle_gear.h"
#include "player/little_game.h"
#include "player/wake_preview.h"
#include "tables/hero_grade.h"

TEST_F(LittleGame, LevelThatAHeroFightsWith) {
    const struct {
        const char* what;
        int32_t unit, own, temple;
        int64_t soul;
        int32_t use, base;
        UseLevelOrigin origin;
    } cases[] = {
        {"below its kind's highest", ELF, 99, 0, 0, 99, 99, O_HERO},
        {"at its kind's highest", ELF, 100, 0, 0, 100, 100, O_MAX},
        {"beyond", ELF, 120, 0, 0, 100, 120, O_MAX},
        {"a legend knows no highest", LEGEND, 300, 0, 0, 300, 300, O_HERO},
        {"in the temple", ELF, 10, 80, 0, 80, 80, O_VAL},
        {"in a temple above its kind's highest", ELF, 10, 150, 0, 100, 150, O_MAX},
        {"a shared soul", TWIN, 120, 150, 5, 120, 150, O_LINK},
    };
    for (const auto& one : cases) {
        QvBagHERO hero(1, one.unit);
        hero.mSoulConnID = one.soul;
        hero.mHeroLv = one.own;
        hero.set_vaha_levle(one.temple);
        EXPECT_EQ(hero.mHeroUseLv, one.use) << one.what;
        EXPECT_EQ(hero.get_base_level(), one.base) << one.what;
        EXPECT_EQ(hero.mUseLvOrigin, one.origin) << one.what;
        hero.mSoulConnID = 0;
        hero.set_vaha_levle(0);
        EXPECT_EQ(hero.get_base_level(), one.own) << one.what;
    }
    QvBagHERO stranger(0, ELF, false);
    stranger.set_hero_UseLv(150);
    EXPECT_EQ(stranger.mHeroUseLv, 150);
    EXPECT_EQ(stranger.get_db_id(), ELF);
}

TEST_F(LittleGame, SlotsUnlockWithTheGrade) {
    note_red_dots();
    QvBagHERO hero(1, ELF);
    EXPECT_TRUE(hero.get_equip_state(EP_SHOES));
    EXPECT_FALSE(hero.get_equip_state(EP_JEWELTY));
    hero.init_from_net({.mColor = 3});
    EXPECT_TRUE(hero.get_equip_state(EP_JEWELTY));
    EXPECT_EQ(heard, "501012 501013 ");
    hero.init_from_net({.mColor = 4});
    EXPECT_EQ(heard, "501012 501013 ");

    hero.set_hero_equip(ETYPE_SPEACIL, 1, RING);  // a trinket knows its slot
    EXPECT_EQ(hero.get_hero_equip(EP_JEWELTY)->mCfgID, RING);
    EXPECT_EQ(hero.get_hero_equip(8), std::nullopt);
    EXPECT_TRUE(hero.is_equip(RING));

    std::vector<HeroEquip> worn(EP_JEWELTY);
    worn.back().mCfgID = RING;
    hero.init_from_net({.mColor = 1, .mEquip = &worn});
    EXPECT_TRUE(hero.get_hero_equip(EP_JEWELTY)->state) << "the server has filled it";
    EXPECT_FALSE(hero.get_hero_equip(EP_ARTIFACT)->state);
}

/// Each bonus sees what those before it have left.
TEST_F(LittleGame, AttributesAreAllThatThePlayerHasBuiltUp) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 10, 1)}, .mIsEnd = 1});
    QvBagHERO& elf = *bag.get_bag_hero(1);
    elf.rebuild_props();
    EXPECT_EQ(elf.get_cur_atr(PROP_MaxHP), 1000);
    EXPECT_EQ(elf.get_cur_atr(PROP_Attack), 100);

    elf.set_hero_equip(ETYPE_COMMON, EP_WEAPON, SWORD);  // attack + 50
    elf.set_hero_equip(ETYPE_SPEACIL, 0, RING);          // a tenth of the grown life
    receive(JexArtifactGet{{{CROWN, 5, 1, 1, 1, {{PEARL, 1, 1}}}}, 1});
    elf.set_hero_equip(ETYPE_ARTIFACT, 0, CROWN, 5);  // attack + 10, life + 7
    receive(SCDmdREQ{{{GEM, 6, 1, 1, 1, 1}}, 1});
    elf.set_hero_equip(ETYPE_EQUIPDMD, 0, GEM, 6);                  // life + floor((100 * 1.2 + 10) * 1.5)
    elf.mLvWake = 1;                                                // another tenth of the grown life
    receive(JexMagicDetailMsgAck{.mStrMagicInfo = "1-1|"});         // life + 50
    receive(SCShxREQ{.mStatues = {{1, 1, 0, {}}, {9, 9, 9, {}}}});  // attack + 3; there is no ninth statue
    EXPECT_EQ(bag.mStatues.size(), 1u);
    elf.rebuild_props();
    EXPECT_EQ(elf.get_cur_atr(PROP_MaxHP), 1000 + 100 + 7 + 195 + 50 + 100);
    EXPECT_EQ(elf.get_cur_atr(PROP_CrrHP), elf.get_cur_atr(PROP_MaxHP));
    EXPECT_EQ(elf.get_cur_atr(PROP_Attack), 100 + 50 + 10 + 3);
    EXPECT_EQ(elf.get_sys_atr(PROP_MaxHP), 1000);

    QvBagHERO copy = elf;  // what it would be two levels higher
    copy.mHeroUseLv = 12;
    copy.rebuild_props(false);
    EXPECT_EQ(copy.get_cur_atr(PROP_Attack), 120 + 50 + 10 + 3);

    QvBagHERO stranger(99, ELF, false);
    stranger.set_hero_UseLv(10);
    stranger.mEquip = elf.mEquip;
    stranger.rebuild_props(false, &bag);
    EXPECT_EQ(stranger.get_cur_atr(PROP_Attack), 100);
}

TEST_F(LittleGame, WakeUpPreviewLeavesTheHeroAsItIs) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 10, 1)}, .mIsEnd = 1});
    QvBagHERO& elf = *bag.get_bag_hero(1);
    elf.mLvWake = 1;
    elf.mPower = 7;
    const WakeUpChange power = GetWakeUpAtrChange(elf).back();
    EXPECT_EQ(power.mLastVal, 10);
    EXPECT_EQ(power.mCurVal, 12);
    EXPECT_EQ(elf.mPower, 7);
}

TEST_F(LittleGame, PowerIsThatOfTheUnitAndAllThatItWears) {
    note(POWER_UPDATE);
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 10, 1), hero(2, ORC, 10, 1)}, .mIsEnd = 1});
    QvBagHERO& elf = *bag.get_bag_hero(1);
    EXPECT_EQ(elf.get_unit_power(), 10);
    EXPECT_EQ(heard, "");  // the first one is no change

    elf.set_hero_equip(ETYPE_COMMON, EP_WEAPON, SWORD);
    elf.set_hero_equip(ETYPE_SPEACIL, 0, RING);
    EXPECT_EQ(elf.get_unit_power(), 10 + (100 + 30 + 5) + (60 + 1));  // a sword of its own race is worth more
    const QvBagEQUIP sword(SWORD, SWORD);
    EXPECT_EQ(sword.get_power_val(1), 135);
    EXPECT_EQ(sword.get_power_val(2), sword.get_my_power(nullptr)) << "he doesn't wear it";
    elf.mLvWake = 1;
    EXPECT_EQ(elf.get_unit_power(), 206 + 2);
    elf.set_hero_equip(ETYPE_ARTIFACT, 0, CROWN, 5);
    EXPECT_EQ(elf.get_unit_power(), 208);  // the artifact itself hasn't come yet
    receive(JexArtifactGet{{{CROWN, 5, 1, 1, 1, {{PEARL, 1, 1}}}}, 1});
    EXPECT_EQ(elf.get_unit_power(), 208 + 200 + 1 + 25);
    receive(JexArtifactUpdate{{{CROWN, 5, 1, 1, 2, {{PEARL, 1, 1}}}}});
    EXPECT_EQ(elf.get_unit_power(), 534);
    elf.set_hero_equip(ETYPE_EQUIPDMD, 0, GEM, 6);
    receive(SCRefDmd{{{GEM, 6, 1, 1, 1, 1}}});
    EXPECT_EQ(elf.get_unit_power(), 534 + 130);  // and half a point
    EXPECT_EQ(heard, "POWER_UPDATE POWER_UPDATE POWER_UPDATE ");
    heard.clear();

    // What every hero gets, or those of a race
    receive(JexSlotGetMsgAck{.mType = 1, .mCurLogicId = 3});
    receive(JexRuneInfoMsgAck{.mType = 1, .mMsgState = PART_FIRST, .mRuneList = {{901, 3}}});
    receive(JexMagicDetailMsgAck{.mStrMagicInfo = "1-1"});
    receive(SCShxREQ{.mStatues = {{1, 1}}});
    EXPECT_EQ(elf.get_unit_power(), 664 + 50 + 40 + 70);
    EXPECT_EQ(bag.get_bag_hero(2)->get_unit_power(), 10 + 50 + 70);
    bag.update_heros_power();
    heard.clear();
    bag.update_heros_power();
    EXPECT_EQ(heard, "");
    receive(SCShxREQ{.mStatues = {{1, 0}}});
    bag.update_heros_power();
    EXPECT_EQ(heard, "POWER_UPDATE ");  // one for both
}

TEST_F(LittleGame, RunesStrengthenThoseWhomTheyName) {
    receive(
        JexRuneInfoMsgAck{.mType = 1,
                          .mMsgState = PART_LAST,
                          .mRuneList = {{901, 3, 1, {{0, 0, 0, 5, {102, 7, 2, 0}}, {1, 0, 0, 5, {102, 9, 2, 0}}}, 1}}});
    receive(JexSlotGetMsgAck{.mType = 1, .mCurLogicId = 3, .mSlotAttrList = {{102, 25, 2, 0}, {101, 4, 2, 0}}});
    const auto for_heroes = get_slot_rune_atr_ary(OBJT_HERO);
    ASSERT_EQ(for_heroes.size(), 1u);
    EXPECT_EQ(for_heroes[0].mNames, "runeBase1");
    EXPECT_EQ(for_heroes[0].mAtrs, "102,125,2,0|");
    const auto for_leaders = get_slot_rune_atr_ary(OBJT_LEAD);
    ASSERT_EQ(for_leaders.size(), 1u);
    EXPECT_EQ(for_leaders[0].mAtrs, "102,7,2,0|102,9,2,0|");
    QvBagHERO leader(LEADER, LEADER);
    leader.rebuild_props();
    EXPECT_EQ(leader.get_cur_atr(PROP_Attack), 100 + 9);  // of two for one property the last one counts
    receive(JexSlotGetMsgAck{.mType = 1});
    EXPECT_TRUE(get_slot_rune_atr_ary(OBJT_HERO).empty());
}

TEST_F(LittleGame, GearForBattles) {
    QvBagHERO elf(1, ELF);
    elf.mLvWake = 1;
    elf.set_hero_equip(ETYPE_COMMON, EP_WEAPON, SWORD);
    elf.set_hero_equip(ETYPE_ARTIFACT, 0, CROWN, 5);
    BattleGear gear;
    {
        const LogCapture log;
        elf.attach_equips_to_cpp(gear);
        EXPECT_TRUE(log.has("lostArtifact"));
    }
    receive(JexArtifactGet{{{CROWN, 5, 1, 1, 1, {}}}, 1});
    gear = {};
    elf.attach_equips_to_cpp(gear);
    elf.attach_temple_to_cpp(gear, bag);
    ASSERT_EQ(gear.equips.size(), 1u);
    EXPECT_EQ(gear.artifact_level, 1);
    std::string groups;
    for (const auto& group : gear.groups) groups += group.name + (group.texts.empty() ? "- " : "+ ");
    EXPECT_EQ(groups, "AtrFet- Artif6+ templeMagic- wakeAtr+ shenxAtr- dmdAtrA- dmdAtr- ");
}

TEST_F(LittleGame, NextGradeTakesHeroesEachOfWhichCountsOnce) {
    table_of<HeroGrade>().load_text(
        "UnitType,HeroGrade,MaxLv,NeedHeroG1,NeedHeroG2,NeedHeroG3,NeedHeroN1,NeedHeroN2,NeedHeroN3\n"
        "1,1,40,1,0,1,1,0,2\n1,2,60,0,0,0,0,0,0\n");
    receive(JexMsgHeroBagInit{
        .mHeros = {hero(1, ELF, 1, 1), hero(2, ELF, 1, 1), hero(3, ORC, 1, 1), hero(4, TWIN, 1, 1), hero(5, ORC, 1, 2)},
        .mIsEnd = 1});
    EXPECT_FALSE(bag.get_bag_hero(1)->getCanGradeUp());  // the copy can't be one of the others too
    receive(JexMsgHeroUpdate{7, 6, HERO_PRO_ADD, HeroAdded{ORC, 1, 1}});
    EXPECT_TRUE(bag.get_bag_hero(1)->getCanGradeUp());
    EXPECT_FALSE(bag.get_bag_hero(4)->getCanGradeUp());  // without a race nobody rises this way
    EXPECT_FALSE(bag.get_bag_hero(5)->getCanGradeUp());
    bag.get_bag_hero(1)->starTipSt = false;
    EXPECT_FALSE(bag.get_bag_hero(1)->getStarTip());
}
