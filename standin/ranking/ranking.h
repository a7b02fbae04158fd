#pragma once

#include <functional>

#include "protocol/ranking.h"

class StandIn;

/// How one ranking is scored. The neighbours' scores fall evenly from the best to the least, in an order of this
/// ranking's own; the player stands among them by his, and nowhere while that is 0.
///
///     rank_by(servers, RANK_DRAGON, {.own = [&] { return dragons.best_damage; }, .best = 9'000'000, .least = 40'000});
struct Scoring {
    std::function<int64_t()> own;
    int64_t best = 0, least = 0;
    std::function<void(RankItem&)> adjust = {};  // for what an entry has beside its score, or a score of its own
};
/// In place of an earlier one. A ranking that nobody scores goes by combat power.
void rank_by(StandIn& servers, int32_t type, Scoring scoring);

std::vector<RankItem> ranking_of(StandIn& servers, int32_t type);  // the best first
int32_t own_rank(StandIn& servers, int32_t type);                  // 0: none
