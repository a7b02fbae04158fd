#include "base/log.h"
#include "device/settings.h"
#include "engine/survey.h"
#include "login/loading.h"
#include "player/battle_bag.h"
#include "protocol/login.h"
#include "protocol/player_info.h"
#include "tests/login/login_test.h"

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

TEST_F(LoginTest, BreakOfTheLineLeavesNoRoleWithoutItsName) {
    LCSetUserCfgBool("AgreeQv", true, "");
    servers.account.nick = "";
    int wishes = 0;
    servers.on([&](const JxMsgOpPlayerInfo& wish) {
        if (++wishes > 1) servers.push(JxMsgOpPlayerInfoACK{1, UPDATENICK, wish.mPInfoStr});
    });
    start();
    ASSERT_TRUE(tap("Adventure"));
    ASSERT_TRUE(wait_for([&] { return wishes == 1; }));
    servers.trouble.gone = true;
    pass(0.5);
    servers.trouble.gone = false;
    EXPECT_TRUE(in_game());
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
        {"同步数据失败，请重新尝试[忙]", reply(R"({"retCode": 2, "retMsg": "忙"})"), reply("")},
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

TEST_F(LoginTest, OwnPictureOfABuildIsSeenBehindTheChoiceOfAServer) {
    configure("LoginBKG,login/ours.png\n");
    start();
    ASSERT_TRUE(wait_for([&] { return find("curServer"); }));
    pass(2);
    EXPECT_FALSE(find("BkgImg"));
    const auto look = [&] {
        client->stage().rehearse();
        return last_survey().look;
    };
    const uint64_t with_it = look();
    find("Bkg2Img")->set_visible(false);
    EXPECT_NE(look(), with_it) << "something lies over it";
}

TEST_F(LoginTest, WhoseAccountCantBeKeptIsToldBeforeHeHasOne) {
    const std::filesystem::path draft = storage.folder / "settings.json.new";
    std::filesystem::create_directories(draft / "in the way");
    start();
    ASSERT_TRUE(wait_for_box("无法保存"));
    EXPECT_TRUE(web.asked("getGameUid").empty());
    press();
    EXPECT_TRUE(wait_for([&] { return find("curServer"); }));

    std::filesystem::remove_all(draft);
    ASSERT_TRUE(wait_for([] { return save_settings(); }));
    std::filesystem::create_directories(draft / "in the way");
    start();
    EXPECT_TRUE(wait_for([&] { return find("curServer"); })) << "an old account isn't lost";
}

TEST_F(LoginTest, NamesAreProposedOnlyAsLongAsThePlayerWaits) {
    LCSetUserCfgBool("AgreeQv", true, "");
    servers.account.nick = "";
    servers.on([](const JxMsgOpPlayerInfo&) { return JxMsgOpPlayerInfoACK{0, UPDATENICK, ""}; });
    start();
    ASSERT_TRUE(tap("Adventure"));
    EXPECT_FALSE(find("VerLabel"));
    ASSERT_TRUE(wait_for_box("(0x007)"));
    EXPECT_TRUE(find("VerLabel"));  // on the picture that he sends to the support
    const int proposed = servers.count_asked(JxMsgOpPlayerInfo::kId);
    pass(1);
    EXPECT_EQ(servers.count_asked(JxMsgOpPlayerInfo::kId), proposed);
}

TEST_F(LoginTest, OnlyTheGameServerLetsThePlayerIn) {
    LCSetUserCfgBool("AgreeQv", true, "");
    servers.on([](const JxMsgLgnBlockCS&) {});
    start();
    ASSERT_TRUE(tap("Adventure"));
    ASSERT_TRUE(wait_for([&] { return servers.count_asked(JxMsgLgnBlockCS::kId) > 0; }));
    const Packet welcome{.id = JxMsgLgnBlockSC::kId, .body = encode(JxMsgLgnBlockSC{.mRet = 1, .mNickName = "谁"})};
    for (const std::string net : {NET_LOGIN, NET_GAME}) {
        get_packet_mgr().NtfReadMsgfromStm(net, welcome);
        get_packet_mgr().NtfApplyNetPackets(net);
        EXPECT_EQ(get_battle_world() != nullptr, net == NET_GAME);
    }
}

TEST_F(LoginTest, MessageOfTheServiceStaysUntilItIsReadAndTheDeadlineRunsBehindIt) {
    web.set_reply("getGameUid", account_reply(R"("LastServerId": 11)", "现在是休息时间"));
    servers.trouble.silent = true;
    for (const bool by_its_button : {true, false}) {
        start();
        ASSERT_TRUE(wait_for_box("现在是休息时间"));
        pass(12);
        ASSERT_EQ(shown->boxes.size(), 1u);  // though the login server is overdue by now
        if (by_its_button) {
            press();
        } else {
            shown->closeTipBox();
        }
        EXPECT_TRUE(wait_for_box("(0x002)"));
    }
}

TEST_F(LoginTest, BrokenTableCostsOnlyItselfAndWithoutTheEssentialOnesNobodyGoesOn) {
    start();  // behind the splash nothing has been loaded yet
    const LogCapture log;
    bool ended = false;
    const auto load = [&](const std::function<void()>& last) {
        const std::vector<LoadStep> steps{{"weather", [] { throw std::runtime_error("no such column"); }},
                                          {"rest", last}};
        get_dororu_scene()->add(make_node<QvGmLoad>(steps, 0, [&] { ended = true; }));
        pass(0.1);
    };
    load([] {});
    EXPECT_TRUE(log.has("weather") && log.has("no such column"));
    EXPECT_FALSE(ended);
    EXPECT_EQ(shown->boxes.size(), 1u);
    load(load_all_tables);
    EXPECT_TRUE(ended);
}
