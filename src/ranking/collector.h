#pragma once

#include <functional>

#include "common/kit/pages.h"
#include "protocol/ranking.h"

/// One ranking as the server has told it.
struct Ranking {
    std::vector<RankItem> places;  // the best first
    int64_t own_point = 0;
    int32_t own_rank = 0;  // 0: none

    RankItem at(size_t index) const { return index < places.size() ? places[index] : RankItem{}; }  // id 0: nobody
    RankItem own() const;         // the player's own entry, whether he is listed or not
    int32_t listed_rank() const;  // where he stands among the places; 0: not there
};

/// Asks for one ranking and gathers its pages; those of other rankings pass by, and what others asked for only counts
/// where it tells more. A view holds one as a field:
///
///     RankingCollector ranking_{RANK_DRAGON, [this](const Ranking& best) { ui_.top.show(best, power_score); }};
///     ranking_.ask(3);
class RankingCollector {
public:
    RankingCollector(int32_t type, std::function<void(const Ranking&)> on_whole);

    void ask(int32_t count = 0) const;                                  // 0: as many as the server likes
    const std::optional<Ranking>& ranking() const { return ranking_; }  // the last whole one

private:
    void take(const JexMsgRankDetailDataMsgAck& page);

    int32_t type_;
    mutable int asked_ = 0;  // and not answered
    std::function<void(const Ranking&)> on_whole_;
    Pages<RankItem> pages_;
    std::optional<Ranking> ranking_;
    Subscription replies_;
};
