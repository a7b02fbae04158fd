#include <gtest/gtest.h>

#include "base/log.h"
#include "content.h"
#include "tables/constant.h"
#include "tables/growth.h"
#include "tables/hero_level.h"
#include "tables/load_steps.h"
#include "tables/nickname.h"
#include "tables/skill.h"
#include "tables/unit.h"

/// The game's own tables, loaded as the client loads them.
TEST(Content, LoadsWithoutAWordAndIsAlive) {
    use_game_content();
    const LogCapture log;
    load_all_tables();
    EXPECT_EQ(log.text(), "");

    const auto& heroes = get_unit_kind_data(OBJT_HERO);
    EXPECT_GE(heroes.size(), 40u);
    for (const JXUnitDT* hero : heroes) {
        EXPECT_FALSE(hero->get_unit_title().empty()) << hero->mUnitID;
        EXPECT_FALSE(hero->get_unit_desc_ex().empty()) << hero->mUnitID;
        EXPECT_GT(hero->count_hero_hp(1, 1), 0) << hero->mUnitID;
        EXPECT_TRUE(get_skill_cfg_data(hero->get_pve_skl_id1(), 1)) << hero->mUnitID;
        EXPECT_TRUE(hero->get_unit_res()) << hero->mUnitID;
    }
    EXPECT_EQ(get_unit_data(CASTLE_UNIT)->mUnitKind, OBJT_TOWER);
    EXPECT_EQ(get_unit_data(ARCHER_UNIT)->mUnitKind, OBJT_ARCHER);
    EXPECT_EQ(get_LvUp_cost(1, get_max_hero_level()).size(), 3u);
    EXPECT_LT(get_const_value(1121, 1), 1);  // else the main stages' enemies have no strength left
    EXPECT_FALSE(get_random_nickStr().empty());
    renew_session();
}
