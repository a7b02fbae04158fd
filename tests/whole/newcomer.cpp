// Finding his way, fighting, taking and growing.

#include "tests/whole/newcomer.h"
#include "tests/hands/views.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ranges>

#include "base/clock.h"
#include "base/random.h"
#include "battle/course/battle_options.h"
#include "battle/course/result.h"
#include "battle/world/world.h"
#include "common/popups/reward_window.h"
#include "engine/stage.h"
#include "engine/widget.h"
#include "player/battle_bag.h"
#include "standin/tasks/task_book.h"
#include "standin/tavern/tavern.h"
#include "tests/hands/within_reach.h"

namespace {

constexpr int32_t kTicket = 103001, kHighTicket = 103002;
constexpr size_t kPlaces = 6;  // on the wall
constexpr double kTimeLapse = 14;
constexpr auto kGoOn = "点击空白区域继续";  // stands on every result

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

Vec2 middle_of(const Node& node) { return node.to_world({node.size().w / 2, node.size().h / 2}); }

/// Town and territory are larger than the screen.
void drag_into_sight(std::string_view place) {
    const Vec2 middle{stage().frame().w / 2, stage().frame().h / 2};
    for (int drags = 0; drags < 8; ++drags) {
        const Node* node = find(place);
        if (!node) return;
        const Vec2 way = middle - middle_of(*node);
        if (std::abs(way.x) < 400 && std::abs(way.y) < 500) return;
        stage().finger_down(0, middle);
        stage().finger_move(0, middle + way);
        pass(0.2);
        stage().finger_up(0, middle + way);
    }
}

/// Drags the territory in a growing spiral until the place is seen.
void look_around_for(std::string_view site) {
    constexpr Vec2 kWays[] = {{0, -400}, {400, 0}, {0, 400}, {-400, 0}};
    for (int turn = 0; turn < 8; ++turn) {
        for (int drags = 0; drags <= turn / 2 && !find(site); ++drags) hands::drag("ground", kWays[turn % 4]);
    }
    drag_into_sight(site);
}

/// Heroes glow when they are full of energy.
void call_skills() {
    for (const char* hero : {"guard01", "guard02", "guard03", "guard04", "guard05", "guard06"}) {
        if (find(std::string(hero) + "/BaoQiAni")) tap(hero);
    }
}

}  // namespace

bool is_uncovered(std::string_view path) {
    const Node* node = find(path);
    return node && first_touched(stage().root(), middle_of(*node), *node) == node;
}

bool is_open(std::string_view view) {
    return std::ranges::any_of(hands::open_views(), [&](const Node* open) { return hands::title_of(*open) == view; });
}
bool tap_if_shown(std::string_view path) { return find(path) && tap(path); }
bool tap_if_uncovered(std::string_view path) { return is_uncovered(path) && tap(path); }

void dismiss_rewards() {
    if (is_reward_window_show()) close_rewards();
}

Newcomer::Newcomer() {
    game_clock().set_device(1'750'053'600);  // a Monday morning
    const char* wanted = std::getenv("NEWCOMER_SEED");
    const uint64_t seed = wanted ? std::strtoull(wanted, nullptr, 10) : 1;
    seed_random(seed);
    account.of<Tavern>().dice = Random(seed);
}

// What he has reached -------------------------------------------------------------------------------------------------

int32_t Newcomer::chapter() { return account.of<TaskBook>().chapter; }
int64_t Newcomer::times_done(Deed deed) { return account.of<TaskBook>().ever.done.of(deed); }

std::vector<int64_t> Newcomer::wall() {
    std::vector<int64_t> ids;
    for (const auto& [slot, member] : get_battle_bag().get_main_bat_team()->mHero) ids.push_back(member.mDbID);
    return ids;
}

void Newcomer::note(const std::string& what) {
    if (!std::getenv("NEWCOMER_DIARY")) return;
    std::string team;
    for (const int64_t id : wall()) team += " " + std::to_string(get_battle_bag().get_bag_hero(id)->mHeroLv);
    std::printf("%5.0f s  stage %2d  power %4.0f  heroes%s  castle %d  gold %6lld  %s  [%s] %s\n",
                game_clock().steady(), cleared(), static_cast<double>(get_battle_bag().main_power()), team.c_str(),
                account.castle_level, static_cast<long long>(owned(ITM_MY_GOLD)), what.c_str(),
                text("TaskAdven").c_str(), toast().c_str());
}

// Finding his way -----------------------------------------------------------------------------------------------------

void Newcomer::go_home() {
    for (int touches = 0; touches < 40; ++touches) {
        if (is_uncovered("btmBTN/batBTN") && is_uncovered("btnJinB")) return;
        if (tap_if_uncovered("btmBTN/batBTN") || tap_if_uncovered("CommonWindow/btn_cancel")) continue;
        if (is_open("BatNewActiveObj") && tap_if_uncovered("Button_get")) continue;  // an answer that came late
        const Widget* out = touches % 4 == 3 ? nullptr : way_out();
        if (out) {
            tap(*out);
        } else {
            tap_outside();
        }
    }
    FAIL() << "He doesn't find back to the wall.\n" << describe_screen();
}

void Newcomer::enter_house(std::string_view house) {
    int tries = 0;
    do {  // anew where an offer has come over it
        go_home();
        tap("btmBTN/cityBTN");
        drag_into_sight(house);
    } while (!is_uncovered(house) && ++tries < 3);
    tap(house);
    pass(0.3);
}

void Newcomer::go_out() {
    go_home();
    tap("btmBTN/lordBTN");
    pass(1);
    if (is_uncovered("page/explanation")) go_back();  // which rewards are doubled today
}

void Newcomer::walk_to(std::string_view site) {
    go_out();
    look_around_for(site);
    tap(std::string(site) + "/clickNode");
    pass(0.5);
}

// Fighting ------------------------------------------------------------------------------------------------------------

void Newcomer::fight_out(const char* name) {
    ASSERT_TRUE(wait_until([&] { return GetBattleWorld(name); })) << describe_screen();
    double seconds = 0;
    const auto world = [name] { return GetBattleWorld(name); };  // it can end with every touch
    for (int looks = 0; looks < 400 && world() && !is_battle_result_open(); ++looks) {
        if (is_fast_on() && get_fast_mul() == 1) tap_if_uncovered("btnFast");
        if (world() && !world()->is_auto_mode()) {
            if (is_auto_release_skill()) {
                tap_if_uncovered("btnAuto");
            } else {
                call_skills();
            }
        }
        if (world()) world()->set_fast_mode(kTimeLapse);
        pass(0.25);
        if (!world()) break;
        seconds = world()->get_run_time();
        world()->set_fast_mode(1);
    }
    ASSERT_TRUE(wait_until([] { return sees(kGoOn); })) << describe_screen();
    note("fought for " + std::to_string(static_cast<int>(seconds)) + " s" + (find("OverVictory") ? "" : " and LOST"));
    for (int touches = 0; touches < 5 && sees(kGoOn); ++touches) pass(1), tap_outside();
}

void Newcomer::fight_copy() {
    if (wait_for("TeamChange", 2)) pass(0.5), tap("TeamChange/btn_close"), pass(0.5);
    tap("btnStart");
    fight_out("batCpy");
}

bool Newcomer::win_a_stage() {
    const int32_t before = cleared();
    go_home();
    tap(find("btnJump") ? "btnJump" : "btnStart");
    pass(0.3);
    if (cleared() == before) fight_out("batMain");
    go_home();
    return cleared() > before;
}

// Taking --------------------------------------------------------------------------------------------------------------

void Newcomer::take_a_name() {
    tap("MyInf/hdIcn");
    tap("change");
    type("inputBg/edit", "守夜人");
    tap("naming/btn_ok");
    go_home();
}

void Newcomer::read_mail() {
    go_home();
    if (!find("mailBTN/redNdNa")) return;
    tap("mailBTN");
    tap("btn_all_get");
}

void Newcomer::collect_idle_rewards() {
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
void Newcomer::claim_stage_gifts() {
    go_home();
    if (!find("GetAnim")) return;
    tap("mainTaskBtn");
    pass(0.3);
    for (int32_t row = 0; row < cleared() / 5; ++row) {
        const std::string button = "rows/#" + std::to_string(row) + "/Button_get";
        if (text(button) == "领取" && tap(button)) close_rewards();
    }
}

void Newcomer::claim_tasks() {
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

/// Of the first village that he took.
void Newcomer::collect_taxes() {
    if (times_done(Deed::SiteTaken) == 0) return;
    const int64_t before = times_done(Deed::TaxCollected);
    go_out();
    look_around_for("site_11301");
    ASSERT_TRUE(wait_for("site_11301/taxBaseNode")) << describe_screen();
    pass(0.5);
    tap("site_11301/taxBaseNode");
    tap("Button_sure");
    dismiss_rewards();
    EXPECT_GT(times_done(Deed::TaxCollected), before) << toast();
}

// Growing -------------------------------------------------------------------------------------------------------------

void Newcomer::draw_heroes() {
    if (cleared() < 2) return;
    enter_house("jzHJiuD");
    draw_with(kTicket);
    tap("Image_item2");  // the card to the right comes to the middle: the better guests
    pass(0.5);
    draw_with(kHighTicket);
}

void Newcomer::draw_with(int32_t ticket) {
    for (int draws = 0; draws < 12; ++draws) {
        const bool ten = owned(ticket) >= 10;
        if (!ten && owned(ticket) == 0 && text("btn_one") != "免费招募") return;
        tap(ten ? "btn_ten" : "btn_one");
        ASSERT_TRUE(wait_for("aniNode")) << describe_screen();
        for (int i = 0; i < 60 && (find("aniNode") || !is_uncovered("btn_one")); ++i) {
            if (!tap_if_uncovered("btn_ok")) tap_outside();
        }
    }
}

void Newcomer::fill_the_wall() {
    go_home();
    if (wall().size() == kPlaces || account.heroes.size() == wall().size()) return;
    tap("guard01");
    pass(0.2);
    for (const HeroBagRecord& hero : std::vector(account.heroes)) {
        if (wall().size() < kPlaces &&
            !get_battle_bag().get_main_bat_team()->has_same_unit(TEAM_TYPE_HERO, hero.mHeroId))
            tap_if_shown("TeamChange/hero_" + std::to_string(hero.mLogicId));
    }
    tap_at({0.5f, 0.22f});
}

/// The lowest first, each once.
void Newcomer::raise_heroes() {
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

void Newcomer::promote_heroes() {
    if (cleared() < 15) return;
    enter_house("jzDitan");
    if (tap_if_shown("btn_up1")) tap_if_uncovered("btn_ok");
    dismiss_rewards();
    pass(1);
    if (std::ssize(account.heroes) < account.hero_room / 2) return;
    go_home();
    enter_house("jzDitan");
    tap("xia/@分解");
    for (int groups = 0; groups < 2; ++groups) {  // a third would take heroes from his wall
        tap("btn_select");
        tap("btn_fenjie");
        dismiss_rewards();
    }
}

void Newcomer::raise_in(std::string_view house, int32_t opens_at) {
    if (cleared() < opens_at) return;
    enter_house(house);
    for (int levels = 0; levels < 3 && is_uncovered("Button_up"); ++levels) tap("Button_up");
}

void Newcomer::win_over(std::string_view unit) {
    tap(unit);
    tap("Image_bg/Button_up");
    if (wait_for("Button_get", 3) && is_open("BatNewActiveObj")) tap("Button_get");
}
