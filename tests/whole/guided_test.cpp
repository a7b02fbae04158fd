// Somebody is shown around, and touches nothing but what the guide shows.

#include <cstdio>
#include <cstdlib>

#include "base/clock.h"
#include "battle/course/battle_options.h"
#include "battle/world/world.h"
#include "common/guide/chains.h"
#include "common/guide/guide.h"
#include "player/battle_bag.h"
#include "standin/profile/guide_book.h"
#include "tests/game_test.h"
#include "tests/hands/guided.h"
#include "tests/hands/within_reach.h"

namespace {

class GuidedTest : public GameTest {
protected:
    GuideBook& book = account.of<GuideBook>();

    void enter_guided(int32_t guide) {
        game_clock().set_device(1'750'420'000);  // a Friday at noon, when every feature is open
        await_guide(servers, guide);
        enter();
        if (!std::getenv("NEWCOMER_DIARY")) return;
        steps_ = events().on(EVN_GUIDE_SHOWN, [](const GuideShown& shown) {
            if (shown.on) std::printf("%6.1f  step %d\n", game_clock().steady(), shown.step);
        });
        lost_ = events().on(EVN_GUIDE_SEEKS, [](const GuideSought& sought) {
            std::printf("%6.1f  looks for %d. Within reach: %s\n", game_clock().steady(), sought.step,
                        names_within_reach().c_str());
        });
    }

    LogCapture log_;

private:
    Subscription steps_, lost_;
};

/// Each guide, begun by somebody who has seen all others.
class EachGuide : public GuidedTest, public testing::WithParamInterface<int32_t> {};

TEST_P(EachGuide, LeadsToItsEnd) {
    enter_guided(GetParam());
    EXPECT_TRUE(follow_guide_to_end()) << describe_screen();
    EXPECT_TRUE(read_guide_marks(book.marks).contains(GetParam())) << book.step << describe_screen();
    EXPECT_FALSE(log_.has("given up")) << log_.text();
}
INSTANTIATE_TEST_SUITE_P(All, EachGuide,
                         testing::Values(30200, 10501, 10402, 30300, 20000, 10503, 20800, 21100, 20400, 10403, 20900,
                                         20200, 20100, 21300));

/// Their buttons come with the fight, which waits until one is pressed.
TEST_F(GuidedTest, ABattlesOptionsAreShownWhenTheyOpen) {
    await_guide(servers, 30300);
    book.marks += "30300";
    enter();
    for (const int32_t passed : {5, 9}) {
        account.main_stage = passed;
        get_battle_bag().set_main_cur_wave(passed, 0);
        tap("btnStart");
        ASSERT_TRUE(wait_for("GuideInst/finger", 15)) << passed << describe_screen();
        const double stands = GetBattleWorld("batMain")->get_run_time();
        pass(1);
        EXPECT_EQ(GetBattleWorld("batMain")->get_run_time(), stands);
        follow_guide();
        EXPECT_EQ(get_fast_mul(), 2);
        EXPECT_EQ(GetBattleWorld("batMain")->is_auto_mode(), passed == 9);
        pass(1);
        EXPECT_GT(GetBattleWorld("batMain")->get_run_time(), stands);
        GetBattleWorld("batMain")->ntf_debug_finish(true);
        ASSERT_TRUE(wait_for("OverVictory"));
        pass(2.5);
        tap_outside();
    }
}

}  // namespace
