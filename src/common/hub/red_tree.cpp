#include "common/hub/red_tree.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <utility>

#include "app/events.h"
#include "base/times.h"
#include "common/hub/game_world.h"
#include "common/hub/red_dot.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "protocol/red_dot.h"
#include "tables/hero/ids.h"
#include "tables/module_rules.h"
#include "tables/red_dot.h"

namespace {

constexpr int kGroupsAFrame = 11;                                   // of each queue
constexpr int64_t kOnlyDot = 0;                                     // the key in a group without keys
constexpr int64_t kEveryDot = std::numeric_limits<int64_t>::min();  // such a one hangs under all of its parents' dots

}  // namespace

RedManager::RedManager() {
    hold(events().on(RED_UPDATE, [this](const RedDot& dot) { add_dirty_red(dot.mRedId); }));
    hold(events().on(RED_INIT, [this](const RedSystem& what) { onRedTreeInit(what.systemId); }));
    hold(events().on(RED_EQUIP_UPDATE, [this] {
        for (int32_t red = RID_HERO_50115; red <= RID_HERO_50129; ++red) add_dirty_red(red);
    }));
    hold(events().on(RED_SERVICE_PUSH, [this](const JexRedDataResult& news) {
        for (const RedState& system : news.mRedData) onRedPush(system.mSystemId, system.mState == 1);
    }));
    const auto locks_changed = [this] { locks_stale_ = true; };
    hold(events().on(INFO_INIT, locks_changed));
    hold(events().on(EVN_WORLD_READY, locks_changed));
    hold(events().on(LEVEL_UPDATE, locks_changed));
    hold(events().on(MAIN_STATE_UPDATE, locks_changed));
}

RedKeys RedManager::Group::keys() const {
    const auto all = std::views::keys(redDots);
    return {all.begin(), all.end()};
}

RedManager::Group& RedManager::group_of(int32_t red) {
    const auto [place, is_new] = redDotTree.try_emplace(red);
    if (is_new) place->second.redDots.try_emplace(kOnlyDot);
    return place->second;
}

RedManager::RedTreeNode* RedManager::find(int32_t red, int64_t key) {
    if (!get_red_cfg(red)) return nullptr;
    auto& dots = group_of(red).redDots;
    const auto found = dots.find(key == red ? kOnlyDot : key);
    return found == dots.end() ? nullptr : &found->second;
}

void RedManager::add_rule(RedRule rule) {
    const int32_t red = rule.id;
    set_keys(red, {}, false);
    Group& group = group_of(red);
    if (group.rule.keys_of != 0) std::erase(group_of(group.rule.keys_of).followers, red);
    if (rule.keys_of != 0) group_of(rule.keys_of).followers.push_back(red);
    group.built = rule.built != RedBuilt::OnInit;
    if (rule.built == RedBuilt::AtOnce && rule.keys_of == 0) add_dirty_red(red);
    group.rule = std::move(rule);
}

bool RedManager::getRedDotState(int32_t red, int64_t key) const {
    const auto group = redDotTree.find(red);
    if (group == redDotTree.end()) return false;
    const auto dot = group->second.redDots.find(key == red ? kOnlyDot : key);
    return dot != group->second.redDots.end() && dot->second.isShow;
}

void RedManager::setRedDotState(int32_t red, int64_t key, bool forced) {
    if (!find(red, key)) return;
    if (const auto& prepare = group_of(red).rule.prepare) prepare();
    onRedUpdate(red, key == red ? kOnlyDot : key, forced);
}

void RedManager::setRedDotStateEx(int32_t red, int64_t key, bool lit) {
    setShowSt(red, key == red ? kOnlyDot : key, lit);
}

// The queues ---------------------------------------------------------------------------------------------------

void RedManager::add_dirty_red(int32_t red) {
    if (mRedCache.insert(red).second) mDirtyRed.push_back(red);
}

void RedManager::onRedTreeInit(int32_t system) {
    for (auto& [red, group] : redDotTree) {
        if (red != system && (system == 0 || group.rule.init_system != system)) continue;
        group.built = true;
        refresh(red);
    }
}

void RedManager::onRedPush(int32_t system, bool lit) {
    if (system <= 0) return;
    for (const RedCsv& row : get_red_data()) {
        if (row.mSystemId == system) mShowRed.push_back({row.mRedId, lit});
    }
}

void RedManager::on_door_opened(int32_t system) {
    if (system <= 0) return;
    for (const RedCsv& row : get_red_data()) {
        if (row.mSystemId != system || row.mOpenSysId != system) continue;
        const auto lit_by_server = [](const auto& dot) { return dot.second.forced; };
        if (std::ranges::any_of(group_of(row.mRedId).redDots, lit_by_server)) evaluate_all(row.mRedId, false);
    }
}

void RedManager::update_dirty_reds() {
    const int64_t hour = seconds_of_day(get_server_time()) / 3600;
    if (std::exchange(locks_hour_, hour) != hour) locks_stale_ = true;
    if (std::exchange(locks_stale_, false)) check_locks();
    // An entry leaves its queue before it runs: rules and marks may queue it again.
    for (int turn = 0; turn < kGroupsAFrame && !mDirtyRed.empty(); ++turn) {
        const int32_t red = mDirtyRed.front();
        mDirtyRed.pop_front();
        mRedCache.erase(red);
        refresh(red);
    }
    for (int turn = 0; turn < kGroupsAFrame && !mShowRed.empty(); ++turn) {
        const Pushed pushed = mShowRed.front();
        mShowRed.pop_front();
        // Its own refresh, still waiting, would put out what the server lit before anybody has seen it.
        if (mRedCache.erase(pushed.red) > 0) {
            std::erase(mDirtyRed, pushed.red);
            refresh(pushed.red);
        }
        evaluate_all(pushed.red, pushed.mStShow);
    }
}

// Groups -------------------------------------------------------------------------------------------------------

void RedManager::refresh(int32_t red) {
    if (!get_red_cfg(red)) return;
    const Group& group = group_of(red);
    if (!group.built) return;
    if (group.rule.keys_of != 0) return evaluate_all(red, false);
    set_keys(red, group.rule.keys ? group.rule.keys() : RedKeys{kOnlyDot}, true);
}

void RedManager::set_keys(int32_t red, const RedKeys& keys, bool ask_old_ones) {
    Group& group = group_of(red);
    const std::set<int64_t> wanted(keys.begin(), keys.end());
    bool changed = false;
    for (const int64_t key : group.keys()) {
        if (wanted.contains(key)) continue;
        if (group.redDots[key].isShow) setShowSt(red, key, false);
        group.redDots.erase(key);
        changed = true;
    }
    RedKeys to_ask;
    for (const int64_t key : wanted) {
        const bool is_new = group.redDots.try_emplace(key).second;
        if (is_new || ask_old_ones) to_ask.push_back(key);
        changed |= is_new;
    }
    if (changed) {
        for (const int32_t follower : group.followers) set_keys(follower, keys, false);
    }
    if (!to_ask.empty() && group.rule.prepare) group.rule.prepare();
    for (const int64_t key : to_ask) onRedUpdate(red, key);
}

void RedManager::evaluate_all(int32_t red, bool forced) {
    const Group& group = group_of(red);
    if (!group.redDots.empty() && group.rule.prepare) group.rule.prepare();
    for (const int64_t key : group.keys()) onRedUpdate(red, key, forced);
}

/// Only dots whose lock has turned are evaluated: the others keep what the server or their feature has set.
void RedManager::check_locks() {
    for (auto& [red, group] : redDotTree) {
        for (const int64_t key : group.keys()) {
            const RedTreeNode* dot = find(red, key);
            if (dot && dot->locked != is_locked(red, key)) setRedDotState(red, key, dot->forced);
        }
    }
}

// Dots ---------------------------------------------------------------------------------------------------------

bool RedManager::is_locked(int32_t red, int64_t key) {
    const Group& group = group_of(red);
    if (group.rule.locked && group.rule.locked(group.keyed() ? key : red)) return true;
    const int32_t system = get_red_cfg(red)->mOpenSysId;
    return system != 0 && !get_modoule_openSt(system);
}

void RedManager::onRedUpdate(int32_t red, int64_t key, bool forced) {
    RedTreeNode* dot = find(red, key);
    if (!dot) return;
    const Group& group = group_of(red);
    const bool locked = is_locked(red, key);
    dot->locked = locked, dot->forced = forced;
    const bool was_lit = dot->isShow;
    const bool lit_below =
        group.keyed() ? group.lit_below.contains(key) || group.lit_below.contains(kEveryDot) : !group.lit_below.empty();
    const RedTest& own = group.rule.lit;
    const bool lit = !locked && (forced || lit_below || (own && own(group.keyed() ? key : red)));
    if (lit != was_lit) setShowSt(red, key, lit);
}

void RedManager::setShowSt(int32_t red, int64_t key, bool lit) {
    RedTreeNode* dot = find(red, key);
    if (!dot || std::exchange(dot->isShow, lit) == lit) return;
    const Group& group = group_of(red);
    if (!lit) dot->forced = false;
    if (lit) dot->under = group.rule.under ? group.rule.under(key) : RedKeys{group.keyed() ? key : kEveryDot};
    const RedKeys under = dot->under;
    const RedCsv& row = *get_red_cfg(red);
    // Counted before anybody hears of it: a mark's callback may turn this dot again.
    for (const int32_t parent : row.mParent) {
        auto& counts = group_of(parent).lit_below;
        for (const int64_t above : under) {
            if ((counts[above] += lit ? 1 : -1) <= 0) counts.erase(above);
        }
    }
    events().raise(RED_UI_UPDATE, red);
    for (const int32_t parent : row.mParent) onUpdParent(parent, under);
    if (!lit && row.mSystemId != 0) JexSendMsgToS(JexRedCancelReq{row.mSystemId});
}

void RedManager::onUpdParent(int32_t parent, const RedKeys& keys) {
    const Group& group = group_of(parent);
    const bool all = !group.keyed() || keys == RedKeys{kEveryDot};
    for (const int64_t key : all ? group.keys() : keys) onRedUpdate(parent, key);
}

void add_red_rule(RedRule rule) { get_ctrl_red().add_rule(std::move(rule)); }
void add_dirty_red(int32_t red) { get_ctrl_red().add_dirty_red(red); }
void hold_for_reds(Subscription listener) { get_ctrl_red().hold(std::move(listener)); }
