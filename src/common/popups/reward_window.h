#pragma once

#include <functional>
#include <vector>

#include "base/event.h"
#include "base/hand_down.h"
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

// Raised when the window closes.
inline constexpr EventKey<> CLOSE_REWARD_LAYER{"CLOSE_REWARD_LAYER"};

/// What else there is to show with the next rewards, such as the altar's returns.
inline constexpr HandDown<std::vector<Reward>()> MORE_REWARDS;
/// A hero steps forward out of the window. Says whether he did;
/// HERO_DETAIL_CLOSE then brings the window back.
inline constexpr HandDown<bool(const HeroDT&)> SHOW_NEW_HERO;
