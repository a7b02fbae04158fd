#include "ranking/rank_ctrl.h"

#include "common/kit/request_button.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/task.h"

namespace {

constexpr int32_t kMilestonesOnAPage = 10;
constexpr int32_t kClaimsAllFromStage = 100;

void tell_milestones(const RankBoard& board) {
    events().raise(RANK_MILESTONES, board.iType);
    update_red_dot(board.redID);
}

}  // namespace

RankCtrl::RankCtrl() {
    replies_.on([this](const JexMsgRankDataMsgAck& reply) { take_leaders(reply); });
    replies_.on([this](const JexMsgRankRewardDataMsgAck& page) { take_milestones(page); });
    replies_.on([this](const JexAwardGet& reply) { take_claim(reply); });
    replies_.on([](const JexMsgRankDetailDataMsgAck&) {});  // one whose window has closed; a refusal is still told
}

const RankItem* RankCtrl::getRankFirstData(int32_t type) const {
    const auto found = leaders_.find(type);
    return found == leaders_.end() ? nullptr : &found->second;
}

const RankCtrl::Milestones* RankCtrl::milestones(int32_t type) const {
    const auto found = milestones_.find(type);
    return found == milestones_.end() ? nullptr : &found->second;
}

std::vector<int32_t> RankCtrl::getAllCanGetList(int32_t type) const {
    std::vector<int32_t> waiting;
    const Milestones* reached = milestones(type);
    if (!reached) return waiting;
    for (const PointCsv* row : get_point_data_with_kind(getRankConfigByType(type)->rewardType)) {
        const auto found = reached->find(row->mRewardID);
        if (found != reached->end() && found->second.state == 0) waiting.push_back(row->mRewardID);
    }
    return waiting;
}

void RankCtrl::claim(const RankBoard& board, int32_t touched) const {
    const bool all = get_battle_bag().get_main_cur_wave() >= kClaimsAllFromStage;
    if (all && !begin_for_all(JexAwardSend::kId)) return;
    JexSendMsgToS(JexAwardSend{board.rewardType, all ? getAllCanGetList(board.iType) : std::vector{touched}});
}

void RankCtrl::sendRankDataReq() const { JexSendMsgToS(JexMsgRankDataMsg{}); }

void RankCtrl::sendRankRewardDataReq(int32_t type, int32_t from) const {
    JexSendMsgToS(JexMsgRankRewardDataMsg{type, from, kMilestonesOnAPage});
}

void RankCtrl::take_leaders(const JexMsgRankDataMsgAck& reply) {
    if (reply.mRet != 0) return;
    for (const RankItem& leader : reply.mRankItem) leaders_[leader.iType] = leader;
    events().raise(RANK_LEADERS);
    for (const RankBoard& board : monument_boards()) {
        if (leaders_.contains(board.iType)) sendRankRewardDataReq(board.iType);
    }
}

void RankCtrl::take_milestones(const JexMsgRankRewardDataMsgAck& page) {
    const RankBoard* board = getRankConfigByType(page.mType);
    if (!board || get_point_data_with_kind(board->rewardType).empty()) return;
    Milestones& arriving = arriving_[page.mType];
    if (page.mStartIdx == 0) arriving.clear();
    for (const RankMilestone& milestone : page.mRewardList) {
        if (milestone.id > 0) arriving[milestone.id] = milestone;
    }
    if (std::ssize(page.mRewardList) == kMilestonesOnAPage) {
        return sendRankRewardDataReq(page.mType, page.mStartIdx + kMilestonesOnAPage);
    }
    milestones_[page.mType] = arriving;
    tell_milestones(*board);
}

void RankCtrl::take_claim(const JexAwardGet& reply) {
    if (reply.mRet != 0) return;
    for (const RankBoard& board : monument_boards()) {
        if (board.rewardType != reply.mPointKind || !milestones_.contains(board.iType)) continue;
        for (Milestones* known : {&milestones_[board.iType], &arriving_[board.iType]}) {
            for (const int32_t id : reply.mPointList) {
                if (const auto found = known->find(id); found != known->end()) found->second.state = 1;
            }
        }
        tell_milestones(board);
    }
}
