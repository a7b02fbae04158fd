#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <vector>

#include "base/event.h"

// When a red dot is lit. A feature gives its rules once, in its reds.cpp, when it joins the game; the tree asks them
// when somebody says `update_red_dot(id)`, and never in an idle frame. Which dot lights which above it is written in
// content/game/red_dots.csv. An id without a rule is one dot that only those below it and the server light.
//
//     add_red_rule({.id = RID_SHOP_301041, .lit = [] { return has_free_goods(); }});
//     add_red_rule({.id = RID_BUILD_309006, .keys = building_ids});
//     add_red_rule({.id = RID_BUILD_309008, .keys_of = RID_BUILD_309006, .lit = can_raise_building});
//     refresh_reds_on(BAG_UPDATE, {RID_BUILD_309008});

/// A question about one dot. Where the id has only one, it needn't take the key.
struct RedTest : std::function<bool(int64_t)> {
    RedTest() = default;
    template <std::predicate<int64_t> Test>
    RedTest(Test test) : function(std::move(test)) {}
    template <std::predicate Test>
    RedTest(Test test) : function([test = std::move(test)](int64_t) { return test(); }) {}
};

using RedKeys = std::vector<int64_t>;

enum class RedBuilt {
    AtOnce,     // as soon as the player is in the game
    OnRefresh,  // with the first `update_red_dot` of the id
    OnInit,     // with the first `init_red_dots` of the id or of `init_system`
};

struct RedRule {
    int32_t id = 0;
    /// One dot for each hero, tab or day. Asked at every refresh: new keys get a dot, lost ones lose theirs.
    /// A dot lights its parents' dots of the same key; a parent without keys is lit by all.
    std::function<RedKeys()> keys;
    int32_t keys_of = 0;  // in place of `keys`: its dots come and go with those of this id
    RedTest lit;          // none: only through those below it
    RedTest locked;       // dark, whatever else holds; asked anew with every new stage and level
    RedBuilt built = RedBuilt::AtOnce;
    int32_t init_system = 0;                    // `init_red_dots` of this system refreshes it on the spot
    std::function<RedKeys(int64_t key)> under;  // the parents' keys where they are others: an item's tabs
    std::function<void()> prepare;              // once before a refresh asks its dots: what all of them share
};

/// In place of an earlier rule of that id. The tables needn't be loaded yet.
void add_red_rule(RedRule rule);

/// Queues the id: its dots are asked anew in one of the next frames, once however often this is said.
void add_dirty_red(int32_t red);

void hold_for_reds(Subscription listener);

/// Queues these ids whenever the event is raised, for the rest of the session.
template <class Data>
void refresh_reds_on(const EventKey<Data>& event, std::vector<int32_t> reds) {
    hold_for_reds(events().on(event, std::function<void()>([reds = std::move(reds)] {
                                  for (const int32_t red : reds) add_dirty_red(red);
                              })));
}
