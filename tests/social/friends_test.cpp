#include "base/numbers.h"
#include "protocol/hero.h"
#include "social/card/hero_synopsis.h"
#include "social/card/player_card.h"
#include "social/friends/one_key.h"
#include "standin/resets.h"
#include "tables/robot/robot.h"
#include "tables/social/ids.h"
#include "tables/special_items.h"
#include "tests/social/social_test.h"

namespace {

TEST_F(SocialTest, PointsAreGivenAndTakenOneByOneThenAllAtOnceAndAgainOnTheNextDay) {
    enter([&] { account.items[FRI_R_ITEM] = 5; });
    open(SID_FRIEND);
    EXPECT_EQ(text("Image_countBg"), "12/50");
    EXPECT_EQ(text("rows/#3/Label_line"), "在线");  // four are, and they come first
    EXPECT_NE(text("rows/#4/Label_line"), "在线");
    EXPECT_TRUE(getRedDotState(RID_FRIEND_103004));

    tap("rows/?" + name(0) + "/Button_send");
    EXPECT_EQ(text("Label_tips"), "每日赠送上限：1/30");
    EXPECT_TRUE(dimmed("rows/?" + name(0) + "/Button_send"));
    tap("rows/?" + name(0) + "/Button_get");
    EXPECT_EQ(text("Image_shipBg"), "6");

    tap("Button_oneKey");
    EXPECT_EQ(toast(), "友情点已送出，好友的心意也收下了");
    EXPECT_EQ(text("Label_tips"), "每日赠送上限：12/30");
    EXPECT_EQ(owned(FRI_R_ITEM), 14);
    EXPECT_FALSE(getRedDotState(RID_FRIEND_103004));
    tap("Button_oneKey");
    EXPECT_EQ(asked<JxOneKeyFriendsShipMsg>(), 1);

    pass_days(servers);
    pass(2);
    EXPECT_EQ(text("Label_tips"), "每日赠送上限：0/30");
}

TEST_F(SocialTest, WhoIsNoLongerAFriendGoesWithTheRefusal) {
    enter();
    open(SID_FRIEND), pass(1);
    std::erase_if(friends.list, [](const FriendItemStruct& one) { return one.mUid == neighbour(0); });
    tap("rows/?" + name(0) + "/Button_send"), pass(1);
    EXPECT_FALSE(find("rows/?" + name(0)));
}

TEST_F(SocialTest, TheOneKeyKeepsToTheDaysLimits) {
    enter();
    const FriendItemStruct open{1, 0, POINTS_NONE, 0, kPointsNotGiven}, waits{2, 1, POINTS_WAIT, 1, 0};
    const struct {
        std::vector<FriendItemStruct> friends;
        FriendPoints today;
        std::string outcome;
    } cases[] = {
        {{open, open, open, open, open}, {27, 0}, "3"},          {{open, waits}, {30, 0}, "0"},
        {{open, waits}, {30, 30}, "今天的赠送和领取都已达上限"}, {{waits}, {0, 30}, "今天的友情点领满了，明天再来吧"},
        {{open}, {31, 0}, "今天已经送得够多了，明天再来吧"},     {{}, {}, "暂时没有可以赠送或领取的友情点"},
    };
    for (const auto& one : cases) {
        const auto plan = plan_one_key(one.friends, one.today);
        const auto* request = std::get_if<JxOneKeyFriendsShipMsg>(&plan);
        EXPECT_EQ(request ? std::to_string(request->mSendUidList.size()) : std::get<std::string>(plan), one.outcome);
    }
}

TEST_F(SocialTest, WhoIsRecommendedStaysWhileThePlayerReads) {
    enter();
    open(SID_FRIEND), tap("Button_manager"), pass(1);
    const auto seen = get_friend_model().players(M_TYPE::ADD);
    EXPECT_FALSE(seen.empty());
    reconnect(), pass(5);
    EXPECT_EQ(get_friend_model().players(M_TYPE::ADD), seen);
}

TEST_F(SocialTest, FriendshipsBeginAndEndInTheManagementWindow) {
    enter();
    open(SID_FRIEND);
    tap("Button_manager");
    type("TextField_58/edit", name(30));
    tap("Button_search");
    ASSERT_EQ(rows("ListView_64/rows"), 1);
    EXPECT_FALSE(find("Button_all"));
    tap("ListView_64/Button_send");
    EXPECT_EQ(text("ListView_64/Button_send"), "已申请");
    tap("Button_clear");
    tap("Button_all");
    tap("Button_all");
    EXPECT_EQ(toast(), "已发出过申请");

    EXPECT_TRUE(getRedDotState(RID_FRIEND_103003));
    tap("tabs/@好友申请");
    tap("ListView_64/rows/#0/Button_agree");
    EXPECT_EQ(text("Label_num"), "13/50");
    tap("ListView_64/rows/#0/Button_ignore");
    tap("Button_agreeAll");
    EXPECT_EQ(text("Label_num"), "15/50");
    EXPECT_EQ(text("emptyNode/txt_empty"), "暂无好友申请");
    EXPECT_FALSE(getRedDotState(RID_FRIEND_103003));

    tap("tabs/@删除好友");
    tap("ListView_64/rows/#0/Button_deleteFriend");
    confirm();
    EXPECT_EQ(text("Label_num"), "14/50");

    log.lively = true;  // those who were asked think it over
    pass_time(servers, 30);
    EXPECT_TRUE(friends.asked.empty());
    EXPECT_GT(friends.list.size(), 14);
}

TEST_F(SocialTest, AgreeingToAllNeverSendsAnotherTabsList) {
    enter([&] { friends.black_list = {neighbour(33)}; });
    open(SID_FRIEND);
    tap("Button_manager");
    tap("tabs/@黑名单");
    const std::vector<int64_t> applicants = friends.applicants;
    std::vector<int64_t> agreed;
    servers.on([&](const JxAgreeApplyOpMsg& ask) { agreed = ask.mUidList; });
    servers.trouble.late = 3;
    tap("tabs/@好友申请");
    tap("Button_agreeAll");
    EXPECT_EQ(agreed, applicants);
}

TEST_F(SocialTest, ACardShowsAtOnceWhoIsKnown) {
    enter();
    open(SID_FRIEND), pass(1);
    servers.trouble.late = 3;
    tap("rows/?" + name(3) + "/IconNode");
    EXPECT_EQ(text("Label_name"), name(3));
    EXPECT_NE(text("Label_sociaty_0"), "暂无") << "he has a guild";
}

TEST_F(SocialTest, OnACardSomebodyIsReportedAndBlackListedAndLaterPardoned) {
    enter();
    open(SID_FRIEND);
    tap("rows/?" + name(3) + "/IconNode");
    EXPECT_EQ(text("Label_sociaty_0"), "炉火不熄");
    EXPECT_FALSE(find("Button_hy"));

    tap("Button_jb");
    tap("Button_report");  // needs no reason
    EXPECT_EQ(toast(), "举报成功");
    tap("CheckBox_1");
    tap("CheckBox_3");
    tap("Button_report");
    ASSERT_EQ(friends.reports.size(), 2);
    EXPECT_EQ(friends.reports.back().mReason, 5);
    go_back();

    tap("Button_lh");
    confirm();
    EXPECT_FALSE(find("Image_bot"));
    go_back();
    EXPECT_EQ(text("Image_countBg"), "11/50");

    tap("Button_manager");
    tap("tabs/@黑名单");
    EXPECT_EQ(text("Label_num"), "黑名单数量：1");
    tap("Button_remove");
    confirm();
    EXPECT_EQ(text("Label_num"), "黑名单数量：0");
}

TEST_F(SocialTest, WhoIsBlackListedAppliesNoMore) {
    enter([&] { friends.applicants = {neighbour(14)}; });
    open(SID_FRIEND);
    tap("Button_manager");
    tap("tabs/@好友申请");
    tap("ListView_64/rows/#0/IconNode");
    tap("Button_lh");
    confirm();
    go_back();
    EXPECT_EQ(rows("ListView_64/rows"), 0);
    EXPECT_FALSE(getRedDotState(RID_FRIEND_103003));
}

TEST_F(SocialTest, ACardShowsOnlyItsOwnPlayer) {
    enter();
    servers.on([&](const JexMsgPlayerListInfo&) {});
    createPlayerInfoView(neighbour(0));
    createPlayerInfoView(kFirstTraveller);
    servers.push(JexMsgPlayerListInfoACK{.mType = 996, .mUserInfoList = {*find_person(account, neighbour(0))}});
    pass(0.3);
    EXPECT_FALSE(find("Label_level/@LV"));
    servers.push(JexMsgPlayerListInfoACK{.mType = 996, .mUserInfoList = {*find_person(account, kFirstTraveller)}});
    pass(0.3);
    EXPECT_TRUE(sees("远山的号角 [S12]"));
    EXPECT_EQ(text("Label_service_0"), "S12");

    servers.answer_as_usual<JexMsgPlayerListInfo>();
    createPlayerInfoView(account.role_id);
    pass(0.3);
    EXPECT_FALSE(find("Image_bot"));
    tap("heroes/hero1");
    EXPECT_EQ(text("Image_lvBg/Label_num"), "40");  // his own, not a neighbour's of that kind
    servers.on([](const JexUserHeroGetReq& ask) {
        return JexUserHeroGetRst{
            .mUid = ask.mUid,
            .mHeros = {{.mDbID = ask.heroIds[1], .mHeroLv = 64, .mColor = 9, .mCfgID = 10102, .mPower = 4321}}};
    });
    createPlayerInfoView(neighbour(5));
    pass(0.3);
    tap("heroes/hero2");
    EXPECT_NE(text("Image_attackBg/Label_num"), "0");
    EXPECT_EQ(text("Image_powerBg/Label_num"), "4321");  // as in the rankings
}

TEST_F(SocialTest, ASynopsisLeavesNoGapWhereASkillIsMissing) {
    enter();
    showHeroSynposis(QvBagHERO(2001, 2001, false));  // has two skills of each sort
    pass(0.3);
    for (const char* skill : {"skill_1", "skill_2", "skill_3", "skill_4"})
        EXPECT_TRUE(find(std::string(skill) + "/icon")) << skill;
}

TEST_F(SocialTest, ARobotsCardAsksForNoHeroes) {
    enter([&] { find_person(account, neighbour(5))->mRobotId = 3; });
    createPlayerInfoView(neighbour(5));
    pass(0.3);
    EXPECT_EQ(text("Label_num"), get_num_show1(get_robot_data(3)->mRobPower));
    EXPECT_TRUE(find("heroes/hero1"));
    EXPECT_EQ(asked<JexUserHeroGetReq>(), 0);
}

}  // namespace
