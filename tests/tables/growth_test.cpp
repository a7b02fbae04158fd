#include <gtest/gtest.h>

#include "base/log.h"
#include "tables/castle_stage.h"
#include "tables/constant.h"
#include "tables/growth.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/level_segment.h"
#include "tables/player_facts.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

/// Fills a table from its text; each test begins with an empty session.
template <class Row>
void given(std::string text) {
    table_of<Row>().load_text(std::move(text));
}

class Growth : public testing::Test {
protected:
    void TearDown() override { renew_session(); }
};

struct Somebody : PlayerFacts {
    int32_t shared_level = 1;
    int64_t gold = 0;
    StrongestHero strongest;

    int32_t getVahaHeroLv() const override { return shared_level; }
    int64_t get_my_unique_item(int32_t) const override { return gold; }
    StrongestHero getMaxHeroObj() const override { return strongest; }
};

Somebody& given_player() {
    auto player = std::make_shared<Somebody>();
    session().put<PlayerFacts>(player);
    return *player;
}

}  // namespace

TEST_F(Growth, CurvesRiseWithinTheirSegments) {
    given<BatCsvSubSet>(
        "SubID,SecL,SecH,ValueA,AddA,AddB\n103,1,10,100,10,20\n104,11,20,100,5,15\n102,1,10,100,10,30\n");
    given<InstituteCsvCastle>("CastleLv,AttrAdd\n10,1.5\n20,2\n");
    given<JXUnitDT>("UnitID,UnitKind,HPBase\n6001,6,40\n");
    EXPECT_DOUBLE_EQ(cal_castle_atr_F(5), 262.5);
    EXPECT_EQ(get_castle_life_value(5), 10500);
    EXPECT_EQ(get_castle_up_cost(11), 106);
    EXPECT_EQ(get_castle_up_cost(20), 250);
    EXPECT_EQ(get_archer_up_cost(1), 112);
    EXPECT_EQ(get_archer_up_cost(10), 400);

    const LogCapture log;
    EXPECT_EQ(get_castle_up_cost(21), 1);
    EXPECT_EQ(get_archer_up_cost(99), 1);
    EXPECT_EQ(cal_castle_atr_F(11), 1);
    EXPECT_EQ(log.lines(), 3);
}

TEST_F(Growth, StagesAreFoundByLevel) {
    given<InstituteCsvCastle>("CastleLv\n10\n20\n30\n");
    EXPECT_EQ(get_castle_data_index(9), 1);
    EXPECT_EQ(get_castle_data_index(10), 2);
    EXPECT_EQ(get_castle_data_index(30), 3);
    for (const auto& [level, stage_end] : {std::pair{10, 10}, {11, 20}, {0, 30}, {45, 30}}) {
        EXPECT_EQ(get_level_data_of_castle(level)->mCastleLv, stage_end) << level;
    }

    given<TrainingCsvArcher>("ArcherLv,Avatar\n20,a\n40,b\n60,c\n");
    EXPECT_EQ(get_level_data_of_archer(21)->mArcherLv, 40);
    for (const auto& [level, reached] : {std::pair{25, 20}, {15, 0}, {60, 0}}) {
        EXPECT_EQ(get_archer_cur_lv(level), reached) << level;
    }
    for (const auto& [level, before] : {std::pair{40, 20}, {20, 0}, {70, 0}}) {
        EXPECT_EQ(get_archer_pre_lv(level), before) << level;
    }
    EXPECT_EQ(get_archer_res(9), "c");
    EXPECT_EQ(get_archer_res(0), "archer_1001");
}

TEST_F(Growth, GradesAreBroughtIntoRange) {
    given<HeroGrade>(
        "UnitType,HeroGrade,MaxLv,GradeColor,GradeAttr,GradeAttrAdd,NeedHeroG1,NeedHeroN1\n"
        "1,1,20,1,1.2,0,5,0\n1,2,40,7,1.5,3,1,2\n2,1,30,2,1,0,,\n2,9,90,2,1,0,,\n");
    EXPECT_EQ(get_grade_of(0, 0)->mMaxLv, 20);
    EXPECT_EQ(get_grade_of(99, 2)->mMaxLv, 90);
    EXPECT_EQ(get_grade_of(1, 3), nullptr);
    EXPECT_TRUE(is_max_grade(2));
    EXPECT_FALSE(is_max_grade(1));
    EXPECT_FALSE(can_up_grade(1));
    EXPECT_TRUE(can_up_grade(2));
    EXPECT_TRUE(get_up_grade_need(5));
    EXPECT_EQ(get_grade_of(1)->get_pvp_hero_tag(), "icons/icngrade/hero/XY_lvse.png");
    EXPECT_EQ(get_grade_of(2)->get_pvp_hero_tag(), "icons/icngrade/hero/yxjfk_6.png");

    given<QvGradeUnit>("UnitType,UnitGrade,UnitLv,BigFrmStar\n2,0,20,\n2,0,40,\n1,5,0,star|3\n1,9,0,star\n");
    EXPECT_EQ(get_unit_grade(GRADE_UNT_LEAD, 35)->mUnitLv, 40);
    EXPECT_EQ(get_unit_grade(GRADE_UNT_LEAD, 41), nullptr);
    EXPECT_EQ(get_unit_grade(GRADE_UNT_HERO, 1)->mStarNum, 3);
    EXPECT_EQ(get_unit_grade(GRADE_UNT_HERO, 2)->mStarImg, "");
    EXPECT_EQ(get_unit_grade(GRADE_UNT_HERO, 0), nullptr);
}

TEST_F(Growth, HeroesGrowByLevelAndGrade) {
    given<HeroLvUp>("Level,HeroAttr\n1,1.5\n");
    given<HeroGrade>("UnitType,HeroGrade,MaxLv,GradeAttr,GradeAttrAdd\n1,1,120,1.2,2\n2,1,120,1.2,0.3\n");
    given<JXUnitDT>("UnitID,UnitKind,MaxGrade,AttBase\n1,1,1,100|3\n2,2,1,100\n3,1,15,100\n");
    EXPECT_EQ(get_unit_data(1)->count_hero_atk(1, 1), 380);
    EXPECT_EQ(get_unit_data(2)->count_hero_atk(1, 1), 0);
    EXPECT_EQ(cal_hero_base_atr(100, 1, 1, 2), 210);
    EXPECT_EQ(cal_hero_base_atr(100, 9, 1, 7), 100);

    EXPECT_EQ(get_hero_unit_userLv(1, 150).level, 120);
    EXPECT_TRUE(get_hero_unit_userLv(1, 120).capped);
    EXPECT_FALSE(get_hero_unit_userLv(1, 100).capped);
    EXPECT_EQ(get_hero_unit_userLv(3, 150).level, 150);

    given<QvWakeLv>("WakeLv,WakeAttr\n0,\"102,0,3,3\"\n1,\"102,0.05,3,3\"\n2,\"102,0.1,3,3|214,0.03,2,0\"\n");
    const auto power = [](int32_t wake) { return 100.5 + wake; };
    const auto changes = GetWakeUpAtrChange(get_unit_data(1), 1, 1, 2, power);
    ASSERT_EQ(changes.size(), 3u);
    EXPECT_EQ(changes[0].mLastVal, 19);
    EXPECT_EQ(changes[0].mCurVal, 38);
    EXPECT_EQ(changes[1].mLastPer, 0);
    EXPECT_EQ(changes[2].mLastVal, 102);
    EXPECT_EQ(changes[2].mCurVal, 103);
    EXPECT_TRUE(GetWakeUpAtrChange(get_unit_data(1), 1, 1, 9, power).empty());
}

TEST_F(Growth, LevelsCostWhatLiesBetweenThem) {
    given<ConstCsv>("ConstID,cstValue\n21001,100001\n21002,7\n21003,50\n");
    given<HeroLvUp>(
        "Level,LevelUpCost1,LevelUpCost2,LevelUpCost3,Cost1All,Cost2All,Cost3All,HeroAttr\n"
        "10,5,0,7,1000,0,0,2\n11,5,1,7,1200,0,0,2\n12,5,0,0,1600,0,0,2\n");
    EXPECT_EQ(get_LvUp_cost(10, 12), (std::vector<ItemCount>{{100001, 600}}));
    EXPECT_TRUE(get_LvUp_cost(12, 10).empty());
    EXPECT_EQ(get_lvCost_cfg(10)->mHeroCList, (std::vector<ItemCount>{{50, 7}, {100001, 5}}));
    EXPECT_EQ(get_lvCost_cfg(301)->mHeroLv, 12);
    EXPECT_EQ(get_hero_level_atr(301), 1);
    EXPECT_EQ(get_next_need_cost3_lv(10), 11);
    EXPECT_EQ(get_next_need_cost3_lv(12), 12);

    Somebody& player = given_player();
    player.gold = 250;
    EXPECT_EQ(get_can_up_lv(10, 12), 11);
    EXPECT_EQ(get_can_up_lv(10, 9), 10);
}

TEST_F(Growth, SharedLevelCapsHeroesAndOffersJumps) {
    Somebody& player = given_player();
    given<HeroCsvLvUpLmt>("PriestsLv,HeroMaxLv\n1,100\n5,140\n10,180\n");
    for (const auto& [shared, cap, next] : {std::tuple{0, 100, 5}, {7, 140, 10}, {12, 180, 0}}) {
        player.shared_level = shared;
        EXPECT_EQ(get_hero_max_vha_lv().cap, cap) << shared;
        EXPECT_EQ(get_hero_max_vha_lv().next, next) << shared;
    }

    given<HeroGrade>("UnitType,HeroGrade,MaxLv\n1,1,50\n1,2,80\n1,3,120\n");
    given<HeroLvUp>("Level,HeroAttr\n30,1\n50,1\n60,1\n80,1\n");
    EXPECT_FALSE(is_can_up_skip(1, 1).offered);
    player.strongest = {.unit = 1, .grade = 3, .level = 90};
    EXPECT_EQ(is_can_up_skip(3, 30).level, 80);
    EXPECT_EQ(is_can_up_skip(1, 30).level, 50);
    EXPECT_FALSE(is_can_up_skip(3, 61).offered);  // 29 levels below the strongest
    EXPECT_FALSE(is_can_up_skip(1, 45).offered);  // hardly a jump
}

TEST_F(Growth, ArmiesAndLeadersMultiplyTheirBase) {
    given<JXUnitDT>("UnitID,UnitKind,HPBase,AttBase\n4001,4,250,1\n2001,2,1,41\n");
    given<TrainingCsvArmy>("ExForceLv,ExForceAttr\n0,1\n5,3\n");
    given<TrainingCsvLead>("CenturionLv,CenturionAttr\n9,7\n");
    given<TrainingCsvLeadCmd>("CmdLv,GradeAttr\n2,3\n");
    EXPECT_EQ(get_army_life_value(4001, 5), 750);
    EXPECT_EQ(get_army_life_value(9, 5), 0);
    EXPECT_EQ(get_lead_att_value(2001, 2, 9), 861);
    EXPECT_EQ(get_lead_att_value(2001, 1, 9), 0);
}
