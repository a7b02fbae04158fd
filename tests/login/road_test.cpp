#include "app/base_config.h"
#include "app/restart.h"
#include "device/settings.h"
#include "engine/node_tree.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/player_info.h"
#include "tests/login/login_test.h"

TEST_F(LoginTest, FromTheFirstStartIntoTheGameAndBackAgainAnyNumberOfTimes) {
    start();
    ASSERT_TRUE(tap("Adventure"));
    EXPECT_EQ(shown->toasts, std::vector<std::string>{"请阅读下面协议并勾选"});
    ASSERT_TRUE(tap("sel"));

    std::vector<size_t> nodes;
    for (int round = 1; round <= 3; ++round) {
        ASSERT_TRUE(tap("Adventure"));  // the tick is remembered
        ASSERT_TRUE(in_game());
        EXPECT_EQ(sessions, round);
        EXPECT_EQ(get_battle_bag().mNick, servers.account.nick);
        EXPECT_EQ(get_role_id(), servers.account.role_id);
        EXPECT_EQ(jex_net().GetNet(NET_LOGIN), nullptr);
        nodes.push_back(get_dororu_scene()->layer(Layer::Main).children().size());

        show_restart_box("", "Relogin");
        press();
        ASSERT_TRUE(wait_for([&] { return find("entryLogin"); }));
        EXPECT_EQ(get_role_id() + get_user_id(), 0);
        EXPECT_EQ(jex_net().GetNet(NET_GAME), nullptr);
        EXPECT_EQ(get_battle_bag().mNick, "");
    }
    EXPECT_EQ(nodes, std::vector<size_t>(3, nodes[0]));
}

TEST_F(LoginTest, NewRoleGetsANameWithoutBeingAsked) {
    LCSetUserCfgBool("AgreeQv", true, "");
    servers.account.nick = "";
    std::vector<std::string> names;
    servers.on([&](const JxMsgOpPlayerInfo& wish) {
        names.push_back(wish.mPInfoStr);
        return JxMsgOpPlayerInfoACK{names.size() > 7, UPDATENICK, wish.mPInfoStr};
    });
    start();
    ASSERT_TRUE(tap("Adventure"));
    ASSERT_TRUE(in_game());
    ASSERT_EQ(names.size(), 8u);
    EXPECT_FALSE(names[5].starts_with("G11!"));
    EXPECT_TRUE(names[6].starts_with("G11!")) << names[6];
    EXPECT_EQ(names[7].size(), 10u);
    EXPECT_EQ(get_battle_bag().mNick, names[7]);
    EXPECT_TRUE(get_battle_bag().mbNewRole);
    EXPECT_EQ(shown->toasts.size(), 7u);

    // A later refusal of something else, or a name that nobody asked for, renames nobody.
    servers.push(JxMsgOpPlayerInfoACK{0, UPDATENICK, ""});
    client->stage().step(0.1);
    EXPECT_EQ(names.size(), 8u);
}

/// Each fault has its own words, and once it is over the way goes on from there.
TEST_F(LoginTest, WhateverGoesWrongIsToldAndTheWayGoesOnAfterIt) {
    LCSetUserCfgBool("AgreeQv", true, "");
    LoginTest& test = *this;
    const auto reply = [&](std::string json) { return [&, json] { test.web.set_reply("getGameUid", json); }; };
    const struct {
        const char* words;
        std::function<void()> begin, end;
        bool enters = false;  // it happens behind the Enter button
    } kFaults[] = {
        {"获取更新配置失败", [&] { web.set_trouble(500); }, [&] { web.set_trouble(0); }},
        {"同步数据失败, 请重新尝试[忙]", reply(R"({"retCode": 2, "retMsg": "忙"})"), reply("")},
        {"同步数据失败", reply(R"({"retCode": 1, "data": {}})"), reply("")},
        {"服务器未开放", reply(R"({"retCode": "1", "data": {"data": {"UserId": "7", "LoginPort": 1}}})"), reply("")},
        {"登录失败！(0x1117)", [&] { servers.account.login_result = 0; }, [&] { servers.account.login_result = 1; }},
        {"登陆超时, 请稍候再试(0x002)", [&] { servers.trouble.silent = true; },
         [&] { servers.trouble.silent = false; }},
        {"连接超时, 请稍候再试(0x007)", [&] { servers.trouble.silent = true; }, [&] { servers.trouble.silent = false; },
         true},
        {"服务器暂未开放", [&] { servers.game_port = 0; }, [&] { servers.game_port = 1; }, true},
        {"禁用", [&] { servers.account.login_result = -2; }, [&] { servers.account.login_result = 1; }, true},
    };
    for (const auto& fault : kFaults) {
        SCOPED_TRACE(fault.words);
        if (!fault.enters) fault.begin();
        client.reset();
        start();
        if (fault.enters) {
            ASSERT_TRUE(wait_for([&] { return find("Adventure"); }));
            fault.begin();
            tap("Adventure");
        }
        ASSERT_TRUE(wait_for_box(fault.words));
        EXPECT_TRUE(shown->boxes.back().locked);
        press();
        ASSERT_TRUE(fault.enters || wait_for_box(fault.words));  // still so
        const Weak<Node> old_panel = find("SvrsAll");
        fault.end();
        if (!fault.enters) press();
        ASSERT_TRUE(wait_for([&] { return !old_panel; }));
        ASSERT_TRUE(tap("Adventure"));
        EXPECT_TRUE(in_game());
    }
}
