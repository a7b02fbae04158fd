// A player who touches everything at the worst moment, on a line that keeps breaking. Whatever he has done, the game
// must be playable once he calms down, and nothing may have piled up.
//
//     ROUGH_SEEDS=100-199 test_hall --gtest_filter='*RoughPlayer*'    more of his kind, and through all features
//     ROUGH_DIARY=1                                                   says what he does

#include <cstdio>
#include <cstdlib>
#include <optional>
#include <ranges>

#include "app/restart.h"
#include "base/census.h"
#include "base/random.h"
#include "base/text.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "device/app_life.h"
#include "device/browser.h"
#include "device/web_service.h"
#include "engine/timer_list.h"
#include "game.h"
#include "hall/holdings.h"
#include "hall/world.h"
#include "login/server_state.h"
#include "player/battle_bag.h"
#include "protocol/login.h"
#include "standin/profile/guide_book.h"
#include "standin/resets.h"
#include "tables/system.h"
#include "tests/hands/guided.h"
#include "tests/hands/hands.h"
#include "tests/hands/within_reach.h"
#include "tests/login/login_test.h"

namespace {

using hands::centre_of, hands::flick, hands::names_within_reach, hands::within_reach;

constexpr int kRounds = 3, kMoves = 60, kMovesInAFeature = 10;

/// One way into each feature: the places right below the big modules, and one of their pages by chance.
std::vector<int32_t> ways_into_features(Random& dice) {
    std::vector<int32_t> systems;
    for (const auto& [number, module] : get_system_map()) {
        for (const auto& [sub, feature] : module.subTab) {
            std::vector<int32_t> ways{feature.mSystemId};
            for (const auto& [tab, page] : feature.subTab) ways.push_back(page.mSystemId);
            std::erase(ways, 0);
            if (!ways.empty()) systems.push_back(ways[dice.next() % ways.size()]);
        }
    }
    return systems;
}

/// Things, currencies, heroes and formations that one side has and the other hasn't.
std::string only_in(const std::string& one, const std::string& other) {
    std::string lines;
    for (const std::string_view line : string_split(one, '\n')) {
        const bool counts = line.starts_with("item") || line.starts_with("hero") || line.starts_with("team");
        const std::string whole = std::string(line) + '\n';
        if (counts && !line.ends_with(": 0") && other.find(whole) == other.npos) lines += whole;
    }
    return lines;
}

struct Counts {
    int nodes = Census<Node>::count(), timers = Census<TimerList>::count(), listeners = Census<Subscription>::count();
};

struct RoughPlayer : LoginTest, testing::WithParamInterface<int> {
    Random dice{static_cast<uint64_t>(GetParam())};
    const bool diary = std::getenv("ROUGH_DIARY") != nullptr;
    int trouble_left = 0;  // moves
    bool unheard = false;  // the servers have swallowed something

    RoughPlayer() {
        seed_random(dice.next());
        game_clock() = {};  // the same day and hour, whatever ran before
        set_browser([](const std::string&) {});
        window = one_of<StageOptions>({{108, 192}, {108, 234}, {144, 192}});
    }
    void begin_session() override {
        begin_game();
        web_identity().report_url.clear();  // time would stand still for each of his many reports
    }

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
        return centre_of(widget);
    }
    void double_tap() {
        const Vec2 point = target();
        flick(point);
        if (chance(0.7)) pass(one_of<double>({0.01, 0.1}));
        flick(point);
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
    void make_trouble(Trouble trouble) {
        servers.trouble = trouble;
        unheard |= trouble.silent || trouble.bad;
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
        account.main_stage = account.newcomer ? 0 : Account().main_stage;
        if (account.newcomer) {
            give_first_things(account);
        } else {
            give_everything(account);
        }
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
        bool leads_out = false;  // of the feature that he is in
    };
    /// Each time he has other habits: what is rare comes thick now and then.
    std::vector<Move> some_moves() {
        std::vector<Move> moves = {
            {240, "tap", [this] { flick(target()); }},
            {40, "double tap", [this] { double_tap(); }},
            {40, "two fingers", [this] { two_fingers(); }},
            {30, "drag", [this] { drag(); }},
            {8, "resting finger", [this] { rest_finger(); }},
            {30, "a step towards the hall", [this] { step_towards_hall(); }, true},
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
            {5, "bad mood",
             [this] { make_trouble({.mood = static_cast<uint32_t>(dice.between(1, 999)), .bad = true}); }},
            {3, "four in the morning", [this] { pass_time(servers, std::max(1, daily_reset_in() - 1)); }},
            {2, "silent servers", [this] { make_trouble({.silent = true}); }},
            {2, "servers restarted", [this] { restart_servers(); }, true},
            {1, "web service down", [this] { fail_web(); }},
            {2, "kicked out", [this] { kick_out(); }, true},
            {1, "back to the login", [] { OnClickResartGame(); }, true},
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
        if (const Widget* button = hands::way_out()) {
            note("    at " + button->name());
            return flick(centre_of(*button));
        }
        const auto widgets = within_reach();
        for (const std::string name : {"sel", "Adventure"}) {
            const auto found = std::ranges::find(widgets, name, &Node::name);
            if (found == widgets.end() || (name == "sel" && find("flag"))) continue;
            if (name == "Adventure" && !is_sta_open()) return OnClickResartGame();  // he chose a closed server
            note("    at " + name);
            return flick(centre_of(**found));
        }
        if (tab_within_reach("batBTN")) return;
        flick(chance(0.5) ? Vec2{1, stage().frame().h / 2} : target());  // beside whatever is open, or at anything
    }
    static Widget* tab_within_reach(std::string_view tab) {
        for (Widget* widget : within_reach()) {
            if (is_data_update() && widget->name() == tab) return widget;
        }
        return nullptr;
    }
    bool open_tab(std::string_view tab) {
        for (int tries = 0; tries < 150; ++tries) {  // a duel that he can't leave lasts a minute or two
            const Widget* button = tab_within_reach(tab);
            if (button && get_menu_btm_name() == tab) return true;
            if (button) {
                flick(centre_of(*button));
            } else {
                step_towards_hall();
            }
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

    /// The store has only what it was told on the way: nothing is fetched anew for this.
    void expect_nothing_lost() {
        std::string client, server;
        wait_for(
            [&, next_look = 0.0]() mutable {
                if (game_clock().steady() < next_look) return false;
                next_look = game_clock().steady() + 1;
                const std::string store = describe(get_battle_bag()), account = describe(servers.account);
                client = only_in(store, account), server = only_in(account, store);
                return client == server;
            },
            15);
        EXPECT_EQ(client, server);
    }

    Counts counts_at_login() {
        OnClickResartGame();
        pass(0.1);
        EXPECT_TRUE(wait_for([this] { return find("Adventure"); }));
        pass(2);
        stage().write({});  // an edit box's listener stays in the list until the next key
        return {};
    }
};

std::vector<int> seeds() {
    int first = 1, last = 2;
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
        events().raise(RED_UI_UPDATE);  // until the next call a list keeps those who have left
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

TEST_P(RoughPlayer, LosesNothingInAnyFeature) {
    start();
    ASSERT_TRUE(open_tab("batBTN")) << names_within_reach();
    std::vector<int32_t> systems = ways_into_features(dice);
    if (!std::getenv("ROUGH_SEEDS")) std::erase_if(systems, [this](int32_t) { return chance(0.75); });
    for (const int32_t system : systems) {
        SCOPED_TRACE("in system " + std::to_string(system));
        note("to system " + std::to_string(system));
        if (!get_main_ctrl().onGoToMoudle(system)) continue;
        pass(0.3);
        auto moves = some_moves();
        std::erase_if(moves, [](const Move& move) { return move.leads_out; });
        for (int move = 0; move < kMovesInAFeature; ++move) make_one_of(moves);

        if (std::exchange(unheard, false)) {  // no line drops a request and lives on
            make_trouble({.gone = true});
            pass(0.1);
        }
        end_trouble();
        stage().finger_up(2, {});
        ASSERT_TRUE(open_tab("batBTN")) << names_within_reach();
        expect_nothing_lost();
    }
    expect_playable();
}

/// From wherever he has got himself and the guide.
TEST_P(RoughPlayer, IsLedOnOrLeftFree) {
    servers.account.make_newcomer();
    servers.account.of<GuideBook>().guided = true;
    start();
    const Subscription hands = hands::begin([](const std::string& fault) { ADD_FAILURE() << fault; });
    for (int round = 0; round < kRounds; ++round) {
        const auto moves = some_moves();
        for (int move = 0; move < kMoves; ++move) make_one_of(moves);
        note("peace");
        end_trouble();
        stage().finger_up(2, {});
        pass(6);
        bool free = false;
        for (int tries = 0; tries < 20 && !free; ++tries) {
            free = is_data_update() && hands::follow_guide_to_end(300);
            if (!free) step_towards_hall();
            pass(1);
        }
        ASSERT_TRUE(free) << hands::describe_screen() << "\n" << names_within_reach();
    }
}

INSTANTIATE_TEST_SUITE_P(Seed, RoughPlayer, testing::ValuesIn(seeds()), testing::PrintToStringParamName());
