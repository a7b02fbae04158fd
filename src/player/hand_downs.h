#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/hand_down.h"
#include "player/popups.h"
#include "tables/player_facts.h"

// What the player's rules ask of the features above them. They work without any answer, and so without any screen.

/// A hero's points in the score arena.
inline constexpr HandDown<int32_t(int32_t unit)> HERO_POINT_BY_CFG_ID;
/// Shows what a battle brought on its result screen. While nobody does, the reward window shows it.
inline constexpr HandDown<void(std::vector<Reward>)> SHOW_BATTLE_PRIZE;
/// Calls back when the player has closed the battle result that he is reading. False where there is none.
inline constexpr HandDown<bool(std::function<void()> closed)> AFTER_BATTLE_RESULT;
/// Celebrates the player's new level, and the rewards that LEVEL_UPDATE then brings. While nobody does, they are
/// shown like all others.
inline constexpr HandDown<void()> PLAY_LEVEL_UP;
/// The number that flies up when a unit has grown stronger.
inline constexpr HandDown<void(double power, double difference)> SHOW_POWER_RISE;
inline constexpr HandDown<int32_t()> VIP_LEVEL;
/// The player has paid to see who would come in this hero's place, and hasn't decided yet.
inline constexpr HandDown<bool(int64_t hero)> IS_OFFERED_FOR_ANOTHER;
/// What only others know of what decides whether a feature is open.
inline constexpr HandDown<ModuleFacts()> MODULE_FACTS;
/// Where the novice guide stands, and which guides the player has seen; none where the server names only a step.
inline constexpr HandDown<void(int32_t step, std::optional<std::string> seen)> UPDATE_GUIDE_STEP;

/// The campaign tab shows stage and tries anew.
inline constexpr EventKey<> MAIN_STAGE_SHOWN{"MainStageShown"};
