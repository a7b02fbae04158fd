#pragma once

#include <map>
#include <vector>

#include "protocol/mine.h"

/// The town's mine and all of the player's miners, wherever they work.
class MineModel {
public:
    /// All that the server says at once.
    void initData(int32_t coins, const std::vector<Miner>& miners);
    /// He joins, or moves to another mine; the one that he leaves hears MINE_EXPA_EVENT.
    void setMiner(const Miner& miner);
    const Miner* getMinerById(int32_t id) const;

    int32_t getMinerCnt() const { return static_cast<int32_t>(miners_.size()); }
    int32_t getMinerCntByMapId(int32_t map) const;
    int32_t getExpaMinerCnt() const { return getMinerCnt() - getMinerCntByMapId(MINE_MID); }

    int32_t getMineLv() const { return mineLv; }
    void setMineLv(int32_t level) { mineLv = level; }

    /// In the store: what the server has said, and what the client has counted since. A full store takes no more.
    int64_t getCoinCnt() const;
    /// Counts what the miners at home have dug until now. Before a miner moves or the mine is raised.
    void updateMainMineCnt(int64_t now);
    /// So many were collected, and the count begins anew.
    void take_coins(int64_t coins, int64_t now);

private:
    std::map<int32_t, Miner> miners_;
    int32_t mineLv = 1;
    int64_t told_coins_ = 0;
    int64_t dug_ = 0;  // since then, in coins that took a second instead of a day: nobody's part of a coin is lost
};
