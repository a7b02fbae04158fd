#include "mini_games/game_data.h"

#include <algorithm>

#include "base/log.h"
#include "mini_games/open_games.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "net/packet_mgr.h"
#include "protocol/point.h"
#include "tables/mini_games/pools.h"
#include "tables/task.h"

namespace {

bool counts_cards(int32_t kind) { return kind >= GT_ALL + GP_OFF && kind <= GT_INN + GP_OFF; }

}  // namespace

void GameDataMgr::hear(QvMsgNode& world) {
    world.on([this](const JexMygameGetInfoAck& told) {
        if (told.mRet != 0) return log_line("MygameInfo", {{"ret", told.mRet}});
        initGameData(told.mWeekGold, told.mGameInfoList);
    });
    world.on([this](const JexIsRefreshMsgAck& told) {
        if (told.mRet == 1) initGameData(told.mWeekGold, told.mGameBaseList);
    });
    world.on([this](const JexMygameCulScoreAck& settled) { updateItemData(settled); });
    world.on([this](const JexGetIlluListMsgAck& all) {
        cards_.clear();
        updateIlluList(all.mIlluList);
    });
    world.on([this](const JexUpdateIlluMsgAck& changed) { updateIlluList(changed.mUpdateList); });
    hear_point_rewards(world);
}

void GameDataMgr::hear_point_rewards(QvMsgNode& world) {
    world.on([this](const JexPointGet& told) {
        if (!counts_cards(told.mPointKind)) return;
        std::set<int32_t>& claimed = claimed_[told.mPointKind];
        claimed.clear();
        for (const PointReward& reward : told.mPointData) claimed.insert(reward.mCfgID);
        events().raise(EVN_CARDS_CHANGED);
    });
    world.on([this](const JexAwardGet& given) {
        if (given.mRet != 0 || !counts_cards(given.mPointKind)) return;
        claimed_[given.mPointKind].insert(given.mPointList.begin(), given.mPointList.end());
        events().raise(EVN_CARDS_CHANGED);
    });
}

void GameDataMgr::initGameData(int32_t week_gold, const std::vector<GameBase>& games) {
    week_gold_ = week_gold;
    games_ = games;
    events().raise(EVN_SMALL_GAME_STATE);
}

void GameDataMgr::updateItemData(const JexMygameCulScoreAck& settled) {
    week_gold_ = settled.mWeekGold;
    const auto game = std::ranges::find(games_, settled.mResultGame.mGameType, &GameBase::mGameType);
    if (game != games_.end()) *game = settled.mResultGame;
}

void GameDataMgr::updateIlluList(const std::vector<IlluInfo>& cards) {
    for (const IlluInfo& card : cards) cards_[card.mIlluId] = card;
    events().raise(EVN_CARDS_CHANGED);
}

const GameBase* GameDataMgr::getItemData(int32_t game) const {
    const auto found = std::ranges::find(games_, game, &GameBase::mGameType);
    return found == games_.end() ? nullptr : &*found;
}

const IlluInfo* GameDataMgr::getIlluDataWithId(int32_t card) const {
    const auto found = cards_.find(card);
    return found == cards_.end() ? nullptr : &found->second;
}

std::vector<int32_t> GameDataMgr::getGameIlluList(int32_t type) const {
    std::vector<int32_t> ids;
    for (const auto& [id, card] : cards_) {
        if (const GameIlluCsv* row = get_illu_cfg(id); row && row->mIlluType == type) ids.push_back(id);
    }
    return ids;
}

int32_t GameDataMgr::count_collected(int32_t type) const {
    return static_cast<int32_t>(type == GT_ALL ? cards_.size() : getGameIlluList(type).size());
}

int32_t GameDataMgr::getHadRewardCount(int32_t kind) const {
    const auto found = claimed_.find(kind);
    return found == claimed_.end() ? 0 : static_cast<int32_t>(found->second.size());
}

RewardState GameDataMgr::getPointData(int32_t kind) const {
    const auto& rewards = get_point_data_with_kind(kind);
    const auto next = static_cast<size_t>(getHadRewardCount(kind));
    if (next >= rewards.size()) return REWARD_TAKEN;
    return count_collected(kind - GP_OFF) >= rewards[next]->mPointGet ? REWARD_READY : REWARD_NOT_YET;
}
