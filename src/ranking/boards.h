#pragma once

#include <span>

#include "ranking/rank_parts.h"

/// A leaderboard: what it is called, how its scores are written, and what its milestones ask.
struct RankBoard {
    struct Words {
        int32_t id = 0;
        const char* fallback = "";
    };

    int32_t iType = 0;  // as the server knows it
    Words name = {2076, "排行榜"};
    const ScoreStyle* score = &plain_score;
    int32_t rewardType = 0;  // the kind of points of its milestones; 0: it has none
    Words rewardStr = {};    // a milestone's task, with its threshold
    int32_t redID = 0;
    int32_t systemID = 0;  // whose rules its "?" shows; 0: no such button
    int32_t count = 0;     // so many places are asked for; 0: as the server likes
    ServerMarks marks = ServerMarks::All;

    std::string title() const;
};

std::span<const RankBoard> monument_boards();        // the eight with milestones, in the monument's order
const RankBoard* getRankConfigByType(int32_t type);  // none for the rankings that have no board of their own
