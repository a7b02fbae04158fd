#pragma once

#include <span>
#include <vector>

#include "engine/geometry.h"

class Node;

/// The way from a tree's root to the topmost picture that fills the frame and lets nothing through, or none: whatever
/// would be drawn before it isn't seen.
using WayToCover = std::vector<const Node*>;

/// A board above it, and what it hides of all that is drawn before it, in frame pixels.
struct BoardAhead {
    const Node* board;
    Rect hides;
};

/// A board and the one above it that is as large, or hardly smaller: no more than a title looks out from behind.
struct ReplacedBoard {
    const Node *board, *by;
};

/// Finds all three; the topmost board comes first. Those replaced aren't ahead, since their window needn't be drawn.
void find_cover(const Node& root, WayToCover& way, std::vector<BoardAhead>& boards,
                std::vector<ReplacedBoard>& replaced);

/// What is left of them while a tree is drawn.
inline std::span<const Node* const> way_to_cover;
inline std::span<const BoardAhead> boards_ahead;
inline std::span<const ReplacedBoard> replaced_boards;

/// Lights of the last frame whose middle lay under a board. What shines out beside it is dim and needn't move.
inline std::vector<const Node*> covered_lights;
