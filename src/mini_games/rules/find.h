#pragma once

#include <array>
#include <utility>

#include "mini_games/rules/deck.h"

/// Twenty cards, of which one shows the target. Every card that is turned costs a point of twenty.
class FindRules {
public:
    static constexpr size_t kRows = 5, kColumns = 4, kPlaces = kRows * kColumns;

    explicit FindRules(Deck deck);

    /// Two different cards change places; tells which places.
    std::pair<size_t, size_t> swap_two();
    /// Whether that was the find. After it nothing counts any more.
    bool turn(size_t place);

    int32_t target() const { return target_; }
    int32_t card_at(size_t place) const { return board_[place]; }  // row by row, from the upper left
    int32_t steps() const { return steps_; }
    bool is_over() const { return !play_.cards.empty(); }
    const Play& play() const { return play_; }

private:
    int32_t target_ = 0, steps_ = 0;
    std::array<int32_t, kPlaces> board_{};
    Play play_{GT_FIND};
};
