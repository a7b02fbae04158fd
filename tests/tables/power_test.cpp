#include "tables/power.h"

#include <gtest/gtest.h>

#include <array>

#include "base/log.h"
#include "tables/artifact.h"
#include "tables/building.h"
#include "tables/constant.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/item.h"
#include "tables/player_facts.h"
#include "tables/relic.h"
#include "tables/rune.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

class Power : public testing::Test {
protected:
    void SetUp() override {
        table_of<JXUnitDT>().load_text("UnitID,UnitKind,UnitRace,ForceP\n1,1,2,1.2\n2,2,7,2\n3,3,1,1\n4,8,0,0.5\n");
        table_of<HeroLvUp>().load_text("Level,HeroAttr\n1,2\n");
        table_of<HeroGrade>().load_text("UnitType,HeroGrade,GradeAttr,GradeAttrAdd\n1,1,1.5,3\n");
    }
    void TearDown() override { renew_session(); }
};

struct Bonuses : PlayerFacts {
    double get_temple_star_power(int32_t star_kind) const override { return star_kind; }
    double get_unit_slot_rune_power(int32_t unit_kind) const override { return unit_kind * 10; }
    double get_shenx_power(int32_t statue_kind) const override { return statue_kind * 100; }
};

}  // namespace

TEST_F(Power, OfHeroesAndWhatTheyWear) {
    const JXUnitDT* hero = get_unit_data(1);
    EXPECT_DOUBLE_EQ(power_of_base_hero(1, 1, hero), 7.2);
    EXPECT_EQ(power_of_base_hero(1, 1, get_unit_data(3)), 0);

    table_of<JXItemCsv>().load_text("ItemID,ItemKind,ItemScore,ItemRace\n1,3,100|50,2\n2,3,100|50,1\n3,4,80|20.5,\n");
    const Wearer wearer{hero, 7.2};
    EXPECT_DOUBLE_EQ(power_of_item(1, wearer), 133.6);
    EXPECT_DOUBLE_EQ(power_of_item(2, wearer), 100);
    EXPECT_DOUBLE_EQ(power_of_item(1), 100);
    EXPECT_DOUBLE_EQ(power_of_item(3), 80);
    EXPECT_DOUBLE_EQ(power_of_item(3, wearer), 81.476);

    table_of<ArtifactCsv>().load_text("ArtifactID,ArtifactLv,Score\n5,1,200|10\n");
    table_of<RelicCsv>().load_text("RelicID,RelicForce\n7,15\n8,25\n");
    EXPECT_DOUBLE_EQ(power_of_artifact(5, 1, std::array{7, 8, 404}, wearer), 240.72);
}

TEST_F(Power, OfRuneSlotsGoesToEveryKindOfUnit) {
    table_of<ConstCsv>().load_text("ConstID,cstValue\n1160,0.1\n1161,1\n");
    table_of<RuneCsvCompose>().load_text("RuneId,Score\n1,50\n");
    table_of<RuneAddAttr>().load_text("AddAttrGroup,Score,AddAttr1,AddAttr2,AddAttr3\n9,30,,,\"102,1,2,0\"\n");
    const std::array extras{RuneExtra{9, 3}, RuneExtra{9, 1}, RuneExtra{9, 7}};
    const auto power = slot_rune_power(1, {{PROP_MaxHP, 1000}, {PROP_Attack, 100}, {PROP_HitV, 5}}, extras);
    EXPECT_EQ(power.size(), 6u);
    EXPECT_DOUBLE_EQ(power.at(OBJT_HERO), 250);
    EXPECT_DOUBLE_EQ(power.at(OBJT_ARCHER), 280);
}

TEST_F(Power, OfOtherUnitsCountsTempleRunesAndStatues) {
    session().put<PlayerFacts>(std::make_shared<Bonuses>());
    table_of<TrainingCsvLead>().load_text("CenturionLv,CenturionAttr\n1,7\n");
    table_of<TrainingCsvLeadCmd>().load_text("CmdLv,GradeAttr\n2,3\n");
    table_of<JxBuildUpCsv>().load_text("BuildingID,BuildingLv,BuildingAttr\n4,1,9\n");
    EXPECT_DOUBLE_EQ(cal_unit_power(1, OBJT_LEAD, 2, 2), (21 + 1 + 20) * 2 + 300);
    EXPECT_DOUBLE_EQ(cal_unit_power(1, OBJT_BUILD, 4), (9 + 5 + 80) * 0.5 + 400);
    EXPECT_EQ(cal_unit_power(1, OBJT_GUAI, 3), 0);
    EXPECT_EQ(cal_unit_power(1, OBJT_LEAD, 404, 1), 0);
    const LogCapture log;
    EXPECT_DOUBLE_EQ(cal_unit_power(1, OBJT_LEAD, 2), (7 + 1 + 20) * 2 + 300);
    EXPECT_EQ(log.lines(), 1);
}
