#pragma once

#include <functional>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "common/hero_show.h"
#include "player/things.h"

/// What the player just got, cell after cell, each popping out of a burst of light. A hero who deserves it steps
/// forward meanwhile. One touch shows the rest, the next one closes, or goes on with what came in the meantime.
/// What went to the mail is told in a box first, and listed below a line.
///
/// Everybody calls `show_reward_window` of player/popups.h; this is behind it. `closed` is called once, when the player
/// has seen it all; never, when he waves the box away.
void open_reward_window(std::vector<Reward> rewards, std::function<void()> closed = {});
void remove_reward_window();
bool is_reward_window_show();

/// What the window asks of the features; until they answer, there are plain answers.
struct RewardNeeds {
    /// What else there is to show, such as the altar's returns.
    std::function<std::vector<Reward>()> more = [] { return std::vector<Reward>(); };
    /// Lets a hero step forward, and says whether it did. HERO_DETAIL_CLOSE then brings the window back.
    std::function<bool(const HeroDT&)> showDetail = show_new_hero;
};
inline RewardNeeds& reward_needs() { return session().get<RewardNeeds>(); }

// Raised when the window closes, after LEVEL_ANIPLAY.
inline constexpr EventKey<> CLOSE_REWARD_LAYER{"CLOSE_REWARD_LAYER"};
inline constexpr EventKey<> ACT_XUNSHI_UPDATE{"ACT_XUNSHI_UPDATE"};
inline constexpr EventKey<> ACT_TAROT_UPDATE{"ACT_TAROT_UPDATE"};
