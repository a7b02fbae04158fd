#include "mini_games/cards.h"

#include "mini_games/game_data.h"

std::vector<ItemDT> getIlluBagData() {
    std::vector<ItemDT> cards;
    for (const auto& [id, card] : get_game_data_mgr().cards()) cards.push_back({.mCfgID = id, .mCount = card.mIlluNum});
    return cards;
}

int64_t get_card_count(int32_t card) {
    const IlluInfo* held = get_game_data_mgr().getIlluDataWithId(card);
    return held ? held->mIlluNum : 0;
}
