#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "tables/constant.h"
#include "tables/display_res.h"
#include "tables/error_text.h"
#include "tables/game_text.h"
#include "tables/race_job.h"
#include "tables/screen_height.h"
#include "tables/skill.h"
#include "tables/status.h"
#include "tables/unit.h"

namespace fs = std::filesystem;

namespace {

/// Resource files of a test's own, in a folder that is gone afterwards. The client's working folder is there, too.
class Rows : public testing::Test {
protected:
    void SetUp() override {
        fs::create_directories(folder_);
        fs::current_path(folder_);
        resource_files().add_folder(folder_, true);
    }
    void TearDown() override {
        resource_files().remove_folder(folder_);
        fs::current_path(before_);
        fs::remove_all(folder_);
        renew_session();
    }

    void file(const std::string& name, std::string_view text) { ASSERT_TRUE(write_file(folder_ / name, text)); }

private:
    fs::path before_ = fs::current_path();
    fs::path folder_ = fs::temp_directory_path() / ("rows_test_" + std::to_string(::getpid()));
};

}  // namespace

TEST_F(Rows, UnitsKnowTheirKindSpeedAndSkills) {
    set_usable_height(2340);
    file("tables/Config_Unit.csv",
         "UnitID,UnitKind,UnitPvE,AttDisBase,AttSpeed,UnitSpeed,HPBase,ComAttack,Skill1,Skill2,UnitAD\n"
         "1,1,,350,2,4,1200|3|5,900,501,\n1,1,,350,0,0,,,501,\n2,3,1,,,,,,,\n");
    file("tables/cfgPVE/tower/Config_T_Unit.csv", "UnitID,UnitKind\n1,8\n5,8\n");
    load_unit_data();
    load_unit_td_data();
    set_usable_height(1920);

    const auto& heroes = get_unit_kind_data(OBJT_HERO);
    ASSERT_EQ(heroes.size(), 2u);
    EXPECT_EQ(heroes[0]->mUnitSpeed, 585);
    EXPECT_EQ(heroes[0]->mfAtkCD, 0.5);
    EXPECT_EQ(heroes[0]->mPkAtkDis, 350);
    EXPECT_EQ(heroes[0]->mHPBase.base, 1200);
    EXPECT_EQ(heroes[0]->get_unit_skills(), (std::vector<int32_t>{900, 501, 0}));
    EXPECT_EQ(heroes[0]->get_build_skill_id(), 900);
    EXPECT_EQ(heroes[1]->get_build_skill_id(), 501);
    EXPECT_EQ(heroes[1]->get_td_skl_id1(), 501);
    EXPECT_EQ(heroes[1]->get_near_far_text(), "近战");
    EXPECT_EQ(get_unit_data(1), heroes[1]);
    EXPECT_EQ(get_td_unit_data(1)->mUnitKind, OBJT_BUILD);
    EXPECT_TRUE(get_unit_kind_data(OBJT_GUAI).empty());
    EXPECT_TRUE(get_unit_data(2));
    EXPECT_TRUE(get_unit_data(5));
}

TEST_F(Rows, SkillLevelsEndAtTheFirstGap) {
    file("tables/Config_Skill.csv", "SkillID,SkillLv,UnitLv\n7,1,1\n7,2,30\n7,3,60\n8,1,1\n8,2,5\n8,4,9\n9,2,1\n");
    load_skill_csv();
    EXPECT_EQ(get_skill_cfg_data(7, 45)->mSkillLv, 2);
    EXPECT_EQ(get_skill_cfg_data(7, 0), nullptr);
    EXPECT_EQ(find_this_level_skill(45, get_skill_of(7)), nullptr);
    EXPECT_EQ(get_skill_up_state(7, 1).state, SKILL_UNLOCK);
    EXPECT_EQ(get_skill_up_state(7, 30).level, 2);
    EXPECT_EQ(get_skill_up_state(7, 45).state, SKILL_NO);
    EXPECT_EQ(get_skill_cfg_data(8, 99)->mSkillLv, 2);
    EXPECT_EQ(get_skill_icon(9), "");
    EXPECT_TRUE(get_skill_of(404).empty());

    table_of<TriggerCsv>().load_text("TriggerID,TriggerSkill,SkillFlagId\n1,7,\"3001,2|3002,0|x,5\"\n");
    const auto& tags = get_trigger_skillTag(1);
    ASSERT_EQ(tags.size(), 2u);
    EXPECT_EQ(tags[0].descId, 3001);
    EXPECT_EQ(tags[1].tagId, 5);
    EXPECT_EQ(get_trigger_skillId(404), 0);
}

TEST_F(Rows, LooksAndAurasNameTheirPictures) {
    table_of<JXRWuCsv>().load_text(
        "resid,scale,icntx,dj,gj,shadow\n1,-1,hero_a,0.1,0.08|-1,4\n2,0.8,hero_a|idle2,,,2\n");
    const JXRWuCsv& look = *get_rwu_cfg(1);
    EXPECT_EQ(look.mScale, 1);
    EXPECT_EQ(look.get_view_anima().animation, "hero_a");
    EXPECT_EQ(look.get_anima_cfg(ANI_DJ)->mCbfrm, 0);
    EXPECT_EQ(look.get_anima_cfg(ANI_GJ)->mCbfrm, -1);
    EXPECT_EQ(look.get_anima_cfg(ANI_SW), nullptr);
    EXPECT_EQ(look.get_shadow_frame(), "");
    EXPECT_EQ(look.get_half_icon(), "common/wenhao.png");
    EXPECT_EQ(get_rwu_cfg(2)->get_shadow_frame(), "yinying02.png");
    const LogCapture log;
    EXPECT_EQ(get_rwu_cfg(3), nullptr);
    EXPECT_TRUE(log.has("ResID = 3"));

    table_of<AuraCsv>().load_text("AuraID,AuraEffct\n1,lead_aura|idle\n2,lead_aura\n");
    EXPECT_EQ(get_aura_of(1)->getEffectInfo().path, "atlres/skleff/lead_aura");
    EXPECT_FALSE(get_aura_of(2)->getEffectInfo());
}

TEST_F(Rows, ConstantsFallBackOnTheirDefaults) {
    table_of<ConstCsv>().load_text("ConstID,cstValue,cstValue2\n1,abc|5|7,\n2,,9\n3,3|,\n");
    EXPECT_EQ(get_const_value(1, 7), 5);
    EXPECT_EQ(get_const_value(2, 7), 7);
    EXPECT_EQ(get_const_value2(2, 7), 9);
    EXPECT_EQ(get_value1_const(2, "x"), "");
    EXPECT_EQ(get_value1_const(4, "x"), "x");
    EXPECT_EQ(get_const_values(3).size(), 1u);
    EXPECT_TRUE(get_const_values(4).empty());
}

TEST_F(Rows, TextsShowWhatIsMissing) {
    file("Z20Text/Config_Txt_zh_CN.csv", "TxtId,TxtContent\n1,hello\n");
    file("Z20Text/TextID_Table.csv", "ID,TextTable\n1,a\n2,\n3,b\n");
    file("Z20Text/text/a.csv", "TxtId,pName,pDesc\n7,first,\n8,kept,words\n");
    file("Z20Text/text/b.csv", "TxtId,pName\n7,later\n");
    load_txt_data();
    clear_text_tables();
    for (const std::string& table : list_text_tables()) load_text_table(table);
    EXPECT_EQ(get_text_of(7).mName, "later");
    EXPECT_EQ(get_game_text(8, "x"), "words");
    EXPECT_EQ(get_game_text(7, "x"), "x");

    const TxtCsvItm& nine = get_text_of(9);
    EXPECT_EQ(get_text_of(10).mName, "lost10");
    EXPECT_EQ(nine.mName, "lost9");  // still, after another miss
    EXPECT_EQ(get_txt_cfg(9), nullptr);

    EXPECT_EQ(get_txt_of(1, "x"), "hello");
    EXPECT_EQ(get_txt_of(5), "lostTxt5");
    EXPECT_EQ(get_txt_of(5, "abc"), "abc5");
    EXPECT_EQ(get_txt_of(5, "abc"), "abc");
    EXPECT_EQ(get_txt_of(6, "def"), "def6");
    EXPECT_EQ(read_file(kMissingTipsFile), "5,abc\n6,def\n");

    table_of<RaceCsv>().load_text("RaceID,Name,TextID\n1,own,0\n2,own,8\n");
    EXPECT_EQ(get_race_of(1).mRaceName, "own");
    EXPECT_EQ(get_race_of(2).mRaceName, "words");
    EXPECT_EQ(get_race_of(3).mRaceID, 0);
}

TEST_F(Rows, ServerCodesAreToldOrNot) {
    file("tables/Config_ErrorMes.csv", "PromptId,PromptContent,WheToShow\n10,no gold,0\n11,quiet,1\n4032,wait %s,0\n");
    load_error_code();
    EXPECT_EQ(error_text(202, 10), "no gold");
    EXPECT_EQ(error_text(202, 11), std::nullopt);
    EXPECT_EQ(error_text(202, 11, 0, true), "msgId = 202, codeId = 11");
    EXPECT_EQ(error_text(202, 0, 0, true), std::nullopt);
    EXPECT_EQ(error_text(202, 4032, 125), "wait 00:02:05");
}
