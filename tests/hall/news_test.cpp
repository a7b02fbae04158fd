#include "base/format.h"
#include "base/times.h"
#include "battle/course/opponent.h"
#include "common/hub/points.h"
#include "common/hub/tab_scene.h"
#include "common/popups/reward_window.h"
#include "hall/hall_test.h"
#include "protocol/festival.h"
#include "protocol/login.h"
#include "protocol/point.h"

TEST_F(HallTest, EveryReplyOfTheStartAndOfTheTabsIsHeard) {
    const LogCapture log;
    enter_hall();
    for (const HallTab& tab : get_btmbtn_config()) {
        switch_bottom_button(std::string(tab.name));
        pass(1.5);
    }
    EXPECT_FALSE(log.has("lostApplyCb")) << "a reply that no feature listens for";
    EXPECT_FALSE(log.has("MsgEr"));
    EXPECT_FALSE(get_packet_mgr().awaits_answer(0));
}

TEST_F(HallTest, ARefusalIsToldByItsCode) {
    without_mood();
    enter_hall();
    servers.push(JexCastleUpMsgAck{.mRet = 0, .mNewLv = servers.account.castle_level});
    pass(0.1);
    EXPECT_FALSE(root->layer(Layer::Message).find("msg"));
    servers.push(JexCastleUpMsgAck{.mRet = 10});  // not enough gold
    pass(0.1);
    EXPECT_TRUE(root->layer(Layer::Message).find("msg"));
}

TEST_F(HallTest, AnAnnouncementDoesntHideWhatIsWon) {
    enter_hall();
    open_reward_window({{.what = ItemDT{.mCfgID = ITM_MY_GEMS, .mCount = 5}}});
    const auto now = static_cast<int32_t>(get_local_time());
    servers.push(JxMsgNoticeSC{{{.mNotId = 1,
                                 .mState = 1,
                                 .mPlayNum = 1,
                                 .mBeginTM = now,
                                 .mEndTime = now + 3600,
                                 .mMsgMY = "灰潮涨了",
                                 .mNotUI = 1}}});
    pass(0.5);
    EXPECT_EQ(box(), "");
    remove_reward_window();
    pass(0.5);
    EXPECT_NE(box(), "");
}

TEST_F(HallTest, TheArenaHearsOnlyOfRewardsThatAreNewlyTaken) {
    enter_hall();
    int heard = 0;
    const auto boxes = events().on(BOX_STATE_STATE, [&] { ++heard; });
    for (const int32_t kind : {PKIND_ARENA, PKIND_ARENA, PKIND_T}) servers.push(JexPointGet{kind, {{1}, {2}}});
    pass(0.1);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(claimed_point_rewards(PKIND_T), (std::set{1, 2}));
}

TEST_F(HallTest, AnOpponentIsAnnouncedWhenAllHisDefendersAreKnown) {
    without_mood();
    constexpr int64_t kHim = 77, kOther = 78;
    enter_hall();
    std::string heard;
    const auto complete = events().on(PVP_TEAM_EVENT, [&](const QvPlayerTeam& him) {
        heard += format_text("%d: %d %d|", {him.mPlyID, him.mHeroBag.count(5), him.mHeroBag.count(4001)});
    });
    const auto details = events().on(HERO_INFO_DETAIL, [&] { heard += "heroes|"; });
    const auto say = [this](const auto& message) {
        servers.push(message);
        pass(0.1);
    };
    const auto teams = [](int64_t player) {
        return JxTeamGetRst{.mPlyID = player,
                            .mTeams = {{.mKindID = 1,
                                        .mstrHero = "1,5,1101,1,1|",
                                        .mstrExforce = "1,4001,4001,1,1|",
                                        .mTeamType = TEAM_FOR_DEFEN},
                                       {.mKindID = 1, .mstrBuild = "1,8001,8001,1,1|", .mTeamType = TEAM_FOR_ATACK}}};
    };
    servers.on([](const JexUserHeroGetReq&) {});
    servers.on([](const JexGetTrainEntityXCS& ask) {
        return JexRltTrainEntityXSC{ask.mUid, ask.mEntityType, {{.mEntityID = ask.mEntityID}}};
    });
    opponent_collector().expect(kHim, 1);
    say(teams(kOther));  // the answer to an earlier question
    say(teams(kHim));
    say(JexUserHeroGetRst{.mUid = kOther, .mHeros = {{.mDbID = 6}}});
    EXPECT_EQ(heard, "");
    say(JexUserHeroGetRst{.mUid = kHim, .mHeros = {{.mDbID = 5}}});
    say(JexUserHeroGetRst{.mUid = kOther});
    EXPECT_EQ(heard, "77: 1 1|heroes|");

    opponent_collector().expect(kOther, 1);
    say(teams(kOther));
    servers.trouble.gone = true;  // his heroes will never come
    pass(7);
    servers.trouble.gone = false;
    pass(3);
    EXPECT_FALSE(opponent_collector().get_cur_pvp_player());
}

TEST_F(HallTest, AnEventThatIsStillLockedCallsNobody) {
    account.main_stage = 59;
    enter_hall();
    switch_bottom_button("cityBTN");
    pass(1);
    EXPECT_FALSE(find("PlanStarEntry/btn"));
}

TEST_F(HallTest, ChatAndEventsBelongToTheCity) {
    enter_hall();
    EXPECT_FALSE(find("chatMiniPanel") || find("PlanStarEntry/btn"));
    switch_bottom_button("cityBTN");
    pass(1);
    EXPECT_TRUE(find("chatMiniPanel") && find("PlanStarEntry/btn"));
    EXPECT_TRUE(find("LumCityEntry/btn"));
    servers.push(SCLumOneYREQ{{FESTIVAL_OVER}});
    servers.push(SCLumGMShopREQ{{FESTIVAL_OVER}});
    pass(1.2);
    EXPECT_FALSE(find("LumCityEntry/btn")) << "the festival is over";
}
