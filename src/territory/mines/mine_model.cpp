#include "territory/mines/mine_model.h"

#include <algorithm>

#include "tables/player_tables.h"
#include "territory/events.h"

namespace {

constexpr int64_t kDay = 86400;

}  // namespace

void MineModel::initData(int32_t coins, const std::vector<Miner>& miners) {
    told_coins_ = coins, dug_ = 0;
    miners_.clear();
    for (const Miner& miner : miners) setMiner(miner);
}

void MineModel::setMiner(const Miner& miner) {
    const Miner* known = getMinerById(miner.minerId);
    const int32_t was_at = known ? known->mapId : miner.mapId;
    miners_[miner.minerId] = miner;
    if (was_at != miner.mapId) events().raise(MINE_EXPA_EVENT, was_at);
}

const Miner* MineModel::getMinerById(int32_t id) const {
    const auto found = miners_.find(id);
    return found == miners_.end() ? nullptr : &found->second;
}

int32_t MineModel::getMinerCntByMapId(int32_t map) const {
    return static_cast<int32_t>(
        std::ranges::count_if(miners_, [map](const auto& miner) { return miner.second.mapId == map; }));
}

void MineModel::updateMainMineCnt(int64_t now) {
    const CastleCsvMine* level = get_castle_mine(mineLv);
    for (auto& [id, miner] : miners_) {
        if (miner.mapId != MINE_MID) continue;
        const int64_t seconds = std::max<int64_t>(0, now - std::exchange(miner.mTime, now));
        if (level) dug_ += seconds * level->mYield;
    }
}

int64_t MineModel::getCoinCnt() const {
    const CastleCsvMine* level = get_castle_mine(mineLv);
    const int64_t counted = told_coins_ + dug_ / kDay;
    return level ? std::max(told_coins_, std::min<int64_t>(counted, level->mReserves)) : counted;
}

void MineModel::take_coins(int64_t coins, int64_t now) {
    told_coins_ = std::max<int64_t>(0, told_coins_ - coins), dug_ = 0;
    for (auto& [id, miner] : miners_) {
        if (miner.mapId == MINE_MID) miner.mTime = now;
    }
}
