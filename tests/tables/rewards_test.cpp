#include "base/log.h"
#include "base/times.h"
#include "tables/bond.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/journey.h"
#include "tables/mail_template.h"
#include "tables/task.h"
#include "tables/temple.h"
#include "tables/unit.h"
#include "tests/tables/table_files.h"

using Rewards = TableFiles;

TEST_F(Rewards, OfPointsShowTheOneThatMatters) {
    table_of<PointCsv>().load_text("RewardID,PointKind,PointGet\n1,12,10\n2,12,20\n3,12,5000000000\n");
    EXPECT_EQ(get_next_get_point_cfg(12, 20)->mRewardID, 3);
    EXPECT_EQ(get_next_get_point_cfg(12, 5'000'000'000), nullptr);
    EXPECT_EQ(get_next_cfg_not_nil(12, 5'000'000'000)->mRewardID, 3);
    EXPECT_EQ(get_cur_gift_cfg(12, 25, 1)->mRewardID, 2);
    EXPECT_EQ(get_cur_gift_cfg(12, 25, 2)->mRewardID, 3);
    EXPECT_EQ(get_cur_gift_cfg(1, 25, 0), nullptr);
}

TEST_F(Rewards, OfMailsCarryTheirOwnWords) {
    table_of<MailCsvSystem>().load_text(
        "MailId,MailText,GetWaySeat,MailAnnex\n1,亲爱的%name：获得%s，来自%s%s,2,\"1,100001,5|5,10101,3,20,0,1|2,"
        "7\"\n");
    table_of<MailArgsConfig>().load_text("MailArgs,TextID\na1,0\n");
    const MailCsvSystem& mail = *get_system_mail(1);
    EXPECT_EQ(mail.body_for("小%s明", {"%s剑", "a1"}), "亲爱的小%s明：获得%s剑，来自");
    ASSERT_EQ(mail.mReward.size(), 3u);
    EXPECT_TRUE(mail.mReward[1].isHero());
    EXPECT_EQ(mail.mReward[1].mHeroLv, 20);
    EXPECT_EQ(mail.mReward[2].mCount, 0);
}

TEST_F(Rewards, OfMailsRunOutByTheServersClock) {
    constexpr int64_t kValid = 86401;
    EXPECT_EQ(mail_validity(kValid), "有效期：2天");
    constexpr int64_t kSent = 1'000'000'000;  // long ago for this device
    set_server_time(kSent - 5400);
    EXPECT_EQ(mail_time_left(kSent, kValid), "有效期：1天1小时");
    EXPECT_EQ(mail_time_left(kSent - 100'000, kValid), "有效期：00:00:00");
}

TEST_F(Rewards, OfTheJourneyNeedTheirChapterAndMission) {
    write("tables/TaskGuide/Config_GuideC.csv", "Chapter,title,Reward\n1,a,\"100001,5|7,1\"\n1,b,\n2,c,\n");
    write("tables/TaskGuide/Config_GuideM.csv", "MissionID,Para2,Link\n4,-1,40100\n");
    write("tables/TaskGuide/Config_GuideG.csv",
          "Chapter,GuideID,MissionID,Reward\n1,11,4,\"100001,1\"\n9,12,4,\n1,13,5,\n0,14,4,\n");
    const LogCapture log;
    load_adventure_task();
    EXPECT_EQ(log.lines(), 2);
    const TaskZhXCsvC& chapter = *get_adventure_chapter_data(1);
    EXPECT_EQ(chapter.mChTitle, "a");
    EXPECT_EQ(chapter.get_chapter_first_item().mCfgID, 7);
    ASSERT_EQ(chapter.get_chapter_task_arry().size(), 1u);
    EXPECT_EQ(chapter.get_chapter_mission(4)->get_task_mission()->mMisPara, 1);
    EXPECT_EQ(chapter.get_chapter_task(11)->get_task_first_item().mCfgID, 100001);
    EXPECT_EQ(get_last_chapter_id(), 2);
    EXPECT_EQ(chapter.get_chapter_sta(2, ADV_STA_NORMAL), ADV_STA_TOUCHED);
}

TEST_F(Rewards, OfBondsAddUp) {
    write("tables/Config_Fetters.csv",
          "FettersID,FettersKind,FettersLv,Hero1,Hero2\n1,5,1,10,11\n2,5,2,10,11\n3,6,1,10,0\n");
    load_fetter_data();
    EXPECT_EQ(get_fetter_by_cfg(10), (std::set<int32_t>{5, 6}));
    EXPECT_EQ(get_last_fetter_of(10), 6);
    EXPECT_EQ(get_fetter_data(5, 2)->mFettersID, 2);
    EXPECT_EQ(get_fetter_data(5, 3), nullptr);
}

TEST_F(Rewards, OfTheTempleAreLitOneAfterTheOther) {
    table_of<TempleCsvStar>().load_text(
        "ProtossId,ProtossType,ProUnlockCon,MaxLv\n102,1,0,50\n103,1,5,14\n104,1,8,50\n");
    const auto lit = [](int32_t star, StarProgress now, int32_t spirit) {
        return get_star_light_stat(1, star, now, spirit);
    };
    EXPECT_TRUE(lit(102, {103, 2, 4}, 0));
    EXPECT_FALSE(lit(103, {103, 2, 4}, 4));
    EXPECT_TRUE(lit(104, {103, 2, 4}, 8));
    EXPECT_FALSE(lit(104, {103, 1, 4}, 8));
    EXPECT_FALSE(lit(105, {103, 2, 4}, 8));

    table_of<TempleCsvShrine>().load_text("ShrineID,CostItem1\n1,10\n2,20\n3,40\n");
    EXPECT_EQ(cul_prop_unlock(35, 1).slots, 2);
    EXPECT_EQ(cul_prop_unlock(35, 2).cost, 20);
}

TEST_F(Rewards, OfBuildingsGrowInTheirTree) {
    table_of<JXUnitDT>().load_text("UnitID,HPBase\n8001,1000.5\n");
    write("tables/Config_Building.csv", "BuildingID,MaxLv\n8001,\n8009,5\n");
    write("tables/Config_BuildingTech.csv",
          "TechID,BuildingID,BigBranch,SmlBranch,TechLv,PreUppers,PreTech\n"
          "1,8001,1,1,1,0,\n1,8001,1,1,2,0,\n2,8001,1,2,1,0,1|2\n3,8001,2,2,1,1,\n3,8001,3,2,2,3,\n4,8001,2,9,1,0,\n");
    const LogCapture log;
    load_building_cfg();
    EXPECT_TRUE(log.has("lostUnit"));
    EXPECT_TRUE(log.has("lostBrchChild"));
    EXPECT_EQ(get_building_cfg(8009), nullptr);
    table_of<JxBuildUpCsv>().load_text("BuildingID,BuildingLv,BuildingAttr\n8001,1,3\n");
    EXPECT_EQ(get_building_life_value(8001, 1), 3001);
    EXPECT_EQ(get_building_life_value(8001, 2), 0);

    JXTchTree tree(8001);
    const auto open = [&](int32_t tech) { return tree.add_point_enable(*get_tech_obj(tech)); };
    EXPECT_EQ(get_tech_at(8001, 2, 2)->mTchID, 3);
    EXPECT_TRUE(open(1));
    EXPECT_FALSE(open(3));
    tree.set_tech_points(1, 1);
    EXPECT_TRUE(open(3));
    EXPECT_FALSE(open(2));  // wants two points in the first
    tree.set_tech_points(1, 2);
    EXPECT_TRUE(open(2));
    tree.set_tech_points(3, 1);
    EXPECT_TRUE(open(3));  // its second level wants three in all
    EXPECT_EQ(tree.reset_tech_tree(), 3);
    EXPECT_FALSE(open(3));

    JXTchTree& shared = get_building_cfg(8001)->get_mytech_tree();
    for (int view = 0; view < 2; ++view) shared.init_tech_points(1, 1, 1);
    EXPECT_EQ(shared.get_cur_all_point(), 1);
    EXPECT_TRUE(shared.add_tech_point(*get_tech_obj(1)));
    EXPECT_FALSE(shared.add_tech_point(*get_tech_obj(1)));
    shared.init_tech_points(4, 1, 3);
    EXPECT_EQ(get_building_cfg(8001)->get_mytech_tree().get_cur_all_point(), 5);
}
