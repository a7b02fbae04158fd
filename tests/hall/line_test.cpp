#include "app/events.h"
#include "app/in_battle.h"
#include "hall/hall_test.h"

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
    pass_gate();
    pass(0.2);
    servers.trouble.gone = true;
    pass(0.5);
    servers.trouble.gone = false;
    pass(6);
    EXPECT_TRUE(is_data_update());
    EXPECT_TRUE(text("GoldInf/txt_count").ends_with("万"));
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

TEST_F(HallTest, WhoIsKickedOutOnHisWayInKeepsHisBox) {
    pass_gate();
    pass(0.5);  // all has come, but nobody has looked yet
    servers.push(MsgRepeatAcSC{});
    pass(12);
    EXPECT_FALSE(is_data_update());
    EXPECT_TRUE(find("btn_ok"));
}

TEST_F(HallTest, WhoIsRefusedAfterABreakDoesntKnockAgain) {
    enter_hall();
    servers.on([](const JxMsgLgnBlockCS&) { return JxMsgLgnBlockSC{.mRet = -2}; });
    for (const bool gone : {true, false, true}) {
        servers.trouble.gone = gone;
        pass(7);
    }
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_TRUE(find("btn_ok"));
}

TEST_F(HallTest, AfterTwoMinutesAwayNoLineIsTrusted) {
    enter_hall();
    const auto logins_after = [this](double away, double clock_set) {
        events().raise(EVN_IN_BACKGROUND, true);
        game_clock().step(away);
        game_clock().set_device(game_clock().device() + clock_set);
        events().raise(EVN_IN_BACKGROUND, false);
        pass(2);
        return servers.count_asked(BLOCK_CS_LOGIN);
    };
    EXPECT_EQ(logins_after(119, 3600), 1);
    EXPECT_EQ(logins_after(120.1, -3600), 2);
}

TEST_F(HallTest, ABreakDuringABattleIsShownAfterIt) {
    enter_hall();
    set_battle_run(true);
    servers.trouble.gone = true;
    pass(7);
    EXPECT_FALSE(find("NetRecon"));
    set_battle_run(false);
    try_show_connect_wait();
    EXPECT_TRUE(find("NetRecon"));
}

TEST_F(HallTest, AServerThatTakesTheLineAndSaysNothingIsGivenUp) {
    enter_hall();
    servers.trouble.gone = true;
    pass(7);
    servers.trouble = {.silent = true};
    pass(7);
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_TRUE(find("btn_ok"));
    const size_t asked = servers.asked.size();
    pass(10);
    EXPECT_EQ(servers.asked.size(), asked);
}
