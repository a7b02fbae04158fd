#include "common/hub/questions.h"

#include <set>

#include "base/times.h"
#include "common/hub/named_ends.h"
#include "common/hub/red_dot.h"
#include "hall/hall_test.h"
#include "net/connection.h"
#include "net/heartbeat.h"
#include "player/battle_bag.h"
#include "protocol/arena.h"
#include "protocol/friends.h"
#include "protocol/login.h"
#include "protocol/mini_game.h"
#include "protocol/task.h"
#include "protocol/tavern.h"
#include "social/card/player_card.h"
#include "standin/red_dots/red_dots.h"
#include "standin/refusals.h"
#include "standin/resets.h"
#include "standin/social/social.h"
#include "tables/arena/ids.h"
#include "tables/castle/ids.h"
#include "tables/social/ids.h"
#include "tables/tavern/ids.h"
#include "tests/morning.h"

namespace {

constexpr int32_t kMailDot = 102001;

struct QuestionsTest : HallTest {
    /// In the busiest of the next seconds.
    size_t most_requests(double seconds) {
        size_t most = 0;
        for (const double end = game_clock().steady() + seconds; game_clock().steady() < end;) {
            const size_t before = servers.asked.size();
            wait_until([] { return false; }, 1);  // no longer, however slow the answers are
            most = std::max(most, servers.asked.size() - before);
        }
        return most;
    }
};

/// A line on which everything is written down.
class NotedWire : public Wire {
public:
    NotedWire(std::unique_ptr<Wire> wire, std::vector<Packet>& sent) : wire_(std::move(wire)), sent_(sent) {}

    void send(Packet packet) override {
        sent_.push_back(packet);
        wire_->send(std::move(packet));
    }
    std::vector<WireNews> take_news() override { return wire_->take_news(); }
    std::vector<Packet> take_unsent() override { return wire_->take_unsent(); }

private:
    std::unique_ptr<Wire> wire_;
    std::vector<Packet>& sent_;
};

}  // namespace

TEST_F(QuestionsTest, NothingIsAskedTwiceOnTheWayIntoTheHall) {
    without_mood();
    std::vector<Packet> sent;
    jex_net().set_dialer([&](const std::string& host, int port) {
        return std::make_unique<NotedWire>(servers.dialer()(host, port), sent);
    });
    enter();
    pass(5);
    std::set<std::pair<int, std::string>> known;
    for (const Packet& packet : sent) {
        if (packet.id == MSG_CS_HEART) continue;
        EXPECT_TRUE(known.emplace(packet.id, packet.body).second) << packet.id << " has gone out before";
    }
    EXPECT_GT(known.size(), 100u);
}

TEST_F(QuestionsTest, ANewDaysQuestionsTrickle) {
    enter();
    pass_time(servers, daily_reset_in() - 15);
    pass(12);  // it notices the leap, too
    const int draws = asked<JexMsgPubInit>();
    EXPECT_LT(most_requests(kMorning), 20u);  // one answer has the menus ask for all they show
    EXPECT_EQ(asked<JexMsgPubInit>(), draws + 1);
}

TEST_F(QuestionsTest, WhoLooksOnANewDayAsksAtOnce) {
    without_mood();  // later in the morning a window asks once more
    enter();
    open(SID_PUB);
    const int draws = asked<JexMsgPubInit>();
    pass_days(servers);
    pass(3);
    EXPECT_EQ(asked<JexMsgPubInit>(), draws + 1);
}

TEST_F(QuestionsTest, OnlyWhoAskedHearsOfARefusal) {
    enter();
    servers.on([](const JexMsgCommonTaskDataMsg&) { return JexMsgCommonTaskDataMsgAck{EVENT_IS_OVER}; });
    pass_days(servers);
    pass(kMorning);
    EXPECT_EQ(toast(), "");
    JexSendMsgToS(JexMsgCommonTaskDataMsg{});
    pass(0.5);
    EXPECT_EQ(toast(), "活动已结束");
}

TEST_F(QuestionsTest, AfterABreakWhoLooksAsksFirstAndTheRestTrickles) {
    without_mood();
    enter();
    pass(15);  // what the hall has asked for isn't the window's
    open(SID_PUB);
    const int draws = asked<JexMsgPubInit>(), albums = asked<JexGetIlluListMsg>();
    servers.trouble.gone = true;
    pass(0.5);
    servers.trouble.gone = false;
    const size_t before = servers.asked.size();
    ASSERT_TRUE(wait_until([&] { return asked<JexMsgPubInit>() > draws; }, 5));
    pass(0.5);
    EXPECT_LT(servers.asked.size() - before, 40u);
    EXPECT_LT(most_requests(70), 20u);
    EXPECT_EQ(asked<JexMsgPubInit>(), draws + 1);
    EXPECT_EQ(asked<JexGetIlluListMsg>(), albums + 1);
}

TEST_F(QuestionsTest, ALineThatBreaksAgainAndAgainCarriesEachQuestionOnceAMinute) {
    without_mood();
    enter();
    const int albums = asked<JexGetIlluListMsg>();
    for (int i = 0; i < 3; ++i) {
        servers.trouble.gone = true;
        pass(0.5);
        servers.trouble.gone = false;
        pass(15);
    }
    EXPECT_EQ(asked<JexGetIlluListMsg>(), albums + 1);
}

TEST_F(QuestionsTest, AServerThatNamesNoNewEndIsAskedMoreAndMoreSeldom) {
    enter();
    open(SID_PUB);
    int times = 0;
    ask_past_end([end = get_local_time()] { return end; }, [&] { ++times; });
    pass(60);
    EXPECT_EQ(times, 5) << "after 2, 4, 8, 16 and 32 seconds";
}

TEST_F(QuestionsTest, ASlowServerIsAskedLessAndKeepsItsPlayers) {
    without_mood();
    enter();
    servers.trouble.late = 12;
    pass(60);  // the first silence still looks like a broken line
    const int logins = asked<JxMsgLgnBlockCS>();
    EXPECT_LE(most_requests(60), 15u);
    EXPECT_EQ(asked<JxMsgLgnBlockCS>(), logins);
}

TEST_F(QuestionsTest, AServiceThatHasFailedDoesntLoadTheOthers) {
    without_mood();
    enter([&] { account.items[ITM_MY_GEMS] = 100'000; });
    servers.on([](const JexMsgRecruit&) {});
    open(SID_PUB);
    const auto draw_for = [&](int seconds) {
        const size_t before = servers.asked.size();
        for (int i = 0; i < seconds; ++i) tap("btn_one"), pass(0.7);
        return servers.asked.size() - before;
    };
    draw_for(120);
    EXPECT_LT(draw_for(120), 200u);  // 40 of them beats
    servers.answer_as_usual<JexMsgRecruit>();
    draw_for(70);
    EXPECT_TRUE(find("btn_ok")) << "a draw is shown";
}

TEST_F(QuestionsTest, WhatWasClosedIsntAskedForAgain) {
    without_mood();
    enter();
    open(SID_FRIEND);
    for (int player = 1; player <= 20; ++player) {
        createPlayerInfoView(11'000'000 + player);
        pass(1);
        go_back();
    }
    const int lists = asked<JxGetFriendsListMsg>();
    EXPECT_LT(most_requests(600), 15u);
    EXPECT_GT(asked<JxGetFriendsListMsg>(), lists) << "he still looks at that one";
}

TEST_F(QuestionsTest, AWindowThatIsRefusedItsDataAsksOnceMore) {
    without_mood();
    enter();
    servers.on([](const JxMsgABriefReq&) { return JxMsgABriefRst{.mRet = 99}; });
    open(SID_SKILL);
    pass(5);
    EXPECT_EQ(asked<JxMsgABriefReq>(), 1);
    pass(60);
    EXPECT_EQ(asked<JxMsgABriefReq>(), 2);
    EXPECT_EQ(toast(), "");
}

TEST_F(QuestionsTest, WhatIsRefusedAtTheStartIsAskedForOnceMore) {
    without_mood();
    servers.on([&](const JexGetCastleMsg& ask) {
        return JexGetCastleMsgAck{asked<JexGetCastleMsg>() == 1 ? REFUSED : GRANTED, ask.mUid, account.castle_level};
    });
    servers.on([&](const JexBuildDetailMsg& ask) {  // the list of buildings has led to it
        const bool is_first = asked<JexBuildDetailMsg>() <= std::ssize(account.buildings);
        return JexBuildDetailMsgAck{
            .mRet = is_first ? REFUSED : GRANTED, .mBuildingID = ask.mBuildingID, .mLevel = 7, .mUid = ask.mUid};
    });
    enter();
    EXPECT_TRUE(wait_until([&] { return get_battle_bag().mCastleLv == account.castle_level; }, 30));
    const QvBagHERO* tower = get_battle_bag().get_bag_hero(account.buildings.begin()->first);
    EXPECT_TRUE(wait_until([&] { return tower->mHeroLv == 7; }, 30));
}

TEST_F(QuestionsTest, AButtonInDoubtWaitsNeitherForOtherQuestionsNorForever) {
    enter();
    servers.on([](const JexGetIlluListMsg&) {});
    open(SID_PUB);
    servers.trouble.late = 1;
    tap("btn_one");
    servers.trouble.gone = true;
    pass(0.1);
    servers.trouble.gone = false;
    ASSERT_TRUE(wait_until([] { return get_packet_mgr().is_in(); }, 20));
    EXPECT_TRUE(dimmed("btn_one"));
    for (int i = 0; i < 18; ++i) JexSendMsgToS(JxMsgNoticeCS{}), pass(0.7);
    EXPECT_FALSE(dimmed("btn_one"));
}

TEST_F(QuestionsTest, AButtonInDoubtWorksOnlyWithItsNewPrice) {
    enter();
    open(SID_BUILD);
    const int32_t before = get_battle_bag().get_castle_level();
    servers.trouble.late = 1;
    tap("step/Button_up");
    servers.trouble = {.gone = true};
    pass(0.1);
    servers.trouble = {};
    ASSERT_TRUE(wait_until([] { return get_packet_mgr().is_in(); }, 20));
    EXPECT_TRUE(dimmed("step/Button_up"));
    ASSERT_TRUE(wait_until([] { return !dimmed("step/Button_up"); }, 30));
    EXPECT_EQ(get_battle_bag().get_castle_level(), before + 1);
}

TEST_F(QuestionsTest, ALetterThatCameWhileTheLineWasBrokenLightsItsDot) {
    enter([&] { account.of<RedNews>().systems.clear(); });
    pass(5);
    servers.trouble.gone = true;
    pass(0.5);
    send_mail(servers, 1);
    servers.take_pushed();  // the news of it went down with the line
    EXPECT_FALSE(getRedDotState(kMailDot));
    servers.trouble.gone = false;
    EXPECT_TRUE(wait_until([] { return getRedDotState(kMailDot); }, 30));
}
