#include "content.h"
#include "tables/battle_copy.h"
#include "tables/bond.h"
#include "tables/building_tech.h"
#include "tables/item.h"
#include "tables/load_steps.h"
#include "tables/red_dot.h"
#include "tables/rune.h"
#include "tables/skill.h"
#include "tables/system.h"
#include "tables/unit.h"
#include "tests/tables/table_files.h"

using Reload = TableFiles;

/// One of each way in which rows are kept; the address sanitizer sees what the comparisons would miss.
TEST_F(Reload, LeavesWhatOthersHoldAlive) {
    use_game_content();
    load_all_tables();
    const auto& heroes = get_unit_kind_data(OBJT_HERO);
    const JXUnitDT& hero = *heroes.front();
    const std::string& name = hero.get_unit_name();
    const SkillLevels& skill = get_skill_of(hero.get_pve_skl_id1());
    const JXTchOBJ& talent = *get_tech_obj(table_of<JXBldTchCsv>().last()->mTechID);
    const CopyBatCsv& copy = *get_bat_main_data(1)->get_main_copy(1);
    const auto& dots = get_class_reds("QvMainCity");
    const auto& shops = get_system_shops();
    const auto& bond = get_fetter_kind_of(get_All_kind_fetter().front()->mFettersKind);

    load_all_tables();

    ASSERT_NE(get_unit_data(hero.mUnitID), &hero);
    EXPECT_EQ(heroes.size(), get_unit_kind_data(OBJT_HERO).size());
    EXPECT_EQ(name, get_unit_data(hero.mUnitID)->get_unit_name());
    EXPECT_EQ(skill.at(1).mSkillDes, get_skill_of(hero.get_pve_skl_id1()).at(1).mSkillDes);
    EXPECT_EQ(talent.get_first_data()->mTechNm, get_tech_obj(talent.mTchID)->get_first_data()->mTechNm);
    EXPECT_EQ(copy.mWaveFile, get_bat_copy_data(copy.mCopyID)->mWaveFile);
    EXPECT_EQ(dots.size(), get_class_reds("QvMainCity").size());
    EXPECT_EQ(dots.back()->mWidGetN, get_class_reds("QvMainCity").back()->mWidGetN);
    EXPECT_EQ(shops, get_system_shops());
    EXPECT_EQ(bond.at(1)->mFettersName, get_All_kind_fetter().front()->mFettersName);
}

TEST_F(Reload, ShowsTheNewRowsAndKeepsLostOnesOfSomeTables) {
    const auto load = [&](const std::string& rows) {
        write("tables/Config_Item.csv", "ItemID,ItemLv\n" + rows);
        write("tables/Config_Rune.csv", "RuneId,Score\n" + rows);
        table_of<JXItemCsv>().load();
        table_of<RuneCsvCompose>().load();
    };
    load("1,10\n2,20\n");
    load("1,11\n");
    EXPECT_EQ(get_item_of(1)->mItemLv, 11);
    EXPECT_EQ(get_item_of(2), nullptr);
    EXPECT_EQ(get_rune_compose_data(1)->mScore, 11);
    EXPECT_EQ(get_rune_compose_data(2)->mScore, 20);
    EXPECT_EQ(get_rune_kind_table(0, 0).size(), 1u);  // lists are never added to
}
