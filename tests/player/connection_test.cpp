#include "app/shown_popups.h"
#include "player/little_game.h"
#include "player/world_connection.h"
#include "protocol/login.h"
#include "protocol/player_info.h"

namespace {

struct LittleWorld : WorldLink {
    std::string done;

    bool in_game() const override { return true; }
    void recv_repeat_login() override { done += "alone "; }
    void remove_connect_wait() override { done += "back "; }
    void update_data_from_server() override { done += "refetch "; }
    void return_to_login(std::string_view reason) override { done += reason; }
    void show_login_er_msg(int32_t code, std::string_view) override { done += std::to_string(code); }
};

}  // namespace

/// Nobody is left behind in a dead world.
TEST_F(LittleGame, ServerEndsTheGame) {
    ShownPopups& shown = ShownPopups::plug_in();
    LittleWorld link;
    WorldConnection connection(link);
    receive(MsgRepeatAcSC{.mTypeOP = 0});
    ASSERT_EQ(shown.boxes.size(), 1u);
    EXPECT_TRUE(shown.boxes[0].locked);
    shown.boxes[0].buttons[0].on_click();
    EXPECT_EQ(link.done, "alone Relogin");

    shown.boxes.clear();
    link.done.clear();
    events().raise(EVN_BAT_SCENE, false);
    receive(MsgRepeatAcSC{.mTypeOP = 1});
    EXPECT_TRUE(shown.boxes.empty());  // the battle goes on to its end
    events().raise(EVN_BAT_SCENE, true);
    ASSERT_EQ(shown.boxes.size(), 1u);
    shown.boxes[0].buttons[0].on_click();
    EXPECT_EQ(link.done, "alone ServerClosed");
}

TEST_F(LittleGame, BackAfterABreak) {
    LittleWorld link;
    WorldConnection connection(link);
    note(EVN_RECONNECTED);
    receive(JxMsgLgnBlockSC{.mRet = 1});
    EXPECT_EQ(link.done, "back refetch ");
    EXPECT_EQ(heard, "Reconnected ");
    receive(JxMsgLgnBlockSC{.mRet = -3});  // this client is too old
    EXPECT_EQ(link.done, "back refetch back -3");
}

TEST_F(LittleGame, WhoThePlayerIs) {
    receive(JexMsgPlayerInfoACK{{.mUid = 8, .mUserLv = 99}});  // somebody else's
    EXPECT_EQ(bag.mPlyLvl, 1);
    receive(JexMsgPlayerInfoACK{{.mUid = 7, .mUserLv = 20, .mMainStage = 57, .mCountBat = 3}});
    EXPECT_EQ(bag.mPlyLvl, 20);
    EXPECT_EQ(bag.mIconUrl, 1101);
    EXPECT_EQ(bag.get_next_bat_count(), 4);
    note(MAIN_STATE_UPDATE);
    pass_main_wave(false);
    EXPECT_EQ(heard, "");
    pass_main_wave(true);
    EXPECT_EQ(bag.get_main_cur_wave(), 58);
    EXPECT_EQ(bag.mBatCount, 0);
    EXPECT_EQ(heard, "MAIN_STATE_UPDATE ");
    goto_main_wave(0);
    EXPECT_EQ(bag.get_main_cur_wave(), 58);

    bag.mbNewRole = true;
    receive(JxMsgOpPlayerInfoACK{2, UPDATENICK, "refused"});
    receive(JxMsgOpPlayerInfoACK{1, UPDATENICK, "小城主"});
    EXPECT_EQ(bag.mNick, "小城主");
    EXPECT_FALSE(bag.mbNewRole);
    receive(JexMsgPlayerInfoOPACK{7, PLAYER_OP_TYPE_EX::FRAMEID, 12});
    EXPECT_EQ(bag.mFrameUrl, 12);
}
