#pragma once

#include <optional>
#include <string>

#include "player/things.h"

// How points of the score arena are shown.

std::string getScoreStageImg(int64_t points);
std::string getScoreStageNImg(int64_t points);  // the ribbon behind the name
std::string getScoreStageName(int64_t points);  // 黄金Ⅱ

struct StageSpan {
    int32_t begin = 0;
    std::optional<int32_t> next;  // none at the top, and where the next stage asks for no more
};
StageSpan stage_span(int64_t points);

/// The player's best hero of a kind. For one that he hasn't got: level 1, the lowest grade that may fight, and no id.
HeroDT best_of_unit(int32_t unit);
