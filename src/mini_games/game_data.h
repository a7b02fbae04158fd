#pragma once

#include <map>
#include <set>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/mini_game.h"

class QvMsgNode;

inline constexpr EventKey<> EVN_CARDS_CHANGED{"CardsChanged"};  // or the rewards that were taken for them

/// What the server has told of the little games: today's plays, the collected cards, the rewards taken for them.
class GameDataMgr {
public:
    void hear(QvMsgNode& world);

    const std::vector<GameBase>& games() const { return games_; }
    const GameBase* getItemData(int32_t game) const;
    int32_t getWeekGold() const { return week_gold_; }

    const std::map<int32_t, IlluInfo>& cards() const { return cards_; }
    const IlluInfo* getIlluDataWithId(int32_t card) const;  // none: not collected
    std::vector<int32_t> getGameIlluList(int32_t type) const;
    /// How many different cards of a type he has; with GT_ALL, of any.
    int32_t count_collected(int32_t type) const;

    // The rewards of a kind of points are taken in the order of their table.
    int32_t getHadRewardCount(int32_t kind) const;
    RewardState getPointData(int32_t kind) const;  // of the next one

private:
    void initGameData(int32_t week_gold, const std::vector<GameBase>& games);
    void updateItemData(const JexMygameCulScoreAck& settled);
    void updateIlluList(const std::vector<IlluInfo>& cards);
    void hear_point_rewards(QvMsgNode& world);

    std::vector<GameBase> games_;
    int32_t week_gold_ = 0;
    std::map<int32_t, IlluInfo> cards_;
    std::map<int32_t, std::set<int32_t>> claimed_;  // by kind
};

inline GameDataMgr& get_game_data_mgr() { return session().get<GameDataMgr>(); }
