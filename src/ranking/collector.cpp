#include "ranking/collector.h"

#include <algorithm>
#include <utility>

#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/battle_bag.h"

RankItem Ranking::own() const {
    const BatOBJBag& bag = get_battle_bag();
    return {.id = get_role_id(),
            .point = own_point,
            .strNick = bag.mNick,
            .strIcon = std::to_string(bag.mIconUrl),
            .strFrame = std::to_string(bag.mFrameUrl)};
}

int32_t Ranking::listed_rank() const {
    const auto found = std::ranges::find(places, get_role_id(), &RankItem::id);
    return found == places.end() ? 0 : static_cast<int32_t>(found - places.begin()) + 1;
}

RankingCollector::RankingCollector(int32_t type, std::function<void(const Ranking&)> on_whole)
    : type_(type),
      on_whole_(std::move(on_whole)),
      replies_(wait_for_message([this](const JexMsgRankDetailDataMsgAck& page) { take(page); })) {}

void RankingCollector::ask(int32_t count) const {
    ++asked_;
    JexSendMsgToS(JexMsgRankDetailDataMsg{type_, count});
}

void RankingCollector::take(const JexMsgRankDetailDataMsgAck& page) {
    if (page.mType != type_) return;
    if (page.mRet != 0) return pages_.drop();
    auto places = pages_.take(page.mState, page.mRankItem);
    if (!places) return;
    const bool is_awaited = std::exchange(asked_, std::max(asked_ - 1, 0)) > 0;
    if (!is_awaited && ranking_ && places->size() < ranking_->places.size()) return;  // somebody else wanted the best
    ranking_ = {std::move(*places), page.mSelfPoint, page.mMyRank};
    on_whole_(*ranking_);
}
