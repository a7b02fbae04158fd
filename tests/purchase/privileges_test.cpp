#include "purchase/privileges.h"
#include "player/little_game.h"
#include "protocol/small_activities.h"

TEST_F(LittleGame, PrivilegesThatWereBought) {
    hear_privileges(world);
    EXPECT_TRUE(can_buy_tq_gift(5));
    close_tq_gift_buy(5);
    EXPECT_FALSE(can_buy_tq_gift(5));
    receive(SCYJiuCrd{0, {{6, 1}}});
    EXPECT_FALSE(can_buy_tq_gift(5));  // what isn't named stays
    receive(SCYJiuCrd{0, {{5, 0}}});
    EXPECT_TRUE(can_buy_tq_gift(5));
    receive(SCSuperTQ{0, OPT_ASK, 1, 3});
    receive(SCSuperTQ{9, OPT_ASK, 0, 0});
    EXPECT_EQ(get_super_boxs(), 3);
}
