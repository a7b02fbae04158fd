// A new player's first three days, by touches alone and with nothing but what the game gives him. His battles are
// fought out, only faster than on a screen. Where this fails after a change of content, a player would stick too.
//
//     NEWCOMER_DIARY=1 test_whole --gtest_filter='Newcomer*'    says how he fares
//     NEWCOMER_SEED=7                                           gives him other luck

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ranges>

#include "base/clock.h"
#include "base/random.h"
#include "battle/course/result.h"
#include "battle/world/world.h"
#include "common/cells/hero_grid.h"
#include "common/popups/reward_window.h"
#include "engine/stage.h"
#include "engine/widget.h"
#include "player/battle_bag.h"
#include "player/special_items.h"
#include "standin/resets.h"
#include "standin/tasks/task_book.h"
#include "tables/battle_copy.h"
#include "tests/game_test.h"
#include "tests/tower_defence/td_hands.h"

namespace {

constexpr int32_t kTicket = 103001;

/// The frontmost widget under `node` that keeps a finger at this point from all behind it, or `wanted` itself.
const Node* first_touched(Node& node, Vec2 point, const Node& wanted) {
    if (!node.visible()) return nullptr;
    if (&node == &wanted) return &node;
    for (const auto& child : node.children() | std::views::reverse) {
        if (const Node* touched = first_touched(*child, point, wanted)) return touched;
    }
    auto* widget = dynamic_cast<Widget*>(&node);
    return widget && widget->touch_enabled() && widget->swallows() && widget->hit(point) ? widget : nullptr;
}

bool is_uncovered(std::string_view path) {
    const Node* node = find(path);
    return node &&
           first_touched(stage().root(), node->to_world({node->size().w / 2, node->size().h / 2}), *node) == node;
}

bool tap_if_shown(std::string_view path) { return find(path) && tap(path); }
bool tap_if_uncovered(std::string_view path) { return is_uncovered(path) && tap(path); }

/// Closes whatever is open, expected or not, until he stands on his wall.
void go_home() {
    constexpr const char* kWaysOut[] = {"btmBTN/batBTN", "CommonWindow/btn_cancel", "btn_ok", "btn_close", "btn_back",
                                        "backBTN"};
    for (int touches = 0; touches < 40; ++touches) {
        if (is_uncovered("btmBTN/batBTN") && is_uncovered("btnJinB")) return;
        if (touches % 4 == 3 || !std::ranges::any_of(kWaysOut, tap_if_uncovered)) tap_outside();
    }
    FAIL() << "He doesn't find back to the wall.\n" << describe_screen();
}

void enter_house(std::string_view house) {
    go_home();
    tap("btmBTN/cityBTN");
    for (int drags = 0; drags < 4; ++drags) {  // the town is wider than the screen
        const Node* node = find(house);
        if (!node) break;
        const Vec2 middle{stage().frame().w / 2, stage().frame().h / 2};
        const Vec2 way = middle - node->to_world({node->size().w / 2, node->size().h / 2});
        if (std::abs(way.x) < 400 && std::abs(way.y) < 500) break;
        stage().finger_down(0, middle);
        stage().finger_move(0, middle + way);
        pass(0.2);
        stage().finger_up(0, middle + way);
    }
    tap(house);
    pass(0.3);
}

void dismiss_rewards() {
    if (is_reward_window_show()) close_rewards();
}

class Newcomer : public GameTest {
protected:
    Newcomer() {
        game_clock().set_device(1'750'053'600);  // a Monday morning
        const char* seed = std::getenv("NEWCOMER_SEED");
        seed_random(seed ? std::strtoull(seed, nullptr, 10) : 1);
    }

    int32_t cleared() const { return account.main_stage; }
    int32_t chapter() { return account.of<TaskBook>().chapter; }

    void note(const std::string& what) {
        if (!std::getenv("NEWCOMER_DIARY")) return;
        std::string team;
        for (const int64_t id : wall()) team += " " + std::to_string(get_battle_bag().get_bag_hero(id)->mHeroLv);
        std::printf("%5.0f s  stage %2d  power %4.0f  heroes%s  castle %d  gold %6lld  %s  [%s] %s\n",
                    game_clock().steady(), cleared(), static_cast<double>(get_battle_bag().mPower), team.c_str(),
                    account.castle_level, static_cast<long long>(owned(ITM_MY_GOLD)), what.c_str(),
                    text("TaskAdven").c_str(), toast().c_str());
    }

    /// The heroes of his line-up.
    static std::vector<int64_t> wall() {
        std::vector<int64_t> ids;
        for (const auto& [slot, member] : get_battle_bag().get_main_bat_team()->mHero) ids.push_back(member.mDbID);
        return ids;
    }

    void take_a_name() {
        tap("MyInf/hdIcn");
        tap("change");
        type("inputBg/edit", "守夜人");
        tap("naming/btn_ok");
        go_home();
    }

    // Fighting --------------------------------------------------------------------------------------------------------

    /// From the start of a battle to its result. Skills are called as soon as they are ready.
    static void fight_out(const char* world) {
        ASSERT_TRUE(wait_until([&] { return GetBattleWorld(world); })) << describe_screen();
        for (int looks = 0; looks < 400 && GetBattleWorld(world) && !is_battle_result_open(); ++looks) {
            GetBattleWorld(world)->set_auto_mode(true);
            GetBattleWorld(world)->set_fast_mode(14);
            pass(0.25);
        }
        ASSERT_TRUE(wait_until(is_battle_result_open)) << describe_screen();
        pass(2.1);
        tap_outside();
        go_home();
    }

    bool win_a_stage() {
        const int32_t before = cleared();
        go_home();
        tap(find("btnJump") ? "btnJump" : "btnStart");
        pass(0.3);
        if (cleared() == before) fight_out("batMain");
        go_home();
        note(cleared() > before ? "won" : "LOST");
        return cleared() > before;
    }

    // Taking ----------------------------------------------------------------------------------------------------------

    void read_mail() {
        go_home();
        if (!find("mailBTN/redNdNa")) return;
        tap("mailBTN");
        tap("btn_all_get");
    }

    void collect_idle_rewards() {
        go_home();
        tap("btnJinB");
        pass(0.5);
        tap_if_shown("QvOffBox/ok");
        pass(1);
        go_home();
        for (int uses = 0; uses < 3 && cleared() >= 7; ++uses) {
            tap("btnGuajiFast");
            if (text("Button_8/Label_11").find("免费") == std::string::npos) break;
            tap("Button_8");
            go_home();
        }
    }

    /// Every fifth stage has one, with what the next systems want first.
    void claim_stage_gifts() {
        go_home();
        if (!find("GetAnim")) return;
        tap("mainTaskBtn");
        pass(0.3);
        for (int32_t row = 0; row < cleared() / 5; ++row) {
            const std::string button = "rows/#" + std::to_string(row) + "/Button_get";
            if (text(button) == "领取" && tap(button)) close_rewards();
        }
    }

    void claim_tasks() {
        go_home();
        if (cleared() < 3 || !find("taskBtn/redNdNa")) return;
        tap("taskBtn");
        for (const auto& [tab, list] :
             {std::pair{"tab_btn1", "ListView_1"}, {"tab_btn2", "ListView_1"}, {"tab_btn3", "ListView_2"}}) {
            tap(tab);
            const std::string first = std::string(list) + "/#0/Button_get";
            for (int claims = 0; claims < 20 && text(first).ends_with("领取"); ++claims) {
                tap(first);
                pass(0.5);
                dismiss_rewards();
            }
        }
    }

    /// Claims what the journey's bar offers, and does what it asks unless that is a battle or growth.
    void follow_journey() {
        for (int steps = 0; steps < 12 && !HasFailure(); ++steps) {
            go_home();
            if (!find("TaskAdven")) return;
            const std::string before = text("TaskAdven");
            if (find("TaskAdven/lqND")) {
                tap("OptBtn");
                tap_if_shown("pickbtn");
            } else {
                run_errand(text("TaskAdven/title"));
                pass(1);  // until the server has counted it
            }
            go_home();
            note("journey");
            if (text("TaskAdven") == before) return;
        }
    }

    void run_errand(const std::string& title) {
        if (title == "磨亮武器" || title == "更亮的刀") return strengthen_a_weapon();
        if (title == "开工") return collect_from_mine();
        if (title == "出城看看") return take_a_site();
        if (title == "讲讲道理") return fight_in_arena();
        if (title == "盖一座塔") return build_a_tower();
        if (title == "贴一张悬赏") return post_a_bounty();
        if (title == "符文的脾气") return forge_a_rune();
    }

    // Errands: the bar leads to each ----------------------------------------------------------------------------------

    static void follow_bar() {
        tap("OptBtn");
        pass(1);
        if (is_uncovered("page/explanation")) go_back();  // which rewards are doubled today
    }

    void strengthen_a_weapon() {
        follow_bar();
        if (!tap_if_shown("item1") || !tap_if_shown("btn_2")) return;
        tap("btn_tianchong");
        tap("btn_strength");
    }

    void collect_from_mine() {
        follow_bar();
        tap("Image_reward");
    }

    void take_a_site() {
        follow_bar();
        tap_if_uncovered("site_11301");
        ASSERT_TRUE(wait_for("LordBuildDetail")) << describe_screen();
        pass(0.4);
        tap("LordBuildDetail/Button_battle");
        pass(0.3);
        tap("Button_challenge");
        pass(0.6);
        tap("btnStart");
        fight_out("batCpy");
    }

    void fight_in_arena() {
        follow_bar();
        tap("ListView_1/#0");
        pass(0.3);
        pass(1);
        tap("pItem1/Button_25");
        pass(1);
        tap("btnStart");
        fight_out("BatPvP");
    }

    void build_a_tower() {
        follow_bar();
        tap("unit_8001");
        tap("Image_bg/Button_up");
        if (wait_for("Button_get", 3)) tap("Button_get");
    }

    void post_a_bounty() {
        follow_bar();
        if (tap_if_shown("Button_oneKey")) dismiss_rewards();
        for (int row = 0; row < rows("ListView_4"); ++row) {
            if (!tap_if_shown("ListView_4/#" + std::to_string(row) + "/Button_dispatch")) continue;
            tap("LandCityDispatch/Button_oneKey");
            tap("LandCityDispatch/Button_dispatch");
            if (!find("LandCityDispatch")) return;
            tap_outside();
        }
    }

    void forge_a_rune() {
        follow_bar();
        tap("Button_rune");
        tap("Button_make");
        tap("Step1");
        tap("Panel_select/Button_make");
    }

    // What the journey doesn't ask for --------------------------------------------------------------------------------

    /// Four heroes on the first points, then their levels in turn; no leader, no skills.
    void defend_first_road() {
        using namespace td_hands;
        go_home();
        open(BAT_KND_TOWERD);
        ASSERT_TRUE(wait_for("tdlsts"));
        open_level(1);
        tap("place3");
        for (const QvBagHERO* hero : best_of(OBJT_HERO, 4)) choose(hero);
        tap("fold");
        start_battle();
        ASSERT_TRUE(world()) << describe_screen();
        for (int bought = 0; world() && !world()->is_world_stop() && !HasFailure();) {
            const std::string point = "a" + std::to_string(bought % 4 + 1);
            if (number("Gold/txt") < 130) {
                hurry(3);
            } else if (bought < 4) {
                build(point, bought++);
            } else {
                ++bought;
                tap("ScnTdBat/" + point);
                tap_if_shown("btnUp");
                tap_at({0.02f, 0.5f});
                hurry(1);
            }
        }
        note("lives left on the first road: " + text("Life/txt") + " " + text("Wave/txt"));
        EXPECT_TRUE(wait_for("OverVictory")) << "tower defence begins too hard for who has just come to it";
    }

    // Growing ---------------------------------------------------------------------------------------------------------

    /// Free draws and tickets, never gems.
    void draw_heroes() {
        if (cleared() < 2) return;
        enter_house("jzHJiuD");
        for (int draws = 0; draws < 12; ++draws) {
            const bool ten = owned(kTicket) >= 10;
            if (!ten && owned(kTicket) == 0 && text("btn_one") != "免费招募") return;
            tap(ten ? "btn_ten" : "btn_one");
            ASSERT_TRUE(wait_for("aniNode")) << describe_screen();
            for (int i = 0; i < 60 && (find("aniNode") || !is_uncovered("btn_one")); ++i) {
                if (!tap_if_uncovered("btn_ok")) tap_outside();
            }
        }
    }

    void fill_the_wall() {
        go_home();
        if (wall().size() == 5 || account.heroes.size() == wall().size()) return;
        tap("guard01");
        pass(0.2);
        for (const HeroBagRecord& hero : std::vector(account.heroes)) {
            if (wall().size() < 5 && !get_battle_bag().get_main_bat_team()->has_same_unit(TEAM_TYPE_HERO, hero.mHeroId))
                tap_if_shown("TeamChange/hero_" + std::to_string(hero.mLogicId));
        }
        tap_at({0.5f, 0.22f});
    }

    /// The lowest first, each once.
    void raise_heroes() {
        go_home();
        tap("btmBTN/advBTN");
        std::vector<int64_t> heroes = wall();
        std::ranges::stable_sort(heroes, {}, [](int64_t id) { return get_battle_bag().get_bag_hero(id)->mHeroLv; });
        for (const int64_t id : heroes) {
            tap("heroes/hero_" + std::to_string(id));
            tap_if_shown("btnLevelUp");
            if (!box().empty()) confirm();
            for (int i = 0; i < 6 && !is_uncovered("btnEquip"); ++i) tap_outside();
            tap("btnEquip");
            tap("btn_yjzhuanbei");
            go_back();
        }
    }

    void raise_in(std::string_view house, int32_t opens_at) {
        if (cleared() < opens_at) return;
        enter_house(house);
        for (int levels = 0; levels < 3 && is_uncovered("Button_up"); ++levels) tap("Button_up");
    }

    void grow() {
        claim_stage_gifts();
        claim_tasks();
        follow_journey();
        draw_heroes();
        fill_the_wall();
        raise_heroes();
        raise_in("jzJianZ", 5);
        raise_in("jzXunL", 6);
        go_home();
        note("grown");
    }

    /// He fights on until growing no longer helps, or he has had enough for the day.
    void play_a_day(int32_t enough) {
        read_mail();
        collect_idle_rewards();
        grow();
        for (int defeats = 0; cleared() < enough && defeats < 3 && !HasFailure();) {
            const bool won = win_a_stage();
            defeats += !won;
            if (!won) collect_idle_rewards();
            if (!won || cleared() % 5 == 2) grow();
        }
        follow_journey();
    }

    void sleep_until_tomorrow() {
        pass_time(servers, 24 * 3'600);
        enter_again();
    }
};

}  // namespace

TEST_F(Newcomer, PlaysThreeDaysWithWhatTheGameGivesHim) {
    enter_as_newcomer();
    take_a_name();
    EXPECT_EQ(account.nick, "守夜人");

    for (const int32_t enough : {16, 27, 38}) {
        play_a_day(enough);
        if (HasFailure()) return;
        EXPECT_TRUE(find("TaskAdven")) << "the journey names his next step";
        sleep_until_tomorrow();
    }
    EXPECT_GE(cleared(), 38);
    EXPECT_GE(chapter(), 5);
    defend_first_road();
}
