// What can happen to a guild, whoever does it.

#include <algorithm>

#include "standin/deeds.h"
#include "standin/guild/guild.h"
#include "standin/neighbours.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/social/social.h"
#include "tables/guild/hall.h"
#include "tables/special_items.h"

namespace {

constexpr size_t kLogLines = 100, kChestsKept = 12;
constexpr int32_t kFarewellLetter = 4;

void set_guild_of(StandIn& servers, int64_t player, int64_t guild) {
    if (FriendsInfoStruct* person = find_person(servers.account, player)) return void(person->mUnionId = guild);
    Guilds& guilds = servers.account.of<Guilds>();
    guilds.own = guild;
    guilds.applied.clear();
    guilds.chests.clear();
    servers.account.of<ChatLog>().channels.erase(CHAT_GUILD);
    servers.push(JexMsgUnionUpdate{player, guild});
}

}  // namespace

GuildMember* Club::find(int64_t player) {
    const auto found = std::ranges::find(members, player, &GuildMember::mUid);
    return found == members.end() ? nullptr : &*found;
}

Guild Club::told() const {
    Guild guild = record;
    guild.uMeNum = static_cast<int32_t>(members.size());
    return guild;
}

bool Club::is_full() const { return std::ssize(members) >= get_member_limit(record.uLv); }

int64_t Club::hunt_damage() const {
    int64_t sum = 0;
    for (const auto& [member, damage] : hunt) sum += damage;
    return sum;
}

Club* Guilds::find(int64_t guild) { return all.contains(guild) ? &all[guild] : nullptr; }

std::string nick_of_member(StandIn& servers, int64_t player) {
    const FriendsInfoStruct* person = find_person(servers.account, player);
    return person ? person->mStrNick : servers.account.nick;
}

void write_guild_log(StandIn& servers, Club& club, ClubNews news, int64_t player, std::string more, int64_t ago) {
    const auto time = static_cast<int32_t>(now_seconds() - ago);
    club.log.insert(club.log.begin(),
                    {static_cast<int32_t>(news), time, {nick_of_member(servers, player), std::move(more)}});
    if (club.log.size() > kLogLines) club.log.pop_back();
}

void join_guild(StandIn& servers, Club& club, int64_t player, GuildPosition position) {
    for (auto& [id, other] : servers.account.of<Guilds>().all) std::erase(other.applicants, player);
    club.members.push_back({player, position});
    write_guild_log(servers, club, position == UPO_PR ? ClubNews::Founded : ClubNews::Joined, player);
    set_guild_of(servers, player, club.record.uId);
    if (player == servers.account.role_id) did(servers, Deed::GuildJoined);
}

void leave_guild(StandIn& servers, Club& club, int64_t player) {
    std::erase_if(club.members, [&](const GuildMember& member) { return member.mUid == player; });
    set_guild_of(servers, player, 0);
}

void expel_player(StandIn& servers) {
    Club* club = servers.account.of<Guilds>().mine();
    if (!club) return;
    leave_guild(servers, *club, servers.account.role_id);
    send_mail(servers, kFarewellLetter, {club->record.uName});
}

void apply_to_own_guild(StandIn& servers, int64_t neighbour) {
    Club* club = servers.account.of<Guilds>().mine();
    if (!club || club->record.uCheck == JOIN_CLOSED || std::ranges::count(club->applicants, neighbour) > 0) return;
    if (find_person(servers.account, neighbour)->mUserLv < club->record.uLimitLv) return;
    if (club->record.uCheck == JOIN_FREE) {
        if (!club->is_full()) join_guild(servers, *club, neighbour);
        return;
    }
    club->applicants.push_back(neighbour);
    const UnionCsvPosition* rights = get_union_position(club->find(servers.account.role_id)->mPos);
    if (rights && rights->isCanApprove()) servers.push(JxApplyPush{neighbour});
}

void contribute(StandIn& servers, Club& club, int64_t player, int32_t points) {
    GuildMember& member = *club.find(player);
    for (int32_t* sum : {&member.mContri, &member.mDContri, &member.mWContri, &club.record.uContri, &club.built})
        *sum += points;
    const UnionCsvLevel* level = get_unionLv_data(club.record.uLv);
    if (!level || club.record.uLv >= max_union_level() || club.built < level->mConstruction) return;
    club.built -= level->mConstruction;
    write_guild_log(servers, club, ClubNews::Level, player, std::to_string(++club.record.uLv));
}

void share_guild_chest(StandIn& servers, int64_t neighbour) {
    Guilds& guilds = servers.account.of<Guilds>();
    const auto size = static_cast<int32_t>(1 + neighbour % 3);
    if (guilds.chests.size() >= kChestsKept) guilds.chests.erase(guilds.chests.begin());
    guilds.chests.push_back({.mLogicId = ++guilds.last_chest,
                             .mNickfrm = nick_of_member(servers, neighbour),
                             .mItms = {{ITM_MY_GEMS, 10 * size}, {ITEM_UNIONCOIN, 20 * size}},
                             .mExpired = static_cast<int32_t>(now_seconds()) + 86'400 - 3'000 * size,
                             .mBxState = CHEST_READY});
}
