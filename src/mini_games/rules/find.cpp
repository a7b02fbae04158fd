#include "mini_games/rules/find.h"

FindRules::FindRules(Deck deck) {
    deck.fix_my_card_list();
    target_ = deck.pool().empty() ? deck.any_card() : deck.pool().front();
    std::vector<int32_t> others = deck.cards();
    std::erase(others, target_);
    for (int32_t& card : board_) card = others.empty() ? 0 : others[random_index(others.size())];
    board_[random_index(kPlaces)] = target_;
}

std::pair<size_t, size_t> FindRules::swap_two() {
    const size_t one = random_index(kPlaces);
    const size_t other = (one + 1 + random_index(kPlaces - 1)) % kPlaces;
    std::swap(board_[one], board_[other]);
    return {one, other};
}

bool FindRules::turn(size_t place) {
    if (is_over()) return false;
    ++steps_;
    if (board_[place] != target_) return false;
    play_.score = static_cast<int32_t>(kPlaces) - steps_;
    play_.cards = {target_};
    return true;
}
