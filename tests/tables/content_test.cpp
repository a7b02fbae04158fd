#include <gtest/gtest.h>

#include "base/log.h"
#include "content.h"
#include "tables/activity/celebration.h"
#include "tables/arena/ids.h"
#include "tables/artifact.h"
#include "tables/attribute_show.h"
#include "tables/battle_config.h"
#include "tables/battle_copy.h"
#include "tables/bond.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/castle/ids.h"
#include "tables/castle_stage.h"
#include "tables/constant.h"
#include "tables/error_text.h"
#include "tables/growth.h"
#include "tables/guide.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/item.h"
#include "tables/item_face.h"
#include "tables/load_steps.h"
#include "tables/module_rules.h"
#include "tables/nickname.h"
#include "tables/relic.h"
#include "tables/rune.h"
#include "tables/shop/ids.h"
#include "tables/skill.h"
#include "tables/system.h"
#include "tables/task.h"
#include "tables/tavern/ids.h"
#include "tables/temple.h"
#include "tables/temple/ids.h"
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
    EXPECT_EQ(get_unit_data(UNIT_CASTLE)->mUnitKind, OBJT_TOWER);
    EXPECT_EQ(get_unit_data(UNIT_ARCHER)->mUnitKind, OBJT_ARCHER);
    EXPECT_EQ(get_LvUp_cost(1, get_max_hero_level()).size(), 3u);
    EXPECT_FALSE(get_random_nickStr().empty());
    renew_session();
}

/// What the checker of ids can't see in the files.
TEST(Content, ThingsFitTogether) {
    use_game_content();
    load_all_tables();

    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        EXPECT_FALSE(get_relic_of(item.mItemID) || get_artifact_data(item.mItemID) ||
                     get_rune_compose_data(item.mItemID));
        EXPECT_EQ(item.is_box_item(), !item.get_box_contents().empty()) << item.get_item_name();
        EXPECT_TRUE(!item.is_hero_frag() || get_unit_data(item.get_frag_unit())) << item.mItemID;
        EXPECT_TRUE(!item.is_equip_item() || !item.get_prop_show().empty()) << item.get_item_name();
    }
    for (const ArtifactCsv* artifact : get_artifact_list()) {
        for (const ItemCount& part : artifact->mActParts) {
            EXPECT_TRUE(part.mCfgID == 0 || get_relic_of(part.mCfgID)) << artifact->mItemName;
        }
    }
    for (const ConstCsv& constant : table_of<ConstCsv>().rows()) {  // prices name things
        const auto item = static_cast<int32_t>(constant.mCstValue);
        const bool is_item = item > 100000 && item < 200000;
        EXPECT_TRUE(!is_item || get_item_face(item)) << constant.mConstID;
    }
    for (const JXBuildCsv& building : get_all_building_cfg()) {
        for (int32_t branch = 1; branch <= MAX_TECH_BRANCH; ++branch) {
            for (int32_t depth = 1; const JXTchOBJ* tech = get_tech_at(building.mBuildID, branch, depth); ++depth) {
                EXPECT_EQ(tech->has_pre_tech(), depth > 1 && tech->get_pre_tch()) << tech->mTchID;
            }
        }
    }
    EXPECT_EQ(get_module_sub_show(SID_SHOP, {.stage = 100}).size(), 9u);
    EXPECT_EQ(get_module_sub_show(SID_TRAIN, {.stage = 100}), (std::vector<int32_t>{1, 2, 3}));
    EXPECT_FALSE(get_modoule_openSt(SID_PUB, {.stage = 1}));
    renew_session();
}

/// An event that counts down to its end isn't locked on a day between.
TEST(Content, WhatRunsInTheWeekIsOpenAllTheTime) {
    use_game_content();
    load_all_tables();
    for (const SystemCsv& system : table_of<SystemCsv>().rows()) {
        if (system.mClosePara.empty()) continue;
        for (int64_t hours = 0; hours < 7 * 24; ++hours) {
            const ModuleFacts facts{.server_time = 1'750'000'000 + hours * 3600, .stage = 100};
            const auto run = get_modoule_week_time(system.mSystemId, facts);
            if (!run) break;
            const bool runs = run->start <= facts.server_time && facts.server_time < run->end;
            EXPECT_EQ(get_modoule_openSt(system.mSystemId, facts), runs) << system.mSystemNa << " " << hours;
        }
    }
    renew_session();
}

/// Numbers that load well and give the player nothing, or what nobody can reach.
TEST(Content, GrowthIsWorthItsPrice) {
    use_game_content();
    load_all_tables();

    for (const JXBldTchCsv& talent : table_of<JXBldTchCsv>().rows()) {
        const auto operations = read_attr_operations(talent.mTchAttr);
        for (const JXAttrExe& gain : operations.list) {  // a share of what a building doesn't grow is nothing
            const bool grown = gain.mPropID == PROP_MaxHP || gain.mPropID == PROP_Attack || gain.mPropID == PROP_Armor;
            EXPECT_TRUE(grown || gain.mMethod == MTHD_ADD_TO) << talent.mTechNm;
        }
    }
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        for (const JXAttrExe& gain : item.mItemAttr.list) {
            const bool percent = get_attr_of(gain.mPropID)->isShowPer == 1;
            EXPECT_NE(setPropValueShow(percent, gain.mAttVal, 0, gain.mPropID), "0") << item.get_item_name();
            EXPECT_TRUE(gain.mPropID != PROP_CriticalV || gain.mAttVal <= 25) << item.get_item_name();
        }
    }
    for (const int32_t whetstone : {111001, 111002, 111003}) EXPECT_GT(get_item_of(whetstone)->mItemHeight[0], 0);
    for (const FetterCsv& bond : table_of<FetterCsv>().rows()) {
        for (const FetterCsv::Member& member : bond.mHeroParts) {
            EXPECT_LE(member.mColor, get_unit_data(member.mCfgID)->mMaxGrade) << bond.mFettersName;
        }
    }
    renew_session();
}

/// Rules find their rows by place or by a fixed id; rows that stand otherwise load well and break the game.
TEST(Content, RowsStandWhereTheRulesLookForThem) {
    use_game_content();
    load_all_tables();

    for (const double power : {0.0, 1e12}) {  // neither the weakest nor the strongest player meets harmless enemies
        const StageStrength strength = get_bat_main_data(1)->get_prop_coef(1, power);
        EXPECT_GT(strength.mRndDif, strength.mCfgDif / 2);
    }
    EXPECT_EQ(get_bat_main_data(1)->mBatID, 1);
    EXPECT_EQ(get_bat_view_data()->get_main_copy(0)->mBatKind, 30100);
    EXPECT_EQ(error_text(102, 1), std::nullopt);  // success
    for (const int32_t arena : {PVP_COPY1, PVP_COPY2}) {
        EXPECT_TRUE(get_bat_copy_data(get_const_whole(arena)));
    }
    for (const int32_t period : {1, 2, 3}) {  // servers know the celebration's trials by these kinds
        const int32_t copy = get_hero_trial_data(period)->mCopyID;
        EXPECT_EQ(get_bat_copy_data(copy)->mBatKind, BAT_ACT_TRIAL_1 + period - 1);
    }

    for (int32_t level = 1; level <= get_castle_max_level(); ++level) {
        EXPECT_EQ(get_level_data_of_castle(level)->mCastleLv, (level + 9) / 10 * 10);
        EXPECT_EQ(get_level_data_of_archer(level)->mArcherLv, (level + 19) / 20 * 20);
    }
    for (const int32_t group : {GRADE_ORDINARY, GRADE_ROYAL}) {
        EXPECT_EQ(get_grade_of(HGID_15, group)->mMaxLv, get_max_hero_level());
    }
    EXPECT_GT(get_hero_max_vha_lv().cap, 0);
    EXPECT_TRUE(get_hall_valor_data(get_const_whole(CIDEnum::upSpiritMinLv)));
    for (const double percent : {100.0, 0.5, 0.0}) EXPECT_TRUE(get_eff_castle(percent)) << percent;
    for (const auto& [group, rows] : get_all_team_atr()) {
        const AtrTeamCsv* first = rows.front();
        EXPECT_EQ(group <= 6 ? get_atr6_team(first->mPoints) : get_atr7_team(1, first->mAtrType), first);
    }
    EXPECT_EQ(get_all_team_atr().size(), 8u);
    for (const TriggerCsv& trigger : table_of<TriggerCsv>().rows()) EXPECT_EQ(trigger.mTriggerSkill, trigger.mTriID);
    for (const commonTask& task : table_of<commonTask>().rows()) EXPECT_FALSE(get_mTask_data(task.mTaskID));

    EXPECT_NE(get_help_tips(2).find(get_system_cfg(SID_PUB)->mSystemNa), std::string::npos);
    EXPECT_TRUE(get_bat_confirm(3));  // the victory that has opened the tavern
    EXPECT_FALSE(get_circle_table().empty());
    renew_session();
}
