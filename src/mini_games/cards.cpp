#include "mini_games/cards.h"

#include <map>

#include "base/owner.h"
#include "net/message_node.h"
#include "protocol/mini_game.h"

namespace {

struct HeldCards {
    std::map<int32_t, IlluInfo> by_id;
};

std::map<int32_t, IlluInfo>& held_cards() { return session().get<HeldCards>().by_id; }

void take_cards(const std::vector<IlluInfo>& cards) {
    for (const IlluInfo& card : cards) held_cards()[card.mIlluId] = card;
}

}  // namespace

std::vector<ItemDT> getIlluBagData() {
    std::vector<ItemDT> cards;
    for (const auto& [id, card] : held_cards()) cards.push_back({.mCfgID = id, .mCount = card.mIlluNum});
    return cards;
}

void hear_cards(QvMsgNode& world) {
    world.on([](const JexGetIlluListMsgAck& all) {
        held_cards().clear();
        take_cards(all.mIlluList);
    });
    world.on([](const JexUpdateIlluMsgAck& changed) { take_cards(changed.mUpdateList); });
}
