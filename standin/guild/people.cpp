// The neighbours' guilds, and what their members do while time passes.

#include <algorithm>

#include "base/numbers.h"
#include "standin/guild/guild.h"
#include "standin/neighbours.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/social/social.h"
#include "tables/battle_config.h"

namespace {

constexpr int32_t kWelcomeLetter = 3;
constexpr int64_t kThinkingTime = 60, kStirEvery = 240;  // seconds: over the player's application; between two deeds
constexpr int64_t kMostStirsAtOnce = 12;

struct OldGuild {
    const char *name, *declaration;
    int32_t level, more_members, lowest_level;
    JoinRule rule;
};
// The neighbour at a guild's place is its president. The fourth is full.
constexpr OldGuild kOldGuilds[] = {
    {"青砖守望", "墙在人在。每天围剿两次，打完回来喝汤。", 4, 6, 20, JOIN_ASK},
    {"云端茶话会", "先喝茶，再打架。茶点自带，故事管够。", 6, 3, 30, JOIN_ASK},
    {"炉火不熄", "炉子整夜烧着，谁晚归都有一口热的。", 5, 2, 10, JOIN_FREE},
    {"松果远征队", "八个人，八把椅子，刚刚好。", 1, 7, 1, JOIN_FREE},
    {"钟楼守夜人", "我们替睡着的人看着天。", 3, 1, 80, JOIN_ASK},
    {"鲸背邮局", "信送到了，顺便把灰潮也送走。", 3, 1, 1, JOIN_FREE},
    {"不退潮", "老朋友的小院子，暂不添椅子。", 7, 1, 50, JOIN_CLOSED},
    {"蘑菇汤同盟", "不问战力，只问放不放盐。", 2, 0, 1, JOIN_FREE},
    {"第九把钥匙", "总有一扇门是留给你的。", 2, 0, 40, JOIN_ASK},
    {"灯笼与旧地图", "迷路也是一种探险。", 1, 0, 1, JOIN_FREE},
    {"早睡骑士团", "十点熄灯，明早再战。", 1, 0, 20, JOIN_ASK},
    {"独行者之家", "一个人，也是一个公会。", 1, 0, 1, JOIN_CLOSED},
};

constexpr const char* kGuildTalk[] = {
    "今天的围剿谁还没去？汤都要凉了。",
    "我去过了，它打了个喷嚏。</emoji_2>",
    "宝箱我分享了一个，手快有手慢无。",
    "谁把公会旗洗缩水了？</emoji_6>",
    "是我。反正我们墙也不高。",
    "新来的朋友先去签到，桌上有饼干。",
    "城主晚上好，给你留了靠炉子的位置。</emoji_1>",
};

void neighbour_hunts(StandIn& servers, Club& club, int64_t neighbour) {
    const int64_t damage = find_person(servers.account, neighbour)->mUserLv * 550 * (5 + neighbour % 7);
    club.hunt[neighbour] += damage;
    write_guild_log(servers, club, ClubNews::Hunted, neighbour, get_num_show(static_cast<double>(damage)));
}

/// Every other member has been at it before the player gets up.
void hunt_early(StandIn& servers) {
    for (auto& [id, club] : servers.account.of<Guilds>().all) {
        for (size_t place = 0; place < club.members.size(); place += 2) {
            if (club.members[place].mUid != servers.account.role_id)
                neighbour_hunts(servers, club, club.members[place].mUid);
        }
    }
}

void settle_in(StandIn& servers, Club& club, int64_t player, GuildPosition position) {
    const auto place = static_cast<int32_t>(club.members.size());
    const auto today = static_cast<int32_t>(player % 5 * 20);
    club.members.push_back(
        {player, position, club.record.uLv * (900 - 95 * place), today, today + static_cast<int32_t>(player % 7 * 60)});
    if (FriendsInfoStruct* person = find_person(servers.account, player)) person->mUnionId = club.record.uId;
    const int64_t ago = place == 0 ? now_seconds() - club.record.uCTime : (8 - place) * 80'000;
    write_guild_log(servers, club, place == 0 ? ClubNews::Founded : ClubNews::Joined, player, {}, ago);
}

void found_old_guilds(StandIn& servers) {
    int32_t number = 0;
    int64_t next_member = kFirstNeighbour + std::ssize(kOldGuilds) + 1;
    for (const OldGuild& old : kOldGuilds) {
        Club& club = servers.account.of<Guilds>().all[++number];
        const auto founded = static_cast<int32_t>(now_seconds()) - (40 - 2 * number) * 86'400;
        club.record = {number,
                       old.level,
                       1 + number * 7 % 10,
                       1 + (number + 1) % 7,
                       0,
                       old.lowest_level,
                       old.rule,
                       260 * old.level,
                       old.name,
                       old.declaration,
                       founded};
        club.built = 330 * old.level;
        settle_in(servers, club, kFirstNeighbour + number, UPO_PR);
        for (int32_t more = 0; more < old.more_members; ++more)
            settle_in(servers, club, next_member++, more == 0 ? UPO_ED : UPO_MM);
    }
    hunt_early(servers);
}

std::vector<int64_t> neighbours_in(Account& account, int64_t guild) {
    std::vector<int64_t> found;
    for (const FriendsInfoStruct& person : neighbours(account)) {
        if (person.mUnionId == guild) found.push_back(person.mUid);
    }
    return found;
}

/// What its members have said lately.
void fill_guild_chat(StandIn& servers, const Club& club) {
    ChatLog& log = servers.account.of<ChatLog>();
    for (size_t turn = 0; turn < std::size(kGuildTalk); ++turn)
        write_line(log, log.channels[CHAT_GUILD], club.members[turn * 3 % 5].mUid, kGuildTalk[turn]);
}

void seat_the_veteran(StandIn& servers) {
    Guilds& guilds = servers.account.of<Guilds>();
    Club& club = guilds.all[guilds.own = 1];
    club.members.push_back({servers.account.role_id, UPO_VP, 2'460, 0, 180});
    club.applicants = neighbours_in(servers.account, 0);
    club.applicants.resize(3);
    guilds.dungeons[BAT_KND_BOSS1].mPara = 6;
    for (const size_t place : {0u, 2u, 4u}) share_guild_chest(servers, club.members[place].mUid);
    fill_guild_chat(servers, club);
}

/// One thing that somebody does in the player's guild, and what somebody says there.
void stir_guild(StandIn& servers, Club& club) {
    Guilds& guilds = servers.account.of<Guilds>();
    const auto turn = static_cast<size_t>(guilds.stirs++);
    const std::vector<int64_t> people = neighbours_in(servers.account, turn % 4 == 0 ? 0 : guilds.own);
    if (people.empty()) return;
    const int64_t neighbour = people[(turn / 4 + turn) % people.size()];
    if (turn % 4 != 0) say(servers, CHAT_GUILD, neighbour, kGuildTalk[turn % std::size(kGuildTalk)]);
    if (turn % 4 == 0) {
        apply_to_own_guild(servers, neighbour);
    } else if (turn % 4 == 1) {
        write_guild_log(servers, club, ClubNews::Donated, neighbour, "60");
        contribute(servers, club, neighbour, 60);
    } else if (turn % 4 == 2) {
        if (!club.hunt.contains(neighbour)) neighbour_hunts(servers, club, neighbour);
    } else {
        share_guild_chest(servers, neighbour);
        servers.push(MsgSCKaoSHRef{.mClubID = guilds.own, .mDatas = {guilds.chests.back()}});
    }
}

void let_guild_time_pass(StandIn& servers) {
    Guilds& guilds = servers.account.of<Guilds>();
    const int64_t now = now_seconds();
    if (!guilds.lively || !guilds.mine() || guilds.last_stirred == 0) guilds.last_stirred = now;
    if (!guilds.lively) return;
    const int64_t due = (now - guilds.last_stirred) / kStirEvery;
    guilds.last_stirred += due * kStirEvery;
    for (int64_t deed = 0; deed < std::min(due, kMostStirsAtOnce); ++deed) stir_guild(servers, *guilds.mine());

    for (const auto& [id, since] : guilds.applied) {
        Club* club = guilds.find(id);
        if (!club || club->is_full() || now - since < kThinkingTime) continue;
        join_guild(servers, *club, servers.account.role_id);
        return send_mail(servers, kWelcomeLetter, {club->record.uName});
    }
}

}  // namespace

void people_the_guilds(StandIn& servers) {
    servers.for_newcomer([&] { found_old_guilds(servers); });
    servers.for_veteran([&] { found_old_guilds(servers), seat_the_veteran(servers); });
    on_new_day(servers, [&] { hunt_early(servers); });
    on_tick(servers, [&] { let_guild_time_pass(servers); });
}
