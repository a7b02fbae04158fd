#include "mini_games/rules/frame.h"

#include "tables/constant.h"
#include "tables/mini_games/ids.h"

namespace {

constexpr size_t kTargets = 4, kDifferentTargets = 3;
constexpr Vec2 kFrameOffset{10, 10};

size_t place_on_board(FrameRules::Block block, size_t target) {
    return (static_cast<size_t>(block.row) + target / 2) * FrameRules::kColumns + static_cast<size_t>(block.column) +
           target % 2;
}

/// Of the lines between so many cards. Half way between two counts as the lower one.
int nearest_line(float from_first_card, int cards) {
    return std::clamp(static_cast<int>(std::ceil(from_first_card / FrameRules::kCard - 0.5f)), 1, cards - 1);
}

}  // namespace

void FrameRules::deal_targets() {
    deck_.fix_my_card_list();
    targets_.clear();
    const size_t different = std::min(kDifferentTargets, deck_.cards().size());
    while (targets_.size() < kTargets) {
        const int32_t card = deck_.get_card_index();
        if (targets_.size() >= different || std::ranges::count(targets_, card) == 0) targets_.push_back(card);
    }
}

void FrameRules::deal_board() {
    const Block hidden{static_cast<int>(random_index(kRows - 1)), static_cast<int>(random_index(kColumns - 1))};
    deck_.fix_my_card_list();
    board_.resize(kRows * kColumns);
    for (int32_t& card : board_) card = deck_.any_card();
    for (size_t i = 0; i < targets_.size(); ++i) board_[place_on_board(hidden, i)] = targets_[i];
}

bool FrameRules::culScore(Block block) {
    if (board_.empty() || targets_.empty()) return false;
    for (size_t i = 0; i < kTargets; ++i) {
        if (board_[place_on_board(block, i)] != targets_[i]) return false;
    }
    play_.score += static_cast<int32_t>(kTargets * get_const_value(FRAME_GET_POINT));
    play_.cards.insert(play_.cards.end(), targets_.begin(), targets_.end());
    return true;
}

FrameRules::Block FrameRules::nearest_block(Vec2 on_board) {
    const Vec2 at = on_board - kMargin;
    return {kRows - 1 - nearest_line(at.y, kRows), nearest_line(at.x, kColumns) - 1};
}

Vec2 FrameRules::place_of(Block block) {
    const Vec2 corner{static_cast<float>(block.column + 1), static_cast<float>(kRows - 1 - block.row)};
    return kMargin + corner * kCard + kFrameOffset;
}
