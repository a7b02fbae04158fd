#include "common/hub/player_cards.h"

#include <algorithm>
#include <limits>

#include "base/clock.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "player/events.h"

namespace {

constexpr size_t kCardsInOneRequest = 100;
constexpr double kCardPatience = 5;  // seconds; a card that hasn't come by then may be asked for again

}  // namespace

bool CardNews::has(int64_t player) const { return std::ranges::find(players, player) != players.end(); }

PlayerCards::PlayerCards()
    : replies_(wait_for_message([this](const JexMsgPlayerListInfoACK& page) { take(page); })),
      names_(events().on(NAME_UPDATE, [this] { follow_player(); })),
      values_(events().on(INFO_INIT, [this] { follow_player(); })) {}

const FriendsInfoStruct* PlayerCards::find(int64_t player) const {
    const auto found = cards_.find(player);
    return found == cards_.end() ? nullptr : &found->second;
}

void PlayerCards::want(const std::vector<int64_t>& players, int32_t tag, int32_t extra) {
    const double now = game_clock().steady();
    JexMsgPlayerListInfo request{.mType = tag, .mExtra = extra};
    for (const int64_t player : players) {
        if (player <= 0 || fresh_until_[player] > now) continue;
        fresh_until_[player] = now + kCardPatience;
        request.mUidList.push_back(player);
        if (request.mUidList.size() < kCardsInOneRequest) continue;
        JexSendMsgToS(request);
        request.mUidList.clear();
    }
    if (!request.mUidList.empty()) JexSendMsgToS(request);
}

void PlayerCards::renew(const std::vector<int64_t>& players, int32_t tag, int32_t extra) {
    for (const int64_t player : players) fresh_until_.erase(player);
    want(players, tag, extra);
}

void PlayerCards::take(const JexMsgPlayerListInfoACK& page) {
    CardNews news{.tag = page.mType, .extra = page.mExtra, .last = page.isLast()};
    for (const FriendsInfoStruct& card : page.mUserInfoList) {
        cards_[card.mUid] = card;
        fresh_until_[card.mUid] = std::numeric_limits<double>::infinity();
        news.players.push_back(card.mUid);
    }
    events().raise(PLAYER_CARDS, news);
}

void PlayerCards::follow_player() {
    const auto own = cards_.find(get_role_id());
    if (own == cards_.end()) return;
    const BatOBJBag& bag = get_battle_bag();
    own->second.mStrNick = bag.mNick;
    own->second.mIcon = bag.mIconUrl;
    own->second.mFrame = std::to_string(bag.mFrameUrl);
    own->second.mUserLv = bag.mPlyLvl;
    own->second.mPower = bag.get_main_power();
    events().raise(PLAYER_CARDS, {.players = {own->first}});
}
