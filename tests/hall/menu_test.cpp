#include "common/opponent.h"
#include "common/top_panel.h"
#include "hall/hall_test.h"
#include "protocol/gift.h"
#include "protocol/recharge.h"

TEST_F(HallTest, LimitedGiftsCountDownToTheirOwnEnd) {
    JexMsgLimitGiftDataMsgAck gifts{.mItemList = {{.mID = 2, .mEndTime = 90}, {.mID = 1, .mEndTime = 60}}};
    servers.on([&](const JexMsgLimitGiftDataMsg&) { return gifts; });
    enter_hall();
    EXPECT_EQ(text("leftBTN/LimitBtn/txt").substr(0, 7), "00:00:5");
    pass(30);
    servers.push(JexMsgLimitGiftDataMsgAck{.mRet = 5, .mItemList = gifts.mItemList});  // a refusal starts no clock anew
    pass(20);
    EXPECT_EQ(text("leftBTN/LimitBtn/txt").substr(0, 7), "00:00:0");
    pass(20);
    EXPECT_EQ(text("leftBTN/LimitBtn/txt").substr(0, 7), "00:00:1");  // the other gift's
    pass(20);
    EXPECT_FALSE(find("leftBTN/LimitBtn"));
}

TEST_F(HallTest, MenusFollowWhatTheServerSays) {
    enter_hall();
    tap("btmBTN/cityBTN");
    EXPECT_TRUE(find("MenuCity/rechargeBtn"));
    EXPECT_FALSE(find("MenuCity/mrczBtn"));
    servers.push(JexMsgRechargeGiftDataMsgAck{.mGiftList = {{1, REWARD_TAKEN}, {2, REWARD_TAKEN}}});
    pass(0.5);
    EXPECT_FALSE(find("MenuCity/rechargeBtn"));
    EXPECT_TRUE(find("MenuCity/mrczBtn"));

    tap("MenuCity/upBtn");  // folded, two stay
    EXPECT_TRUE(find("MenuCity/mrczBtn"));
    EXPECT_FALSE(find("MenuCity/fuliBtn"));
}

TEST_F(HallTest, TopPanelShowsOneThingAtATime) {
    std::string closed;
    const auto show = [&](const std::string& name) {
        auto thing = make_node<Node>();
        thing->set_position({400, 800});
        show_top_panel([&closed, name] { closed += name; }, std::move(thing));
    };
    show("chest ");
    show("bag ");
    EXPECT_EQ(find("cnts")->to_world({}), (Vec2{400, 800}));
    touch.down(0, {20, 20});
    touch.up(0, {20, 20});
    pass(0.1);
    EXPECT_FALSE(find("TopVew"));
    show("box ");
    remove_top_panel();
    EXPECT_EQ(closed, "bag ");
}

TEST_F(HallTest, AnOpponentIsCompleteWithHisUnits) {
    enter_hall();
    int64_t heroes = 0;
    const auto ready = events().on(
        PVP_TEAM_EVENT, [&](const QvPlayerTeam& team) { heroes = static_cast<int64_t>(team.heroes.size()); });
    int asked = 0;
    servers.on([&](const JexUserHeroGetReq&) { ++asked; });
    const JxTeamGetRst team{.mPlyID = 77, .mTeams = {{.mstrHero = "1,5,10101,9,3|", .mTeamType = TEAM_FOR_DEFEN}}};
    const auto heroes_of = [](int64_t player) { return JexUserHeroGetRst{.mUid = player, .mHeros = {{.mDbID = 5}}}; };
    servers.push(team);
    servers.push(team);  // one at a time
    pass(0.5);
    EXPECT_EQ(asked, 1);
    servers.push(heroes_of(78));
    pass(0.5);
    EXPECT_EQ(heroes, 0);
    servers.push(heroes_of(77));
    pass(0.5);
    EXPECT_EQ(heroes, 1);
}
