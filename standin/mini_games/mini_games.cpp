// The little games: the first plays of a day bring cards and a prize, later ones gold up to a cap.

#include <algorithm>

#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/mini_games/cards.h"
#include "standin/point_rewards.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "tables/constant.h"
#include "tables/item.h"
#include "tables/mini_games/ids.h"
#include "tables/mini_games/pools.h"

namespace {

constexpr MiniGame kGames[] = {GT_TTXI, GT_FRAME, GT_FIND, GT_DROP};
constexpr int32_t kMostPoints = 2000, kGoldAPoint = 50, kPointsAPrize = 20;

bool is_card_of(int32_t card, int32_t type) {
    const GameIlluCsv* row = get_illu_cfg(card);
    return row && (type == GT_ALL || row->mIlluType == type);
}

/// The find game's best score is 19, so its points weigh more.
int32_t points_of(const JexMygameCulScore& play) {
    return std::clamp(play.mGamePoints, 0, kMostPoints) * (play.mGameType == GT_FIND ? 10 : 1);
}

std::vector<ItemCount> cards_won(const JexMygameCulScore& play) {
    std::map<int32_t, int64_t> counts;
    for (const int32_t card : play.mActiveList) {
        if (is_card_of(card, play.mGameType)) ++counts[card];
    }
    std::vector<ItemCount> cards;
    for (const auto& [card, count] : counts) cards.push_back({card, count});
    return cards;
}

int32_t earn_gold(MiniGames& all, GameBase& game, int32_t points) {
    const int32_t gold =
        std::max(0, std::min({points * kGoldAPoint, get_const_whole(CIDEnum::goldDayLimit) - game.mDayGold,
                              get_const_whole(CIDEnum::goldWeekLimit) - all.week_gold}));
    game.mDayGold += gold;
    all.week_gold += gold;
    return gold;
}

void settle_play(StandIn& servers, const JexMygameCulScore& play) {
    MiniGames& all = servers.account.of<MiniGames>();
    if (!all.games.contains(play.mGameType)) return;
    GameBase& game = all.games[play.mGameType];
    JexIlluResultMsgAck result{.mPoints = points_of(play)};
    std::vector<ItemCount> cards;
    if (game.mDayCalc++ < get_const_whole(CIDEnum::getPropTimes)) {
        cards = cards_won(play);
        result.mItemList = {{get_const_whole(CIDEnum::getPropShowId), 1 + result.mPoints / kPointsAPrize}};
    } else if (const int32_t gold = earn_gold(all, game, result.mPoints); gold > 0) {
        result.mItemList = {{ITM_MY_GOLD, gold}};
    }
    game.mIlluPoints += result.mPoints;
    for (const auto& [card, count] : cards) {
        result.mGetList.push_back({card, static_cast<int32_t>(count)});
        if (!servers.account.of<CardBox>().cards.contains(card)) result.mActiveList.push_back(card);
    }

    for (const auto& [item, count] : result.mItemList) change_item(servers, item, count, TERRITORY_OPT);
    servers.push(JexMygameCulScoreAck{all.week_gold, game});
    servers.push(result);
    if (!cards.empty()) change_cards(servers, cards);
    did(servers, Deed::MiniGamePlayed, 1, play.mGameType);
}

void claim_card(StandIn& servers, int32_t id) {
    CardBox& box = servers.account.of<CardBox>();
    const auto held = box.cards.find(id);
    const GameIlluCsv* row = get_illu_cfg(id);
    if (!row || held == box.cards.end() || held->second.mStat != 0) return servers.push(JexGetRwdMsgAck{1});
    held->second.mStat = 1;
    if (!row->mIlluReward.empty()) give(servers, row->mIlluReward, TERRITORY_OPT);
    const JexUpdateIlluMsgAck changed{{held->second}};
    if (box.tells_change_first) servers.push(changed);
    servers.push(JexGetRwdMsgAck{});
    if (!box.tells_change_first) servers.push(changed);
}

std::vector<GameBase> list_of_games(const MiniGames& all) {
    std::vector<GameBase> games;
    for (const auto& [type, game] : all.games) games.push_back(game);
    return games;
}

/// Four cards of each game, the last one's reward still to be taken, and points enough to meet three more.
void give_veterans_cards(MiniGames& all, CardBox& box) {
    constexpr size_t kHeld = 4;
    for (auto& [type, game] : all.games) {
        game.mIlluPoints = 600;
        const auto& cards = get_illu_idx_cfg(type);
        for (size_t i = 0; i < std::min(kHeld, cards.size()); ++i) {
            box.cards[cards[i]->mIlluId] = {cards[i]->mIlluId, 6, i + 1 < kHeld};
        }
    }
}

}  // namespace

void change_cards(StandIn& servers, const std::vector<ItemCount>& by) {
    JexUpdateIlluMsgAck changed;
    for (const ItemCount& some : by) {
        IlluInfo& card = servers.account.of<CardBox>().cards[some.mCfgID];
        card.mIlluId = some.mCfgID;
        card.mIlluNum += static_cast<int32_t>(some.mCount);
        changed.mUpdateList.push_back(card);
    }
    servers.push(changed);
}

void answer_mini_games(StandIn& servers) {
    MiniGames& all = servers.account.of<MiniGames>();
    CardBox& box = servers.account.of<CardBox>();
    for (const MiniGame game : kGames) all.games[game] = {.mGameType = game, .mStat = 1};

    servers.for_veteran([&] { give_veterans_cards(all, box); });
    on_new_week(servers, [&] { all.week_gold = 0; });
    on_new_day(servers, [&] {
        for (auto& [type, game] : all.games) game.mDayCalc = game.mDayGold = 0;
    });
    for (int32_t type = GT_ALL; type <= GT_INN; ++type) {
        count_points(servers, type + GP_OFF, [&box, type] {
            return std::ranges::count_if(box.cards, [&](const auto& card) { return is_card_of(card.first, type); });
        });
    }

    servers.on([&](const JexMygameGetInfo&) { return JexMygameGetInfoAck{all.week_gold, list_of_games(all)}; });
    servers.on([&](const JexIsRefreshMsg&) { return JexIsRefreshMsgAck{1, all.week_gold, list_of_games(all)}; });
    servers.on([&](const JexMygameCulScore& play) { settle_play(servers, play); });
    servers.on([&](const JexGetRwdMsg& ask) { claim_card(servers, ask.mIlluId); });
    servers.on([&](const JexGetIlluListMsg&) {
        JexGetIlluListMsgAck list;
        for (const auto& [id, card] : box.cards) list.mIlluList.push_back(card);
        return list;
    });
}
