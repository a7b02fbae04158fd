#include "tests/game_test.h"

#include "app/root_node.h"
#include "common/hub/hub.h"
#include "engine/node_tree.h"
#include "engine/stage.h"
#include "net/connection.h"
#include "player/battle_bag.h"
#include "protocol/login.h"
#include "tests/content.h"
#include "tests/device/test_storage.h"
#include "tests/hands/gate.h"

struct GameTest::Desk {
    LogCapture log;  // shown when the test fails, or with LOG=1
    TestStorage storage;
    Stage stage{{.width = 1080, .height = 1920, .blind = true}};
    Subscription line = stage.on_tick([](double) { jex_net().poll(); });
    Subscription eyes = hands::begin([](const std::string& fault) { ADD_FAILURE() << fault; });

    void begin_session(StandIn& servers) {
        stage.root().add(make_node<DORoruSCN>(stage.frame()));
        set_up_game(servers);
    }
    void end_session() {
        stage.root().remove_children();
        NodeTree::end_frame();
        renew_session();
    }
};

GameTest::GameTest() : desk_(std::make_unique<Desk>()) {
    use_game_content();
    renew_session();
    desk_->begin_session(servers);
    if (const char* seed = std::getenv("MOOD")) {
        servers.trouble.mood = static_cast<uint32_t>(std::atoi(seed));
        hands::await_answers([this] {
            const Trouble& now = servers.trouble;
            return now.mood != 0 && now.late == 0 && !now.silent && !now.gone;
        });
    }
}

GameTest::~GameTest() {
    if (HasFailure() || std::getenv("LOG")) std::puts((desk_->log.text() + describe_screen()).c_str());
    desk_->end_session();
}

void GameTest::pass_gate() { ASSERT_TRUE(hands::pass_gate(servers)); }

void GameTest::enter(const std::function<void()>& prepare) {
    if (!servers.is_account_open()) servers.open_account();
    if (prepare) prepare();
    ASSERT_TRUE(hands::pass_gate(servers) && await_hall()) << "The hall doesn't come.";
}

void GameTest::enter_as_newcomer(const std::function<void()>& prepare) {
    account.make_newcomer();
    enter(prepare);
}

void GameTest::enter_again() {
    desk_->end_session();
    desk_->begin_session(servers);
    enter();
}

bool GameTest::open(int32_t system, int64_t subject) {
    const bool opened = get_main_ctrl().onGoToMoudle(system, subject);
    pass(0.5);
    return opened;
}

void GameTest::reconnect() {
    const int logins = asked<JxMsgLgnBlockCS>();
    servers.trouble.gone = true;
    pass(0.5);
    servers.trouble.gone = false;
    EXPECT_TRUE(wait_until([&] { return asked<JxMsgLgnBlockCS>() > logins; }, 20)) << "The line isn't mended.";
    pass(3);
}

int64_t GameTest::owned(int32_t item) { return get_battle_bag().get_item_counts(item); }
