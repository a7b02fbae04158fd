#pragma once

#include <functional>
#include <optional>

#include "player/things.h"
#include "protocol/records.h"
#include "tables/task.h"

/// Asks for the points of a kind (PKIND_*), and for the reward that they have reached. Their feature hears the answer.
void sendPointGet(int32_t kind);
void sendPointAwardGet(int32_t kind, int32_t reward);

/// Who keeps the points of a kind:
///
///     common_needs().point_keepers[PKIND_D] = {.state = …, .claim = …};
struct PointKeeper {
    /// How far a reward of theirs is; none: it isn't known yet.
    std::function<std::optional<RewardState>(int32_t reward)> state = [](int32_t) { return std::nullopt; };
    std::function<void(const PointCsv& reward)> claim = [](const PointCsv& reward) {
        sendPointAwardGet(reward.mPointKind, reward.mRewardID);
    };
};
