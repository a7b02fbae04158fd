#include "mini_games/rules/deck.h"

#include <algorithm>
#include <set>

#include "base/random.h"
#include "mini_games/game_data.h"
#include "tables/mini_games/pools.h"

size_t random_index(size_t count) { return static_cast<size_t>(LCRandAB(1, static_cast<int64_t>(count)) - 1); }

int32_t Deck::take_from_pool() {
    const int32_t card = pool_.front();
    pool_.erase(pool_.begin());
    // It may have made up the list already, and mustn't count twice towards the different cards that games need.
    if (std::ranges::count(cards_, card) == 0) cards_.push_back(card);
    return card;
}

void Deck::fix_my_card_list() {
    if (!pool_.empty()) take_from_pool();
    for (const GameIlluCsv* card : get_illu_idx_cfg(type_)) {
        if (cards_.size() >= kFixCount) break;
        if (std::ranges::count(cards_, card->mIlluId) == 0) cards_.push_back(card->mIlluId);
    }
}

int32_t Deck::get_card_index() { return pool_.empty() ? any_card() : take_from_pool(); }

int32_t Deck::any_card() const { return cards_.empty() ? 0 : cards_[random_index(cards_.size())]; }

Deck get_game_card_data(MiniGame game) {
    const GameBase* played = get_game_data_mgr().getItemData(game);
    const GameIlluPointsCsv* level = get_illu_point_cfg(played ? played->mIlluPoints : 0);
    const std::vector<int32_t> owned = get_game_data_mgr().getGameIlluList(game);
    return {game, owned, get_pool1_list(game, level ? level->mPool1CardNum : 0, owned)};
}

bool has_cards_to_play(MiniGame game) {
    std::set<int32_t> different;
    for (const GameIlluCsv* card : get_illu_idx_cfg(game)) different.insert(card->mIlluId);
    return std::ssize(different) >= (game == GT_FRAME ? 3 : game == GT_FIND ? 2 : 1);
}
