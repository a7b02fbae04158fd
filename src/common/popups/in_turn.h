#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "base/hand_down.h"

/// Nobody is interrupted: whatever opens by itself waits until no battle, game, result, question or lesson wants the
/// player, and nothing that he has asked for is on its way. Then one comes after the other, in this order.
enum class Unasked {
    Level,   // what a new level gives; not where a lesson has just led him
    Gift,    // what else he has got
    Result,  // of what went on without him
    News,    // announcements
    Offer,   // only in the hall, where nothing else is open
};

/// `open` is called when its turn has come. What is due once more under a name that waits already opens once:
///
///     open_in_turn(Unasked::Offer, offer_name(SID_SCHD), [] { get_main_ctrl().open_window(SID_SCHD); });
void open_in_turn(Unasked kind, std::string_view name, std::function<void()> open);

std::string offer_name(int32_t system);
void offer_once_a_day(int32_t system, std::function<void()> open);

/// Something has his eyes or his hands: nothing may come over it unasked.
bool is_player_wanted();

/// Something of that is open, or will be before the player can go on. The campaign's next stage waits for it, but for
/// no offer.
bool is_turn_taken();

/// Whether a battle has ended whose result the player hasn't closed yet.
inline constexpr HandDown<bool()> RESULT_IS_READ;
/// Whether he plays one of the little games, whose clocks go on.
inline constexpr HandDown<bool()> GAME_IS_PLAYED;

void add_turns();
