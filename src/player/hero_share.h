#pragma once

#include <optional>

#include "base/json.h"
#include "player/bag_hero.h"

/// World chat opens with a main stage and with so much paid. Whoever asks or tells goes by this number.
inline constexpr int32_t kWorldChatYuan = 100;

bool is_chat_open(int32_t channel_system);
void showChatOpenTip(int32_t channel_system);  // what it takes
/// True, and the player is told what is missing, while world chat is closed.
bool wolrd_chat_locked();

/// Shows one of the player's units to everybody in world chat, as a card that they can touch.
void chat_share_hero(const QvBagHERO& unit);

/// In bytes; a line of chat can't hold more.
inline constexpr size_t kLongestCard = 1020;

// The card as it travels. It can come from anybody, so a unit is made of it only when everything in it makes sense.
Json hero_card(QvBagHERO unit);
std::optional<QvBagHERO> create_chat_hero(const Json& card);
