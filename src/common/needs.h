#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "base/owner.h"
#include "common/hero_show.h"
#include "common/item_card.h"
#include "common/points.h"
#include "common/unlock_tip.h"
#include "tables/system_ids.h"

/// What the common windows and cells ask of the features above them, as player/needs.h does for the player's rules. A
/// feature puts its answers in when it joins the game; until then there are plain ones:
///
///     common_needs().createPlayerInfoView = [](int64_t player) { show_view(Layer::Main, make_node<…>(player)); };
struct CommonNeeds {
    // The card that opens when the player touches a hero, or somebody's picture
    std::function<void(const HeroDT&)> showHeroDetail = [](const HeroDT&) { show_coming_soon(SID_HEROBAG); };
    std::function<void(int64_t player)> createPlayerInfoView = [](int64_t) { show_coming_soon(SID_USER); };

    // The reward window: what else there is to show, such as the altar's returns; and a hero who steps forward in it.
    // That says whether it did, and HERO_DETAIL_CLOSE then brings the window back.
    std::function<std::vector<Reward>()> more_rewards = [] { return std::vector<Reward>(); };
    std::function<bool(const HeroDT&)> showDetail = show_new_hero;

    // The buttons of an item's card. What is used, composed or salvaged at once it sends by itself.
    using CardButton = std::function<void(const ItemCardRequest&)>;
    CardButton strengthen = soon, replace = soon, take_off = soon, inlay = soon, buy = soon;
    CardButton compose_relic = soon, salvage = soon;
    std::function<void()> removeBagView = [] {};  // the bag closes, where it is open

    // Tasks, the arena and the mini-games each keep a kind of points (PKIND_*); chests ask them.
    std::map<int32_t, PointKeeper> point_keepers;
    /// What events add to a chest while they run.
    std::vector<std::function<std::vector<ItemDT>(const PointCsv& reward)>> event_items;

private:
    static void soon(const ItemCardRequest&) { show_coming_soon(); }
};

inline CommonNeeds& common_needs() { return session().get<CommonNeeds>(); }
