#include "tests/hands/guided.h"

#include <algorithm>

#include "app/in_battle.h"
#include "base/clock.h"
#include "battle/world/world.h"
#include "common/popups/reward_window.h"
#include "engine/stage.h"
#include "standin/heroes.h"
#include "standin/profile/guide_book.h"
#include "tables/guide.h"
#include "tables/hero_level.h"
#include "tables/item.h"
#include "tables/item_kinds.h"
#include "tests/hands/hands.h"
#include "tests/hands/within_reach.h"

namespace hands {
namespace {

constexpr double kHurry = 14;

Vec2 place_of(const Node& finger) { return finger.to_world({}); }
float distance(Vec2 a, Vec2 b) { return (a - b).length() / stage().frame().w; }  // as a part of the screen

void drag_along(const Node& finger) {
    Vec2 from = place_of(finger), to = from;
    for (int looks = 0; looks < 120; ++looks) {  // until it jumps back and begins anew
        pass(1.0 / 60);
        const Vec2 now = place_of(finger);
        if (distance(now, to) > 0.1f) break;
        to = now;
    }
    from = place_of(finger);
    stage().finger_down(0, from);
    pass(0.1);
    for (int step = 1; step <= 12; ++step) {
        stage().finger_move(0, from + (to - from) * (static_cast<float>(step) / 12));
        pass(1.0 / 60);
    }
    pass(0.15);
    stage().finger_up(0, to);
    pass(0.3);
}

void touch(Vec2 point) {
    flick(point);
    pass(0.3);
}

/// Battles take their time; nobody touches anything in them.
bool let_battle_run() {
    bool runs = false;
    for (const char* name : {"batMain", "batCpy", "TowerdBAT"}) {
        BattleWorld* world = GetBattleWorld(name);
        if (!world || !is_battle_run()) continue;
        runs = true;
        world->set_fast_mode(kHurry);
        pass(0.1);
        if ((world = GetBattleWorld(name))) world->set_fast_mode(1);
    }
    return runs;
}

}  // namespace

void await_guide(StandIn& servers, int32_t system) {
    Account& account = servers.account;
    auto& book = account.of<GuideBook>();
    account.make_newcomer();
    book.guided = true;
    const SystemGuideCsv& guide = *get_system_guide_of(system);
    if (!servers.is_account_open()) servers.open_account();
    if (guide.mBLv == 0) return;
    account.main_stage = guide.mBLv;
    account.level = account.castle_level = 20;
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) account.items[item.mItemID] = 1000;
    account.items[ITM_MY_GOLD] = 10'000'000;
    for (const int32_t unit : {10104, 10201, 10202, 10203, 10204, 10301, 10302, 10401, 10402})
        add_hero(servers, unit, 5);
    const bool beaten = guide.mEventName == "level" || guide.mEventName == "equipment",
               perfect = guide.mEventName == "priests";
    const auto& items = table_of<JXItemCsv>().rows();
    const auto sword = std::ranges::find_if(items, [](const JXItemCsv& item) { return item.mItemKind == IKND_EQP; });
    for (HeroBagRecord& hero : account.heroes) {
        hero.mHeroLv = beaten ? 1 : perfect ? get_max_hero_level() : 60;
        worn_by(hero, ETYPE_COMMON, 0) = {ETYPE_COMMON, sword->mItemID};
    }
    for (const SystemGuideCsv& other : get_system_guide_table()) {
        if (other.mSID != system) book.marks += std::to_string(other.mSID) + ",";
    }
}

/// A hero who can't grow any more, or a battle that is lost.
void begin_guide(int32_t system) {
    const std::string& event = get_system_guide_of(system)->mEventName;
    if (event == "priests") {
        tap("btmBTN/advBTN");
        tap("heroes/hero_11");
        go_back();
    } else if (!event.empty()) {
        tap("btnStart");
        wait_until([] { return is_battle_run() && GetBattleWorld("batMain"); });
        pass(1);
        if (BattleWorld* world = GetBattleWorld("batMain")) world->ntf_debug_finish(false);
    }
}

bool follow_guide() {
    if (const Node* finger = find("GuideInst/finger")) {
        const Vec2 first = place_of(*finger);
        pass(0.5);
        if (!find("GuideInst/finger")) return true;
        if (distance(place_of(*finger), first) > 0.02f) return drag_along(*finger), true;
        return touch(first), true;
    }
    if (find("GuideInst/talk")) return touch({stage().frame().w / 2, stage().frame().h * 0.9f}), true;
    if (let_battle_run()) return true;
    if (is_reward_window_show()) return close_rewards(), true;
    if (sees("点击空白区域继续") || sees("点击空白处关闭")) return pass(1), tap_outside(), true;
    return false;
}

bool follow_guide_to_end(double seconds, const std::function<void()>& meanwhile) {
    // Seconds of silence; the guide waits ten for an answer, and a leader may walk for a while.
    constexpr double kLook = 0.25, kLeftOpen = 4, kFree = 12, kStuck = 10, kLost = 25;
    const double end = game_clock().steady() + seconds;
    double silence = 0;  // without the time for which a slow server was awaited
    while (game_clock().steady() < end) {
        if (meanwhile) meanwhile();
        if (follow_guide()) {
            silence = 0;
            continue;
        }
        pass(kLook);
        silence += kLook;
        const auto widgets = within_reach();
        if (std::ranges::find(widgets, "batBTN", &Node::name) != widgets.end()) {
            if (silence > kFree) return true;
            continue;
        }
        if (silence < kLeftOpen) continue;
        const auto gift = std::ranges::find(widgets, "Button_get", &Node::name);  // who has joined wants to be greeted
        const Widget* out = gift != widgets.end() ? *gift : way_out();
        if (silence > (out ? kLost : kStuck)) return false;
        flick(out ? centre_of(*out) : Vec2{stage().frame().w / 2, stage().frame().h * 0.995f});
        pass(2 * kLook);
        silence += 2 * kLook;
    }
    return false;
}

}  // namespace hands
