#pragma once

#include <cstdint>
#include <functional>
#include <string>

class Node;

// When the gift shop's offers run, and how far the player has come for them.

/// Unlike the systems' own rule, one that has no row isn't over.
bool checkGiftIsClose(int32_t system);
enum class GiftOpening { Open, NotYet, Over };
GiftOpening check_gift_opening(int32_t system);
bool checkIsShowGift(int32_t system);

/// The 04:00 at which this day of the server begins.
int64_t server_day_start(int32_t day);
/// When an offer that closes on a day of the server does so; 0 for an unknown one.
int64_t getGiftCloseTime(int32_t system);
int64_t getLastUpdateTime();  // the most recent 04:00
int64_t get_next_update_time();

/// The carnival goes on under another name after its first week.
std::string get_carnival_name();

/// The player's level for GIFT_BY_LEVEL, else his main stage.
int32_t gift_progress(int32_t kind);
/// For a window that shows how far he is: it looks again when he gets on.
void on_gift_progress(Node& window, const std::function<void()>& look_again);

/// Offers whose dots the server lights are asked for when the stage that opens them is won.
void ask_for_dots_of_opened_gifts(Node& world);
