#include "table_files.h"
#include "tables/battle_config.h"
#include "tables/battle_copy.h"
#include "tables/constant.h"
#include "tables/enemy_team.h"
#include "tables/formation.h"

namespace {

struct BattleTables : TableFiles {};

TEST_F(BattleTables, StagesTakeTheirCopiesInTurn) {
    write("tables/Config_Copy.csv", "CopyID,CopyGroup,MonsterFile\n7,5,old\n");
    write("tables/Config_CopyMain.csv", "CopyID,CopyGroup,MonsterFile\n1,1,a\n2,1,b\n3,1,c\n7,5,new\n8,0,\n");
    write("tables/cfgPVE/Config_Battle.csv",
          "BattleID,MonsterFile,MonsterFile5,MonsterFile10,LoadMethod,Diff,DiffPara\n0,7,0,0,1,1,1\n1,1,0,1,2,1,1\n20,"
          "1,1,0,2,1,1\n100,7,0,0,1,2,1.1\n");
    load_battle_copy_data();
    load_main_battle_data();

    EXPECT_EQ(get_bat_copy_data(7)->get_monster_wave("main/"), "tables/cfgPVE/waves/main/new.csv");
    EXPECT_EQ(get_copy_group(5).size(), 2u);
    EXPECT_EQ(get_bat_copy_data(8)->get_monster_wave(), "");
    const auto copy = [](int32_t stage) { return get_bat_main_data(stage)->get_main_copy(stage)->mCopyID; };
    EXPECT_EQ(copy(7), 2);   // an ordinary one
    EXPECT_EQ(copy(5), 3);   // no copy of its own: as an ordinary one
    EXPECT_EQ(copy(25), 2);  // fifths and tenths have their own turns
    EXPECT_EQ(copy(10), 1);
    EXPECT_EQ(copy(35), 3);
    EXPECT_EQ(copy(5000), 7);
    EXPECT_EQ(get_bat_main_data(0)->mBatID, 1);
    EXPECT_EQ(get_bat_main_data(-1), nullptr);
    EXPECT_EQ(get_bat_view_data()->mBatID, 0);
}

TEST_F(BattleTables, StagesMeetThePlayersPowerWithinLimits) {
    write("tables/Config_Const.csv", "ConstID,cstValue\n1120,1\n1121,0.3\n1122,-0.2\n1171,10\n");
    write("tables/cfgPVE/Config_Battle.csv", "BattleID,Diff,DiffPara\n1,1,1\n100,2,1.1\n");
    write("tables/cfgPVE/Config_BattleLv.csv", "BattleR\n170\n");
    table_of<ConstCsv>().load();
    load_main_battle_data();
    const MainBatCsv& row = *get_bat_main_data(102);
    EXPECT_NEAR(row.get_prop_coef(102, 24.2).mRndDif, 2.42, 1e-9);
    EXPECT_NEAR(row.get_prop_coef(102, 24.2 * 1.1).mSupp, 0.1, 1e-9);
    EXPECT_NEAR(row.get_prop_coef(102, 1e9).mRndDif, 2.42 * 0.7, 1e-9);
    EXPECT_NEAR(row.get_prop_coef(102, 0).mRndDif, 2.42 * 1.2, 1e-9);
    EXPECT_EQ(get_battle_day_diff(1), 170);
    EXPECT_EQ(get_battle_day_diff(2), 150);
    remove_battle_day_csv();
    EXPECT_EQ(get_battle_day_diff(1), 150);
}

TEST_F(BattleTables, CastlesAndLineUpsStandOnTheirStep) {
    write("tables/Config_CastleEff.csv", "CastleEffect,CastleHP\na,100\nb|x,75\nc,50\nd,25\ne,0\n");
    write("tables/cfgPVE/Config_Lineup.csv",
          "LineupType,RacePoint,AttrAdd\n1,10,x\n2,30,y|z\n7,0,one\n7,0,two\n0,5,none\n");
    table_of<CsvEffCastle>().load();
    table_of<AtrTeamCsv>().load();
    const auto look = [](double percent) { return get_eff_castle(percent) ? get_eff_castle(percent)->mAtlNm : ""; };
    EXPECT_EQ(look(80) + look(75) + look(1) + look(0) + look(-5) + look(120), "abdee");
    EXPECT_EQ(get_eff_castle(75)->mAnima, "x");
    EXPECT_EQ(get_atr6_team(9), nullptr);
    EXPECT_EQ(get_atr6_team(29)->mPoints, 10);
    EXPECT_EQ(get_atr6_team(734)->mAtrAdd.size(), 2u);
    EXPECT_EQ(get_atr7_team(2, 7)->mAtrAdd[0], "two");
    EXPECT_EQ(get_atr7_team(3, 7), nullptr);
    EXPECT_EQ(get_atr7_team(0, 7), nullptr);
}

TEST_F(BattleTables, EnemyTeamsLeavePlacesEmpty) {
    write("tables/cfgPVE/Config_EnemyHero.csv",
          "CfgID,Hero1,Hero3,Hero4,ExForce2,Centurion\n5,10101|30|4,10102|20,10103,4001|9,\n");
    table_of<PvETeamCsv>().load();
    const PvETeamCsv& team = *get_pve_team(5);
    EXPECT_EQ(team.mHeros[0]->mColor, 4);
    EXPECT_EQ(team.mHeros[2]->mHeroLv, 20);
    EXPECT_FALSE(team.mHeros[1] || team.mHeros[3] || team.mLeadDT || team.mArmY[0]);
    EXPECT_EQ(team.mArmY[1]->mCfgID, 4001);
}

TEST_F(BattleTables, BornPointsReadWhatIsThere) {
    write("borns/f.obj", "1|0.5!3|1,10,20|2,30,40|5,6!2|1,2\n!1|1,1,1\n!1|2,2,2|what!no|1,2,3");
    const auto born = load_born_points("f");
    ASSERT_TRUE(born);
    EXPECT_EQ(born->mflags, 1);
    EXPECT_EQ(born->mDelay, 0.5);
    EXPECT_EQ(born->get_borns_of(BORN_BGN)->size(), 2u);
    EXPECT_EQ(born->get_first_born(BORN_BGN)->mPos.y, 20);
    EXPECT_TRUE(born->get_borns_of(BORN_MID)->empty());
    EXPECT_EQ(born->get_first_born(BORN_MID), nullptr);
    EXPECT_EQ(born->get_borns_of(BORN_END)->size(), 2u);
    EXPECT_FALSE(load_born_points(""));
    EXPECT_FALSE(load_born_points("nowhere"));
    EXPECT_FALSE(read_born_points("1|0.5"));
}

TEST_F(BattleTables, FacingsAndKindsKeepTheirBorders) {
    const auto face = [](double x, double y) {
        const NpcFacing facing = make_npc_face_dir(x, y);
        return std::to_string(facing.face) + (facing.mirrored ? "m" : "");
    };
    EXPECT_EQ(face(0, 1) + face(1, 1) + face(1, 0) + face(1, -1) + face(0, -1), "12345");
    EXPECT_EQ(face(-1, -1) + face(-1, 0) + face(-1, 1) + face(0, 0), "4m3m2m3");
    EXPECT_FALSE(is_pvp_copy(20800) || is_pvp_copy(20820) || is_copy_pvp_mode(21800));
    EXPECT_TRUE(is_pvp_copy(20801) && is_pvp_copy2(21301));
}

}  // namespace
