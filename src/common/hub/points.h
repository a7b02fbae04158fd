#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>

#include "base/event.h"
#include "base/owner.h"
#include "player/things.h"
#include "protocol/records.h"
#include "tables/task.h"

/// Asks for the points of a kind (PKIND_*), and for the reward that they have reached. Their feature hears the answer.
void sendPointGet(int32_t kind);
void sendPointAwardGet(int32_t kind, int32_t reward);

/// The rewards of the hero collection and of the arena that the player has taken.
std::set<int32_t>& claimed_point_rewards(int32_t kind);
inline constexpr EventKey<> BOX_STATE_STATE{"BOX_STATE_STATE"};  // the arena's have changed

/// Who keeps the points of a kind:
///
///     point_keepers()[PKIND_D] = {.state = …, .claim = …};
struct PointKeeper {
    /// How far a reward of theirs is; none: it isn't known yet.
    std::function<std::optional<RewardState>(int32_t reward)> state = [](int32_t) { return std::nullopt; };
    std::function<void(const PointCsv& reward)> claim = [](const PointCsv& reward) {
        sendPointAwardGet(reward.mPointKind, reward.mRewardID);
    };
};
inline auto& point_keepers() { return session().get<std::map<int32_t, PointKeeper>>(); }

/// What events add to a chest while they run, by their system ids.
using EventItems = std::function<std::vector<ItemDT>(const PointCsv& reward)>;
inline auto& event_items() { return session().get<std::map<int32_t, EventItems>>(); }
