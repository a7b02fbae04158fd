#pragma once

#include "engine/geometry.h"
#include "mini_games/rules/deck.h"

/// Four targets, two by two, lie somewhere on a board in the same order. Each time the frame finds them, it scores.
class FrameRules {
public:
    static constexpr int kRows = 6, kColumns = 5;
    static constexpr float kCard = 170;
    static constexpr Vec2 kMargin{22.5, 25};  // between the cards and the board's edge

    /// Two by two cards, told by the upper-left one. Rows and columns count from 0.
    struct Block {
        int row = 0, column = 0;
        friend bool operator==(Block, Block) = default;
    };

    explicit FrameRules(Deck deck) : deck_(std::move(deck)) {}

    void deal_targets();
    void deal_board();
    /// Whether the block shows the targets, which are won then.
    bool culScore(Block block);

    static Block nearest_block(Vec2 on_board);
    static Vec2 place_of(Block block);  // of the frame that lies on it

    // Both row by row, from the upper left; empty until they are dealt.
    const std::vector<int32_t>& targets() const { return targets_; }
    const std::vector<int32_t>& board() const { return board_; }
    const Play& play() const { return play_; }

private:
    Deck deck_;
    std::vector<int32_t> targets_, board_;
    Play play_{GT_FRAME};
};
