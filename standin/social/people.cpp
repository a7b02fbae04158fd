// The cards of players, with their heroes.

#include <algorithm>

#include "standin/battle/opponents.h"
#include "standin/guild/guild.h"
#include "standin/neighbours.h"
#include "standin/pages.h"
#include "standin/server.h"
#include "tables/battle_config.h"

void answer_chat(StandIn& servers);
void answer_mail(StandIn& servers);
void answer_friends(StandIn& servers);

namespace {

constexpr size_t kCardsOnAPage = 20;

/// In the words of a formation.
std::string shown_heroes(Account& account, int64_t id) {
    const auto main = std::ranges::find(account.formations, BAT_KND_MAIN, &QvTeamDT::mKindID);
    if (id == account.role_id) return main == account.formations.end() ? "" : main->mstrHero;
    return defence_of(account, id, BAT_KND_PvP1).value_or(QvTeamDT{}).mstrHero;
}

std::optional<FriendsInfoStruct> card_of(Account& account, int64_t id) {
    const FriendsInfoStruct* other = find_person(account, id);
    if (!other && id != account.role_id) return {};
    FriendsInfoStruct card = other ? *other
                                   : FriendsInfoStruct{.mUid = id,
                                                       .mUserLv = account.level,
                                                       .mUnionId = account.of<Guilds>().own,
                                                       .mPower = account.power,
                                                       .mIcon = account.icon,
                                                       .mStrNick = account.nick,
                                                       .mFrame = std::to_string(account.frame)};
    card.mHeroExStr = shown_heroes(account, id);
    return card;
}

}  // namespace

void answer_social(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexMsgPlayerListInfo& ask) {
        std::vector<FriendsInfoStruct> cards;
        for (const int64_t id : ask.mUidList) {
            if (const auto card = card_of(account, id)) cards.push_back(*card);
        }
        in_parts(cards, kCardsOnAPage, [&](std::vector<FriendsInfoStruct> some, ListPart part) {
            servers.push(JexMsgPlayerListInfoACK{part, ask.mType, std::move(some), ask.mExtra});
        });
    });
    answer_friends(servers);
    answer_chat(servers);
    answer_mail(servers);
}
