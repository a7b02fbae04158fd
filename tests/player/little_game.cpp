#include "player/little_game.h"

#include "tables/artifact.h"
#include "tables/building.h"
#include "tables/constant.h"
#include "tables/gem.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/item.h"
#include "tables/relic.h"
#include "tables/rune.h"
#include "tables/temple.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

BatOBJBag& new_game() {
    renew_session();
    table_of<JXUnitDT>().load_text(
        "UnitID,UnitKind,UnitRace,UnitJob,MaxGrade,CompType,HPBase,AttBase,DFBase,ABBase,ForceP\n"
        "11,1,1,1,9,1,100,10,5,1,1\n12,1,2,2,9,1,200,20,5,1,1\n13,1,0,1,9,1,100,10,5,1,1\n14,1,1,1,15,1,100,10,5,1,1\n"
        "2001,2,7,0,0,1,10,10,10,10,1\n4001,4,8,0,0,1,10,10,10,10,1\n7001,7,0,0,0,1,10,10,10,10,1\n"
        "8001,8,0,0,0,1,10,10,10,10,1\n6001,6,0,0,0,1,40,10,10,10,1\n");
    table_of<HeroGrade>().load_text(
        "UnitType,HeroGrade,MaxLv,GradeAttr,GradeAttrAdd\n1,1,40,1,0\n1,2,60,1,0\n1,3,80,2,0\n1,9,100,3,0\n1,15,300,4,"
        "0\n");
    std::string levels = "Level,HeroAttr\n";
    for (int level = 1; level <= 300; ++level) levels += std::to_string(level) + "," + std::to_string(level) + "\n";
    table_of<HeroLvUp>().load_text(levels);
    table_of<QvWakeLv>().load_text("WakeLv,WakeAttr,ForceP\n1,\"101,0.1,3,4\",20\n");
    table_of<ConstCsv>().load_text("ConstID,cstValue,cstValue2\n4701,3,\n4702,3,\n4705,3,\n23003,0.05,0.02\n");
    table_of<JXItemCsv>().load_text(
        "ItemID,ItemKind,ItemPos,ItemEquip,ItemColor,ItemStar,ItemScore,ItemRace,ItemAttr,ItemSp,ItemHeight\n"
        "100001,1,0,0,1,0,,,,,\n100002,1,0,0,1,0,,,,,\n100003,1,0,0,1,0,,,,,\n111002,1,0,0,1,0,,,,,5|0\n"
        "201,2,10,0,1,0,,,,,\n301,3,1,1,5,1,100|50,1,\"102,50,2,0\",,10|20\n302,3,2,2,5,1,80|0,,\"101,30,2,0\",,\n"
        "303,4,5,5,5,0,60|10,,\"101,0.1,3,4\",,\n");
    table_of<ArtifactCsv>().load_text(
        "ArtifactID,ArtifactLv,Score,ArtifactAttr,ActPart1,ActPart2\n501,1,200|10,\"102,10,2,0\",601|1,602|1\n"
        "501,2,300|10,\"102,20,2,0\",601|1,602|1\n");
    table_of<RelicCsv>().load_text("RelicID,RelicForce,RelicAttr\n601,15,\"102,5,2,0\"\n602,25,\"101,7,2,0\"\n");
    table_of<GemCsv>().load_text("DmdID,Real,JobLm,BaseAttr\n701,1,0,\"101,1.5\"\n");
    table_of<GemGradeCsv>().load_text("Grade,LvAttrPer,LvAttrAdd,ForceAdd\n1,20,10,5\n2,40,20,5\n");
    table_of<GemLevelCsv>().load_text("DmdLv,LvUpAttr\n1,100\n2,200\n3,300\n");
    table_of<RuneCsvCompose>().load_text("RuneId,RuneStype,Score,AttrBasic\n901,1,50,\"102,100,2,0\"\n");
    table_of<BuildCsvMagic>().load_text("PartType,PartLv,RelicAttr,Score\n1,1,\"101,50,2,0\",40\n");
    table_of<TStarUpItem>().load_text(
        "ProtossId,ConstelPhase,ProtossLv,Score,ProtossAttr\n101,1,2,30,\"101,20,2,0\"\n");
    table_of<ShenXLvUpCsv>().load_text("Statue,StatueLv,AttrAdd,Force\n1,1,\"102,3,2,0\",70\n");
    table_of<TrainingCsvLead>().load_text("CenturionLv,CenturionAttr\n1,10\n2,20\n");
    table_of<TrainingCsvLeadCmd>().load_text("CmdLv,GradeAttr\n1,1\n2,2\n");
    table_of<TrainingCsvArmy>().load_text("ExForceLv,ExForceAttr\n1,10\n2,20\n");
    table_of<JxBuildUpCsv>().load_text("BuildingID,BuildingLv,BuildingAttr\n8001,1,10\n8001,2,20\n");
    get_packet_mgr().msg_head_use_role();
    get_qvlogin_inf().role_id = 7;
    add_all_messages(get_packet_mgr().catalogue);
    return create_battle_bag();
}

}  // namespace

LittleGame::LittleGame() : bag(new_game()) { hear_store_messages(world); }
