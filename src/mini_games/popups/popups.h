#pragma once

#include <cstdint>

struct JexIlluResultMsgAck;

/// What a game still gives today, and the button that starts it.
void show_game_challenge(int32_t game);
/// What a play has brought: first the cards that are new, then all rewards.
void show_game_result(const JexIlluResultMsgAck& result);
/// All cards, and the rewards for collecting them.
void show_card_album();
/// One card; of one that isn't collected, only a veil.
void show_card_tip(int32_t card);
