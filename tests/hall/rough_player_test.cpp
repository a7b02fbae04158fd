// A player who touches everything at the worst moment, on a line that keeps breaking. Whatever he has done, the game
// must be playable once he calms down, and nothing may have piled up.
//
//     ROUGH_SEEDS=100-199 test_hall --gtest_filter='*RoughPlayer*'    more of his kind
//     ROUGH_DIARY=1                                                   says what he does

#include <cstdio>
#include <cstdlib>
#include <optional>
#include <ranges>

#include "app/restart.h"
#include "base/census.h"
#include "base/random.h"
#include "device/app_life.h"
#include "engine/timer_list.h"
#include "game.h"
#include "hall/world.h"
#include "login/server_state.h"
#include "player/battle_bag.h"
#include "player/special_items.h"
#include "protocol/login.h"
#include "tests/login/login_test.h"

namespace {

constexpr int kRounds = 3, kMoves = 60;

Vec2 middle_of(const Node& node) { return node.to_world({node.size().w / 2, node.size().h / 2}); }

/// The touchable widgets that are shown, from the front to the back.
void collect_widgets(Node& node, std::vector<Widget*>& all) {
    if (!node.visible()) return;
    for (const auto& child : node.children() | std::views::reverse) collect_widgets(*child, all);
    auto* widget = dynamic_cast<Widget*>(&node);
    if (widget && widget->touch_enabled()) all.push_back(widget);
}

/// Those of them that lie on the screen, with nothing over them that would keep a finger away.
std::vector<Widget*> within_reach() {
    std::vector<Widget*> all, reached;
    collect_widgets(stage().root(), all);
    for (Widget* widget : all) {
        const Vec2 middle = middle_of(*widget);
        const auto in_the_way = [&](Widget* other) {
            return other == widget || (other->swallows() && other->hit(middle));
        };
        if (stage().root().holds_world_point(middle) && *std::ranges::find_if(all, in_the_way) == widget) {
            reached.push_back(widget);
        }
    }
    return reached;
}

std::string names_within_reach() {
    std::string names;
    for (const Widget* widget : within_reach()) names += widget->parent()->name() + "/" + widget->name() + " ";
    return names;
}

struct Counts {
    int nodes = Census<Node>::count(), timers = Census<TimerList>::count(), listeners = Census<Subscription>::count();
};

struct RoughPlayer : LoginTest, testing::WithParamInterface<int> {
    Random dice{static_cast<uint64_t>(GetParam())};
    const bool diary = std::getenv("ROUGH_DIARY") != nullptr;
    int trouble_left = 0;  // moves

    RoughPlayer() {
        seed_random(dice.next());
        set_browser([](const std::string&) {});
        window = one_of<StageOptions>({{108, 192}, {108, 234}, {144, 192}});
    }
    void begin_session() override { begin_game(); }

    bool chance(double part) { return dice.fraction() < part; }
    template <class T>
    T one_of(const std::vector<T>& all) {
        return all[dice.next() % all.size()];
    }
    void note(const std::string& what) const {
        if (diary) std::fprintf(stderr, "%9.2f %s\n", game_clock().steady(), what.c_str());
    }

    // His fingers ----------------------------------------------------------------------------------------------------

    Vec2 anywhere() {
        const Size frame = stage().frame();
        return {frame.w * static_cast<float>(dice.fraction()), frame.h * static_cast<float>(dice.fraction())};
    }
    Vec2 target() {
        const auto widgets = within_reach();
        if (widgets.empty() || chance(0.15)) return anywhere();
        const Widget& widget = *one_of(widgets);
        note("    at " + widget.parent()->name() + "/" + widget.name());
        return middle_of(widget);
    }
    static void touch(Vec2 point) {
        stage().finger_down(0, point);
        stage().finger_up(0, point);
    }
    void double_tap() {
        const Vec2 point = target();
        touch(point);
        if (chance(0.7)) pass(one_of<double>({0.01, 0.1}));
        touch(point);
    }
    void two_fingers() {
        const Vec2 first = target(), second = target();
        stage().finger_down(0, first);
        stage().finger_down(1, second);
        stage().finger_up(0, first);
        if (chance(0.5)) pass(0.3);
        stage().finger_up(1, second);
    }
    void drag() {
        const Vec2 from = target(), way = anywhere() - from;
        stage().finger_down(0, from);
        for (const float part : {0.2f, 0.6f, 1.f}) {
            stage().finger_move(0, from + way * part);
            pass(0.01);
        }
        stage().finger_up(0, from + way);
    }
    /// One finger stays where it is over the next moves, until this comes again.
    void rest_finger() {
        stage().finger_up(2, {});
        stage().finger_down(2, target());
    }

    // His phone and his servers --------------------------------------------------------------------------------------

    void go_away() {
        stage().set_in_background(true);
        game_clock().step(one_of<double>({1, 30, 200, 90'000}));
        stage().set_in_background(false);
    }
    void make_trouble(StandIn::Trouble trouble) {
        servers.trouble = trouble;
        trouble_left = one_of<int>({1, 3, 12});
    }
    void end_trouble() {
        servers.trouble = {};
        web.set_trouble(0);
    }
    void restart_servers() {
        make_trouble({.gone = true});
        Account& account = servers.account;  // it comes back with an older state
        account.items.clear();
        account.heroes.clear();
        account.formations.clear();
        account.main_stage = Account().main_stage;
        give_everything(account);
    }
    void fail_web() {
        make_trouble({});
        web.set_trouble(503);
    }
    void kick_out() {
        const auto line = jex_net().GetNet(NET_GAME);
        if (line && line->connected() && !servers.trouble.gone) servers.push(MsgRepeatAcSC{});
    }

    struct Move {
        int weight;
        const char* name;
        std::function<void()> make;
    };
    /// Each time he has other habits: what is rare comes thick now and then.
    std::vector<Move> some_moves() {
        std::vector<Move> moves = {
            {240, "tap", [this] { touch(target()); }},
            {40, "double tap", [this] { double_tap(); }},
            {40, "two fingers", [this] { two_fingers(); }},
            {30, "drag", [this] { drag(); }},
            {8, "resting finger", [this] { rest_finger(); }},
            {30, "a step towards the hall", [this] { step_towards_hall(); }},
            {8, "back key", [] { stage().press_back(); }},
            {8, "away", [this] { go_away(); }},
            {4, "a look", [] { stage().draw(); }},
            {2, "a long wait",
             [this] {
                 pass(one_of<double>({6, 6, 35}));
             }},
            {6, "line cut", [this] { make_trouble({.gone = true}); }},
            {5, "slow line",
             [this] {
                 make_trouble({.late = one_of<double>({0.3, 2, 7})});
             }},
            {2, "silent servers", [this] { make_trouble({.silent = true}); }},
            {2, "servers restarted", [this] { restart_servers(); }},
            {1, "web service down", [this] { fail_web(); }},
            {2, "kicked out", [this] { kick_out(); }},
            {1, "back to the login", [] { OnClickResartGame(); }},
        };
        for (Move& move : moves) move.weight *= move.weight > 10 ? 1 : one_of<int>({0, 1, 1, 8});
        return moves;
    }
    void make_one_of(const std::vector<Move>& moves) {
        const Move* move = nullptr;
        for (int64_t sum = 0; const Move& next : moves) {
            if (dice.between(1, sum += next.weight) <= next.weight) move = &next;
        }
        note(move->name);
        move->make();
        pass(one_of<double>({0.01, 0.01, 0.1, 0.25, 0.6}));
        if (trouble_left-- == 0) end_trouble();
    }

    // Calmed down ----------------------------------------------------------------------------------------------------

    /// What anybody would do who wants to play: answer boxes, close windows, agree and enter.
    void step_towards_hall() {
        const auto widgets = within_reach();
        for (const std::string name : {"btn_ok", "btn_close", "btn_back", "sel", "Adventure"}) {
            const auto found = std::ranges::find(widgets, name, &Node::name);
            if (found == widgets.end() || (name == "sel" && find("flag"))) continue;
            if (name == "Adventure" && !is_sta_open()) return OnClickResartGame();  // he chose a closed server
            note("    at " + name);
            return touch(middle_of(**found));
        }
        if (!tab_within_reach("batBTN")) touch({1, stage().frame().h / 2});  // beside whatever is open
    }
    static Widget* tab_within_reach(std::string_view tab) {
        for (Widget* widget : within_reach()) {
            if (is_data_update() && widget->name() == tab) return widget;
        }
        return nullptr;
    }
    bool open_tab(std::string_view tab) {
        for (int tries = 0; tries < 60; ++tries) {
            const Widget* button = tab_within_reach(tab);
            if (button && get_menu_btm_name() == tab) return true;
            button ? touch(middle_of(*button)) : step_towards_hall();
            pass(tries < 10 ? 0.3 : 1);
        }
        return false;
    }
    /// Whether the game has a line to its server, and listens to it.
    bool server_is_heard() {
        const int64_t gold = ++servers.account.items[ITM_MY_GOLD];
        stage().set_in_background(true);
        game_clock().step(200);  // who was away for long fetches everything anew
        stage().set_in_background(false);
        return wait_for([&] { return get_battle_bag().get_item_counts(ITM_MY_GOLD) == gold; }, 10);
    }

    void expect_playable() {
        note("peace");
        end_trouble();
        stage().finger_up(2, {});
        pass(6);  // what was lost on the way has been given up by now
        ASSERT_TRUE(open_tab("batBTN")) << names_within_reach();
        ASSERT_TRUE(server_is_heard()) << names_within_reach();
        for (const HallTab& tab : get_btmbtn_config()) {
            ASSERT_TRUE(open_tab(tab.name)) << tab.name << ": " << names_within_reach();
        }
    }

    Counts counts_at_login() {
        OnClickResartGame();
        pass(0.1);
        EXPECT_TRUE(wait_for([this] { return find("Adventure"); }));
        pass(2);
        return {};
    }
};

std::vector<int> seeds() {
    int first = 1, last = 1;
    if (const char* wanted = std::getenv("ROUGH_SEEDS"); wanted && std::sscanf(wanted, "%d-%d", &first, &last) == 1) {
        last = first;
    }
    const auto all = std::views::iota(first, last + 1);
    return {all.begin(), all.end()};
}

}  // namespace

TEST_P(RoughPlayer, LeavesAGameThatCanBePlayed) {
    start();
    const Counts fresh = counts_at_login();
    OnClickResartGame();

    std::optional<Counts> first;
    for (int round = 0; round < kRounds; ++round) {
        const auto moves = some_moves();
        for (int move = 0; move < kMoves; ++move) make_one_of(moves);
        ASSERT_NO_FATAL_FAILURE(expect_playable());
        const Counts now;
        if (!first) first = now;
        EXPECT_LT(now.nodes, first->nodes * 1.25);  // the idle battle's crowd comes and goes
        EXPECT_LT(now.timers, first->timers + 15);
        EXPECT_LT(now.listeners, first->listeners * 1.25);
    }

    const Counts left = counts_at_login();
    EXPECT_LE(left.nodes, fresh.nodes);
    EXPECT_LE(left.timers, fresh.timers);
    // A worker may hold on to its last request for a moment.
    EXPECT_TRUE(let_work_until([&] { return Counts().listeners <= fresh.listeners; }))
        << left.listeners - fresh.listeners;
}

INSTANTIATE_TEST_SUITE_P(Seed, RoughPlayer, testing::ValuesIn(seeds()), testing::PrintToStringParamName());
