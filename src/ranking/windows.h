#pragma once

#include "ranking/boards.h"

// The way from one window of the leaderboards to the next. There is one of each at a time.

void createRankMainUI();  // the monument

/// One board: podium, list and the player's own row. Features with a ranking of their own describe it:
///
///     open_board({.iType = RANK_TOWER_DEFENCE, .name = {0, "塔防排行"}, .systemID = BAT_KND_TOWERD, .count = 50});
void open_board(const RankBoard& board);

void createRankRewardUI(const RankBoard& board);  // its milestones
