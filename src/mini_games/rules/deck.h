#pragma once

#include <cstdint>
#include <vector>

#include "protocol/mini_game.h"

/// How a game ended.
struct Play {
    MiniGame type = GT_TTXI;
    int32_t score = 0;
    std::vector<int32_t> cards;  // in the order in which they were won, some of them twice
};

/// The cards that a game may show: those that the player has, and a pool of new ones that join them one by one.
class Deck {
public:
    static constexpr size_t kFixCount = 5;

    Deck(MiniGame type, std::vector<int32_t> owned, std::vector<int32_t> pool)
        : type_(type), cards_(std::move(owned)), pool_(std::move(pool)) {}

    /// The pool's first card joins, and the earliest of the table make up a list that is shorter than kFixCount.
    void fix_my_card_list();
    /// The pool's next card, which joins; any of the list when the pool is empty.
    int32_t get_card_index();
    int32_t any_card() const;  // of the list; 0 where that is empty

    const std::vector<int32_t>& cards() const { return cards_; }
    const std::vector<int32_t>& pool() const { return pool_; }

private:
    int32_t take_from_pool();

    MiniGame type_;
    std::vector<int32_t> cards_, pool_;
};

/// The player's deck for a game, with as many new cards as his points there allow.
Deck get_game_card_data(MiniGame game);
/// Whether the table has enough different cards to play it with.
bool has_cards_to_play(MiniGame game);

size_t random_index(size_t count);
