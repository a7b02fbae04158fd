#include "engine/board.h"

#include <algorithm>

#include "engine/cover.h"

/// From now on all lies above it.
void Board::draw(Canvas& canvas) {
    boards_ahead = {boards_ahead.begin(), std::ranges::find(boards_ahead, this, &BoardAhead::board)};
    Image::draw(canvas);
}
