#include "app/shown_popups.h"
#include "base/times.h"
#include "player/hand_downs.h"
#include "player/little_game.h"
#include "protocol/gained_items.h"

TEST_F(LittleGame, OpeningHoursGoByARunningClock) {
    EXPECT_GT(bag.module_facts().server_time, 0);  // before the first heartbeat
    set_server_time(1'000'000'000);
    pass(2);
    EXPECT_EQ(bag.module_facts().server_time, 1'000'000'002);
}

/// What a reconnect brings is the truth, whatever was lost in the meantime.
TEST_F(LittleGame, ListOfItemsReplacesWhatWasHeld) {
    receive(JxGetBagMsgAck{.mItemList = {{GOLD, 500}, {SWORD, 2}, {404, 1}}});
    receive(JxGetBagMsgAck{.mItemList = {{BOX, -3}}, .mIsEnd = 1});
    EXPECT_EQ(bag.get_my_gold(), 500);
    EXPECT_EQ(bag.get_bag_equip(SWORD)->mCount, 2);
    EXPECT_EQ(bag.get_item_counts(BOX), 0);
    EXPECT_EQ(bag.mItems.size(), 2u);  // nobody knows item 404

    const QvBagITEM* gold = bag.get_bag_item(GOLD);
    receive(JxGetBagMsgAck{.mItemList = {{GOLD, 80}}});
    receive(JxUpdateBagInfoMsgAck{.mUpdateItems = {{.mItemId = RING, .mItemNum = 1}}});  // comes between two pages
    bag.begin_lists();                                                                   // the line breaks
    receive(JxGetBagMsgAck{.mItemList = {{GOLD, 90}}, .mIsEnd = 1});
    EXPECT_EQ(bag.get_bag_item(GOLD), gold);  // held things are updated in place
    EXPECT_EQ(gold->mCount, 90);
    EXPECT_TRUE(bag.mEquip.empty());

    receive(JxGetBagMsgAck{.mItemList = {{BOX, 1}}});
    receive(JxUpdateBagInfoMsgAck{.mUpdateItems = {{.mItemId = GOLD, .mItemNum = 70}}});
    receive(JxGetBagMsgAck{.mItemList = {{GOLD, 90}}, .mIsEnd = 1});
    EXPECT_EQ(gold->mCount, 70);  // the change knows better than a list that was on its way
}

TEST_F(LittleGame, ChangedItemsTellTheirViewsNowAndTheirRedDotsLater) {
    note(CURRENCY_UPDATE);
    note(RED_EQUIP_UPDATE);
    note_red_dots();
    receive(JxUpdateBagInfoMsgAck{.mUpdateItems = {{.mItemId = GOLD, .mItemNum = 5}, {.mItemId = BOX, .mItemNum = 1}}});
    EXPECT_EQ(heard, "CURRENCY_UPDATE ");
    pass(0.6);
    EXPECT_EQ(heard, "CURRENCY_UPDATE 101003 309005 306005 ");
    heard.clear();
    receive(
        JxUpdateBagInfoMsgAck{.mUpdateItems = {{.mItemId = 111002, .mItemNum = 1}, {.mItemId = GOLD, .mItemNum = 0}}});
    pass(0.6);
    EXPECT_EQ(heard, "CURRENCY_UPDATE 309005 306005 RED_EQUIP_UPDATE ");
    EXPECT_EQ(bag.get_bag_item(GOLD), nullptr);
}

TEST_F(LittleGame, ListOfHeroesReplacesWhatWasHeld) {
    note(HERO_ALTAR_INIT);
    receive(
        JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 10, 1), hero(2, ORC, 20, 2), hero(3, 404, 1, 1)}, .mGridNum = 50});
    EXPECT_EQ(heard, "");
    receive(JexMsgHeroBagInit{.mHeros = {hero(4, ELF, 30, 3)}, .mGridNum = 50, .mIsEnd = 1});
    EXPECT_EQ(heard, "HERO_ALTAR_INIT ");
    EXPECT_EQ(bag.mHerosCount, 3);
    EXPECT_TRUE(bag.getCanAddHeroBag(47));
    EXPECT_FALSE(bag.getCanAddHeroBag(48));

    QvBagHERO* elf = bag.get_bag_hero(1);
    receive(JexGetTrainingEntityMsgAck{.mUid = 7, .mEntityType = TrainingType::LEAD, .mEntityList = {{2, LEADER, 1}}});
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 15, 1)}, .mGridNum = 60, .mIsEnd = 1});
    EXPECT_EQ(bag.get_bag_hero(1), elf);
    EXPECT_EQ(elf->mHeroLv, 15);
    EXPECT_EQ(bag.mHerosCount, 1);
    EXPECT_NE(bag.get_bag_hero(LEADER), nullptr);  // whoever trains isn't in the list of heroes
    receive(JexGetTrainingEntityMsgAck{.mUid = 7, .mEntityType = TrainingType{OBJT_HERO}});
    EXPECT_EQ(bag.get_bag_hero(1), elf);  // nor heroes in a list of those who train
    EXPECT_EQ(bag.get_top_inf().mHeroLv, 30);
}

TEST_F(LittleGame, TrainingOfOthersIsNotMine) {
    receive(JexGetTrainingEntityMsgAck{.mUid = 8, .mEntityType = TrainingType::ARMY, .mEntityList = {{2, ARMY}}});
    EXPECT_TRUE(bag.mHeros.empty());
    note(POWER_UPDATE);
    const auto trained = [](TrainingOpType what, TrainingType who, int32_t unit, int32_t level) {
        return JexTrainingOpMsgAck{7, what, who, unit, level, 0};
    };
    receive(trained(TrainingOpType::LVUP, TrainingType::ARMY, ARMY, 2));  // which the player doesn't have
    receive(trained(TrainingOpType::UNLOCK, TrainingType::ARMY, ARMY, 1));
    receive(trained(TrainingOpType::LVUP, TrainingType::ARMY, ARMY, 2));
    EXPECT_EQ(bag.get_bag_hero(ARMY)->mHeroLv, 2);
    EXPECT_EQ(heard, "");  // it isn't in the team
    receive(trained(TrainingOpType::UNLOCK, TrainingType::ARCHER, ARCHERS, 1));
    receive(trained(TrainingOpType::LVUP, TrainingType::ARCHER, ARCHERS, 21));
    EXPECT_EQ(heard, "POWER_UPDATE ");

    receive(trained(TrainingOpType::UNLOCK, TrainingType::LEAD, LEADER, 1));
    bag.get_bag_hero(LEADER)->mBatTag = 1;
    receive(trained(TrainingOpType::LEADUP, TrainingType::LEAD, LEADER, 2));  // who commands more is stronger
    EXPECT_EQ(heard, "POWER_UPDATE POWER_UPDATE ");
    const ArcherInfo archers = get_archer_obj_inf();
    EXPECT_EQ(archers.mCount, 20);
    EXPECT_EQ(archers.mUpNum, 1);
    EXPECT_EQ(archers.mDress, 2);
}

TEST_F(LittleGame, BuildingsComeWithTheirTalents) {
    receive(JexGetBuildMsgAck{.mBuildList = {TOWER}, .mAchievePointAll = 9, .mAchievePointLeave = 4});
    receive(JexBuildDetailMsgAck{.mBuildingID = TOWER, .mLevel = 2, .mStrTechInfo = "12-3|15-0||16-1", .mUid = 7});
    const QvBagHERO& tower = *bag.get_bag_hero(TOWER);
    EXPECT_EQ(tower.get_base_level(), 2);
    EXPECT_EQ(tower.mTechInfoList, (LevelList{{12, 3}, {15, 0}}));
    receive(JexTalentUpMsgAck{.mBuildingID = TOWER, .mTechID = 15, .mNewLevel = 1});
    receive(JexTalentUpMsgAck{.mBuildingID = TOWER, .mTechID = 99, .mNewLevel = 1});
    EXPECT_EQ(tower.mTechInfoList, (LevelList{{12, 3}, {15, 1}}));
    receive(JexGetBuildMsgAck{});
    EXPECT_EQ(bag.get_bag_hero(TOWER), nullptr);
}

TEST_F(LittleGame, RelicsAndArtifacts) {
    const NetArtifact crown{.mCfgID = CROWN, .mArtiId = 5, .mCount = 1, .mLv = 1, .mRelics = {{RUBY, 1, 0}, {0, 0, 1}}};
    receive(JexArtifactGet{{crown}, 1});
    receive(JexRelicGet{{{RUBY, 3}, {PEARL, 0}}, 1});
    const QvBagArtifact* held = bag.get_equip_artifact(5);
    EXPECT_EQ(held->build_artifact_atrs(), "102,15,2,0|");  // the ruby's attack joins the crown's own
    EXPECT_EQ(bag.get_artifact_by_hero().size(), 1u);
    receive(JexRelicUpdate{{{RUBY, -3}, {PEARL, 2}}});
    EXPECT_EQ(bag.get_my_unique_item(RUBY), 0);
    EXPECT_EQ(bag.get_my_unique_item(PEARL), 2);
    NetArtifact better = crown;
    better.mLv = 2;
    better.mRelics = {{RUBY, 1, 0}, {PEARL, 1, 1}, {PEARL, 1, 99}};
    receive(JexArtifactUpdate{{better}});
    EXPECT_EQ(bag.get_equip_artifact(5), held);
    EXPECT_EQ(held->build_artifact_atrs(), "102,25,2,0|101,7,2,0|");
    EXPECT_TRUE(held->isMaxStarGrade());
    better.mCount = 0;
    receive(JexArtifactUpdate{{better}});
    EXPECT_TRUE(bag.mArtifacts.empty());
}

TEST_F(LittleGame, GemsChangeByWhatAnOperationAchieved) {
    receive(SCDmdREQ{{{GEM, 1, 1, 0, 2, 1}, {GEM, 2, 1, 0, 1, 1}, {GEM, 3, 1, 0, 1, 1}}, 1});
    const QvBagDmD& gem = *bag.get_bag_dmd(1);
    receive(SCDmdOpt{0, UPDATE_DMD_LVUP, GEM, 1, DmdOptLvUp{0, 1}});
    EXPECT_EQ(gem.mDmDLv, 2);  // never falls by rising
    receive(SCDmdOpt{0, UPDATE_DMD_LVDOWN, GEM, 1, DmdOptLvDwn{2, 0}});
    EXPECT_EQ(gem.mDmDLv, 1);
    receive(SCDmdOpt{1, UPDATE_DMD_LVUP, GEM, 1, DmdOptLvUp{1, 3}});
    EXPECT_EQ(gem.mDmDLv, 1);  // it failed
    const LogCapture log;
    receive(SCDmdOpt{0, UPDATE_DMD_QAUP, GEM, 9, DmdOptQaUp{{{GEM, 2}}, {}, {}}});
    EXPECT_EQ(bag.mDmds.size(), 3u);  // without its gem nothing is used up
    receive(SCDmdOpt{0, UPDATE_DMD_QAUP, GEM, 1, DmdOptQaUp{{{GEM, 2}}, {}, {{GEM, 3}}}});
    EXPECT_EQ(bag.mDmds.size(), 1u);
}

TEST_F(LittleGame, GainsAreShownWhenAllOfThemHaveCome) {
    ShownPopups& shown = ShownPopups::plug_in();
    receive(JexMsgCommonItemGet{
        .mItemGetWay = SHOP_OPT, .mRewards = {{.mGained = GAINED_ITEM, .mCfgID = BOX}}, .mIsREnd = 0});
    EXPECT_TRUE(shown.rewards.empty());
    receive(JexMsgCommonItemGet{.mItemGetWay = SHOP_OPT,
                                .mRewards = {{.mGained = GAINED_HERO, .mCfgID = ELF, .mColor = 2}}});
    ASSERT_EQ(shown.rewards.size(), 2u);
    EXPECT_EQ(std::get<HeroDT>(shown.rewards[1].what).mColor, 2);
    note(LEVEL_UPDATE);
    receive(
        JexMsgCommonItemGet{.mItemGetWay = USERLEVELUPREWARD, .mRewards = {{.mGained = GAINED_ITEM, .mCfgID = BOX}}});
    EXPECT_EQ(heard, "LEVEL_UPDATE ");
    EXPECT_EQ(shown.rewards.size(), 3u);  // nobody celebrates new levels yet
    PLAY_LEVEL_UP.answer([] {});
    receive(
        JexMsgCommonItemGet{.mItemGetWay = USERLEVELUPREWARD, .mRewards = {{.mGained = GAINED_ITEM, .mCfgID = BOX}}});
    EXPECT_EQ(shown.rewards.size(), 3u);
}
