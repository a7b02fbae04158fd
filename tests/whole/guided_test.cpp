// Somebody is shown around, and touches nothing but what the guide shows.

#include <cstdio>
#include <cstdlib>

#include "base/clock.h"
#include "common/guide/guide.h"
#include "standin/profile/guide_book.h"
#include "tests/game_test.h"
#include "tests/whole/follow_guide.h"

namespace {

class GuidedTest : public GameTest {
protected:
    GuideBook& book = account.of<GuideBook>();

    /// As a newcomer, with the guide.
    void enter_guided(const std::function<void()>& prepare = {}) {
        book.guided = true;
        enter_as_newcomer(prepare);
        steps_ = events().on(EVN_GUIDE_SHOWN, [](const GuideShown& shown) {
            if (shown.on && std::getenv("NEWCOMER_DIARY")) std::printf("%6.1f  step %d\n", game_clock().steady(), shown.step);
        });
    }

private:
    Subscription steps_;
};

TEST_F(GuidedTest, TheNewcomerIsLedFromHisFirstSecond) {
    enter_guided();
    EXPECT_TRUE(follow_guide_to_end()) << describe_screen();
    EXPECT_GE(book.step, 8) << describe_screen();
}

}  // namespace
