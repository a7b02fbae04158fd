#pragma once

#include <map>

#include "base/owner.h"
#include "net/message_node.h"
#include "protocol/point.h"
#include "ranking/boards.h"

inline constexpr EventKey<> RANK_LEADERS{"RankLeaders"};
inline constexpr EventKey<int32_t> RANK_MILESTONES{"RankMilestones"};  // of the board of this type

/// Who leads the monument's boards, and their milestones: whoever reaches one first opens it for the whole server, and
/// every player takes its reward once.
class RankCtrl {
public:
    using Milestones = std::map<int32_t, RankMilestone>;  // those that somebody has reached, by id

    RankCtrl();

    const RankItem* getRankFirstData(int32_t type) const;  // none before the server has told
    const Milestones* milestones(int32_t type) const;      // the same
    std::vector<int32_t> getAllCanGetList(int32_t type) const;

    /// From stage 100 on, a touch on one milestone takes all that wait.
    void claim(const RankBoard& board, int32_t touched) const;

    void sendRankDataReq() const;  // the leaders, and then the milestones of their boards
    void sendRankRewardDataReq(int32_t type, int32_t from = 0) const;

private:
    void take_leaders(const JexMsgRankDataMsgAck& reply);
    void take_milestones(const JexMsgRankRewardDataMsgAck& page);
    void take_claim(const JexAwardGet& reply);

    std::map<int32_t, RankItem> leaders_;
    std::map<int32_t, Milestones> milestones_, arriving_;  // by board
    QvMsgNode replies_;
};

inline RankCtrl& get_rank_ctrl() { return session().get<RankCtrl>(); }

void add_ranking_reds();  // a board is red while a milestone of it waits
