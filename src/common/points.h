#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "base/owner.h"
#include "player/things.h"
#include "protocol/records.h"
#include "tables/task.h"

/// Asks for the points of a kind (PKIND_*), and for the reward that they have reached. Their feature hears the answer.
void sendPointGet(int32_t kind);
void sendPointAwardGet(int32_t kind, int32_t reward);

/// Who keeps the points of a kind: tasks, the arena, mini-games. Chests ask here; a feature joins with one line:
///
///     point_keepers().by_kind[PKIND_D] = {.state = …, .claim = …};
struct PointKeepers {
    struct Keeper {
        std::function<std::optional<RewardState>(int32_t reward)> state;  // none: it isn't known yet
        std::function<void(const PointCsv& reward)> claim = [](const PointCsv& reward) {
            sendPointAwardGet(reward.mPointKind, reward.mRewardID);
        };
    };
    std::map<int32_t, Keeper> by_kind;
    /// What events add to a reward while they run.
    std::vector<std::function<std::vector<ItemDT>(const PointCsv& reward)>> event_items;
};
inline PointKeepers& point_keepers() { return session().get<PointKeepers>(); }
