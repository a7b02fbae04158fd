// The cards of players, with their heroes and the names of their guilds.

#include <algorithm>

#include "base/format.h"
#include "battle/sim/match.h"
#include "protocol/guild.h"
#include "standin/hero/rivals.h"
#include "standin/neighbours.h"
#include "standin/pages.h"
#include "standin/server.h"
#include "standin/teams.h"
#include "tables/system_ids.h"

void answer_friends(StandIn& servers);

namespace {

constexpr size_t kCardsOnAPage = 20;
constexpr const char* kGuildNames[] = {"青砖守望", "云端茶话会", "炉火不熄", "松果远征队"};

/// In the words of a formation.
std::string shown_heroes(Account& account, int64_t id) {
    const auto main = std::ranges::find(account.formations, BAT_KND_MAIN, &QvTeamDT::mKindID);
    const bool own = id == account.role_id && main != account.formations.end();
    const auto team = own ? team_of(account, BAT_KND_MAIN, main->mTeamID) : team_of_neighbour(account, id);
    std::string group;
    if (!team) return group;
    int slot = 0;
    for (const BattleTeam::Member& member : team->heroes) {
        const UserHeroRecord hero = hero_of_neighbour(id, member.unit);
        group += format_text("%d,%d,%d,%d,%d|", {++slot, hero.mDbID, hero.mCfgID, hero.mHeroLv, hero.mColor});
    }
    return group;
}

std::optional<FriendsInfoStruct> card_of(Account& account, int64_t id) {
    const FriendsInfoStruct* other = find_person(account, id);
    if (!other && id != account.role_id) return {};
    FriendsInfoStruct card = other ? *other
                                   : FriendsInfoStruct{.mUid = id,
                                                       .mUserLv = account.level,
                                                       .mPower = account.power,
                                                       .mIcon = account.icon,
                                                       .mStrNick = account.nick,
                                                       .mFrame = std::to_string(account.frame)};
    card.mHeroExStr = shown_heroes(account, id);
    return card;
}

}  // namespace

void answer_people(StandIn& servers) {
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
    servers.on([](const JxUnionReifRq& ask) {
        const auto guild = static_cast<size_t>(ask.mUnionId - 1);
        return JxUnionReifRs{ask.mUnionId, 1, 1, guild < std::size(kGuildNames) ? kGuildNames[guild] : ""};
    });
    answer_friends(servers);
}
