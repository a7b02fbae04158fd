#include "app/events.h"
#include "hall/hall_test.h"
#include "player/special_items.h"

TEST_F(HallTest, ComesBackIntactAfterABreak) {
    enter_hall();
    Node* const scene = find("SCNcityBTN");
    servers.trouble.gone = true;
    pass(5);
    EXPECT_TRUE(find("NetRecon"));
    servers.account.items[ITM_MY_GOLD] = 7;  // spent on another device
    servers.trouble.gone = false;
    pass(4);
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_EQ(text("GoldInf/txt_count"), "7");
    EXPECT_EQ(find("SCNcityBTN"), scene);
}

TEST_F(HallTest, AnswersThatWereLostBeforeTheHallStoodAreFetchedThen) {
    enter();
    pass(0.2);
    servers.trouble.gone = true;
    pass(0.5);
    servers.trouble.gone = false;
    pass(6);
    EXPECT_TRUE(is_data_update());
    EXPECT_EQ(text("GoldInf/txt_count"), "10万");
}

TEST_F(HallTest, WhoIsKickedOutDoesntComeBackByHimself) {
    enter_hall();
    servers.push(MsgRepeatAcSC{});
    pass(0.5);
    EXPECT_TRUE(find("btn_ok"));
    events().raise(EVN_IN_BACKGROUND, true);
    game_clock().step(130);
    events().raise(EVN_IN_BACKGROUND, false);
    pass(3);
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_TRUE(find("btn_ok"));
}
