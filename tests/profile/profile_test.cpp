#include "profile/profile.h"

#include "app/my_servers.h"
#include "app/sounds.h"
#include "battle/world/display.h"
#include "battle/world/numbers.h"
#include "battle/world/world.h"
#include "device/mailbox.h"
#include "device/settings.h"
#include "engine/stage.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/hand_downs.h"
#include "protocol/player_info.h"
#include "standin/bag.h"
#include "standin/neighbours.h"
#include "tables/item_kinds.h"
#include "tables/player_tables.h"
#include "tables/profile/ids.h"
#include "tests/game_test.h"
#include "tests/paying_test.h"

namespace {

struct ProfileTest : GameTest {
    Subscription filter = stage().on_tick([](double) { mailbox().deliver(); });  // the word filter answers by it
};

void enter_name(std::string_view name) {
    type("inputBg/edit", name);
    tap("naming/btn_ok");
}

TEST_F(ProfileTest, AvatarAndFrameAreChosenAndKept) {
    enter();
    const int32_t first = account.icon;
    tap("MyInf/hdIcn");
    tap("btn_gear");
    tap("btn_change");
    EXPECT_EQ(asked<JexMsgPlayerInfoOP>(), 0);
    EXPECT_TRUE(find("rows/#0/face_1/usedLog"));

    tap("rows/#1/face_3");
    EXPECT_TRUE(find("rows/#1/face_3/sel_effect") && !find("rows/#1/face_3/NdRed"));
    tap("btn_change");
    EXPECT_NE(account.icon, first);
    EXPECT_EQ(get_battle_bag().mIconUrl, account.icon);

    tap("tabs/@头像框");
    EXPECT_FALSE(find("rows/#0/face_3"));
    tap("rows/#0/face_2");
    EXPECT_EQ(text("titleName"), "守夜灯");
    tap("btn_change");
    EXPECT_TRUE(find("rows/#0/face_2/usedLog"));
    enter_again();
    EXPECT_EQ(get_battle_bag().mFrameUrl, 10002);
}

TEST_F(ProfileTest, ANameIsCheckedFreeOnceAndThenPaid) {
    enter([&] { account.items[ITM_MY_GEMS] = 250; });
    open(SID_USER);
    const std::pair<std::string, const char*> refused[] = {
        {"小城主", "名称相同，请重新输入"},
        {"  ", "名称为空，请重新输入"},
        {"一二三四五六七", "名称过长，请重新输入"},
        {"我是管理员", "昵称异常，请重新输入"},
        {neighbours(account)[0].mStrNick, "名字已被使用"},
    };
    for (const auto& [name, refusal] : refused) {
        tap("change");
        enter_name(name);
        EXPECT_EQ(toast(), refusal);
    }
    for (const auto& [name, button] : {std::pair{"一二三四五六", "免费"}, {"守夜人", "200|确定"}}) {
        tap("change");
        EXPECT_EQ(text("naming/btn_ok"), button);
        enter_name(name);
        EXPECT_EQ(text("name/txt"), name);
        EXPECT_TRUE(find(std::string("MyInf/@") + name));
    }
    EXPECT_EQ(owned(ITM_MY_GEMS), 50);
    tap("change");
    enter_name("再改一次");
    EXPECT_EQ(toast(), "钻石不足");
}

TEST_F(ProfileTest, WhatTheNextNameCostsIsKnownWhenTheLastOneIsAnswered) {
    enter();
    open(SID_USER);
    servers.trouble.late = 2;
    tap("change"), enter_name("一二三四五六");
    pass(0.5), tap("change");
    EXPECT_EQ(toast(), "上一次操作还在处理，请稍候");
    pass(2), tap("change");
    EXPECT_EQ(text("naming/btn_ok"), "200|确定");
}

TEST_F(ProfileTest, NoNameIsFreeWhileTheAnswerToTheLastFreeOneIsLost) {
    enter();
    open(SID_USER);
    servers.trouble.late = 4;
    tap("change"), enter_name("一二三四五六");
    reconnect();
    pass(2), tap("change");
    EXPECT_EQ(toast(), "上一次操作还在处理，请稍候");
    servers.trouble.late = 0;
    pass(6), tap("change");
    EXPECT_EQ(text("naming/btn_ok"), "200|确定");
}

TEST_F(ProfileTest, AGuildsNameMayBeLongerAndIsHandedOn) {
    enter([&] { account.items[ITM_MY_GEMS] = 0; });
    std::string sent;
    open_guild_rename("旧名", [&](const std::string& name) { sent = name; });
    pass(0.3);
    enter_name("一二三四五六七");
    EXPECT_EQ(sent, "一二三四五六七");
}

TEST_F(ProfileTest, SettingsReachTheBattleTheSoundAndTheLogin) {
    enter();
    bool changes_server = false;
    GetMyGMSvr().change_server = [&] { changes_server = true; };
    open(SID_USER);
    tap("btn3");
    tap("user/btn1");
    EXPECT_TRUE(sees("你和这座要塞"));
    tap_outside();

    tap("Slider_25");
    drag("Slider_26", Vec2{-400, 0});
    EXPECT_NEAR(get_music_vol(), 0.5, 0.02);
    EXPECT_EQ(get_sound_vol(), 0);
    tap("user/btn4");
    EXPECT_TRUE(changes_server);

    tap("BarHP/switch");
    tap("UnAtkNum/switch");
    tap("other");
    EXPECT_FALSE(find("user") || battle_display().life_bars);
    const auto numbers = make_node<BattleNumbers>();
    numbers->add_number(BattleNumbers::blow, 1, {500, 100}, 9);
    numbers->add_number(BattleNumbers::critical, 1, {500, 600}, 9);
    EXPECT_EQ(numbers->boxes().size(), 1);

    tap("AutoMainBAT/switch");
    tap("BarHP/switch");
    go_back();
    EXPECT_TRUE(LCGetUserCfgBool("AutoMainBAT") && battle_display().life_bars);
    EXPECT_FALSE(find("Slider_25"));
}

TEST_F(PayingTest, AGiftCodeIsRedeemedInTheProfile) {
    enter();
    const int64_t gems = owned(ITM_MY_GEMS);
    open(SID_USER);
    settle();
    EXPECT_TRUE(find("VoucherNd"));
    tap("btn2");
    tap("btn_get");
    EXPECT_EQ(toast(), "请输入兑换码");
    type("inputBg/edit", " WELCOME ");
    tap("btn_get");
    settle();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 300);
}

TEST_F(ProfileTest, ANewLevelWaitsForTheBattlesResultAndShowsItsRewards) {
    enter([&] { account.items[ITM_MY_EXP] = get_userLV_cfg(account.level)->mPlayerEXP - 1; });
    tap("btnStart");
    ASSERT_TRUE(wait_for("btnFast") && wait_until([] { return !find("StartAni"); }));
    GetBattleWorld("batMain")->ntf_debug_finish(true);
    ASSERT_TRUE(wait_for("OverVictory"));
    pass(2.1);
    EXPECT_FALSE(find("lvAni"));

    tap_outside();
    pass(1.2);
    EXPECT_EQ(text("lvAni/txt_level"), "LV:61");
    EXPECT_EQ(rows("lvAni/rewards"), 2);
    tap_at({0.5f, 0.7f});
    EXPECT_FALSE(find("lvAni"));

    give(servers, {{ITM_MY_GOLD, 5}}, 0);
    change_item(servers, ITM_MY_EXP, 17'000);
    pass(1.2);
    EXPECT_FALSE(find("lvAni"));
    EXPECT_TRUE(close_rewards());
    pass(1.2);
    EXPECT_EQ(text("lvAni/txt_level"), "LV:62");
    tap_at({0.5f, 0.7f});
    EXPECT_FALSE(find("lvAni"));

    give(servers, {{ITM_MY_GOLD, 7}}, USERLEVELUPREWARD);  // the gifts may come before the level
    pass(0.3);
    servers.push(JexMsgPlayerInfoOPACK{account.role_id, PLAYER_OP_TYPE_EX::USERLV, 63});
    pass(1.2);
    EXPECT_EQ(rows("lvAni/rewards"), 1);
}

}  // namespace
