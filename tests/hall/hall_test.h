#pragma once

#include <gtest/gtest.h>

#include "app/root_node.h"
#include "base/clock.h"
#include "base/text.h"
#include "common/hub/game_world.h"
#include "common/popups/windows.h"
#include "engine/label.h"
#include "engine/node_tree.h"
#include "game.h"
#include "hall/world.h"
#include "login/game_server.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/catalogue.h"
#include "protocol/login.h"
#include "standin/server.h"
#include "tables/load_steps.h"
#include "tests/content.h"
#include "tests/device/device_test.h"

/// The way from the game server's gate into the hall, against the stand-in servers. Time passes only when told.
struct HallTest : testing::Test {
    TestStorage storage;
    StandIn servers;
    NodeTree tree;
    TouchDispatcher touch{tree.root()};
    DORoruSCN* root = nullptr;

    HallTest() {
        use_game_content();
        renew_session();
        load_all_tables();
        add_all_messages(get_packet_mgr().catalogue);
        create_battle_bag();
        servers.plug_in();
        root = &tree.root().add(make_node<DORoruSCN>(Size{1080, 1920}));
        add_features();
    }
    ~HallTest() override {
        tree.root().remove_children();
        NodeTree::end_frame();
        renew_session();
    }

    void pass(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            game_clock().step(1.0 / 60);
            jex_net().poll();
            tree.tick(1.0 / 60);
            NodeTree::end_frame();
        }
    }

    /// Through the gate: the world comes as soon as the game server says welcome.
    void enter() {
        get_qvlogin_inf().user_id = servers.account.user_id;
        get_qvlogin_inf().role_id = servers.account.role_id;
        welcome_ = wait_for_message([](const JxMsgLgnBlockSC&) { enter_game_world(); });
        NtfConnectGameServer("127.0.0.1", 1);
        while (!get_battle_world()) pass(0.1);
        welcome_.end();
    }
    void enter_hall() {
        enter();
        pass(2);
        ASSERT_TRUE(is_data_update());
    }

    /// What the player sees by this name: "GoldInf/txt_count". None where it is hidden.
    Node* find(std::string_view path) {
        Node* node = &tree.root();
        for (const std::string_view name : string_split(path, '/')) {
            if (node) node = node->find(name);
        }
        return node && node->shown() ? node : nullptr;
    }
    std::string text(std::string_view path) {
        const auto* label = dynamic_cast<Label*>(find(path));
        return label ? label->text() : "";
    }

    void tap(std::string_view path) {
        const Node* widget = find(path);
        ASSERT_TRUE(widget) << path;
        const Vec2 middle = widget->to_world({widget->size().w / 2, widget->size().h / 2});
        touch.down(0, middle);
        touch.up(0, middle);
        pass(0.3);
    }

private:
    Subscription welcome_;
};
