#include "common/hub/questions.h"

#include "common/hub/red_dot.h"
#include "hall/hall_test.h"
#include "protocol/tavern.h"
#include "standin/red_dots/red_dots.h"
#include "standin/resets.h"
#include "standin/social/social.h"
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
            pass(1);
            most = std::max(most, servers.asked.size() - before);
        }
        return most;
    }
};

}  // namespace

TEST_F(QuestionsTest, ANewDaysQuestionsTrickleUnlessAWindowIsOpen) {
    enter();
    pass_time(servers, daily_reset_in() - 15);
    pass(12);  // it notices the leap, too
    int draws = asked<JexMsgPubInit>();
    EXPECT_LT(most_requests(kMorning), 15u);  // one answer has the menus ask for all they show
    EXPECT_EQ(asked<JexMsgPubInit>(), draws + 1);

    open(SID_PUB);
    draws = asked<JexMsgPubInit>();
    pass_days(servers);
    pass(3);
    EXPECT_EQ(asked<JexMsgPubInit>(), draws + 1);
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
