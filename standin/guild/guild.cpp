// Finding, founding and running a guild.

#include "standin/guild/guild.h"

#include <algorithm>

#include "standin/bag.h"
#include "standin/pages.h"
#include "standin/resets.h"
#include "tables/constant.h"
#include "tables/guild/hall.h"
#include "tables/guild/ids.h"
#include "tables/profile/ids.h"

void answer_guild_life(StandIn& servers);
void people_the_guilds(StandIn& servers);

namespace {

constexpr size_t kGuildsOnAPage = 5;
constexpr int32_t kWaitAfterLeaving = 300;  // seconds
constexpr int32_t kMustWait = 4032;
constexpr int64_t kLogLasts = 7 * 86'400;  // seconds

Refusal take_guild_fee(StandIn& servers, int32_t constant) {
    return take_price(servers, {get_const_price(constant)}, CLUB_OPT);
}

Refusal check_guild_name(const Guilds& guilds, const std::string& name) {
    if (name.empty() || name.size() > 21) return NAME_IS_UNFIT;
    const bool taken =
        std::ranges::any_of(guilds.all, [&](const auto& club) { return club.second.record.uName == name; });
    return taken ? NAME_IS_TAKEN : GRANTED;
}

JexMsgUnCreateGet found_guild(StandIn& servers, const JexMsgUnCreateSend& ask) {
    Guilds& guilds = servers.account.of<Guilds>();
    if (guilds.own != 0) return {REFUSED};
    if (const Refusal why = check_guild_name(guilds, ask.mUName)) return {why};
    if (const Refusal why = take_guild_fee(servers, UID_CREATE)) return {why};
    const int64_t id = (int64_t{servers.account.server_id} << 32) + servers.account.next_id++;
    Club& club = guilds.all[id];
    club.record = {id,
                   1,
                   ask.mUIcon,
                   ask.mUBanner,
                   0,
                   1,
                   JOIN_FREE,
                   0,
                   ask.mUName,
                   ask.mUDecla,
                   static_cast<int32_t>(now_seconds())};
    join_guild(servers, club, servers.account.role_id, UPO_PR);
    return {GRANTED, id};
}

Refusal check_admission(const Account& account, const Club* club) {
    if (!club || club->record.uCheck == JOIN_CLOSED) return GUILD_IS_CLOSED;
    if (account.level < club->record.uLimitLv) return LEVEL_TOO_LOW;
    return club->is_full() ? GUILD_IS_FULL : GRANTED;
}

JexMsgUnJoinGet apply_to_guilds(StandIn& servers, const JexMsgUnJoinSend& ask) {
    Guilds& guilds = servers.account.of<Guilds>();
    if (guilds.own != 0) return {REFUSED};
    if (const int64_t wait = guilds.may_join_at - now_seconds(); wait > 0)
        return {kMustWait, 0, static_cast<int32_t>(wait)};
    Refusal result = GUILD_IS_CLOSED;
    for (const int64_t id : ask.mApplyIds) {
        Club* club = guilds.find(id);
        if (const Refusal why = check_admission(servers.account, club)) {
            if (result != GRANTED) result = why;
        } else if (club->record.uCheck == JOIN_FREE) {
            join_guild(servers, *club, servers.account.role_id);
            return {GRANTED, id};
        } else {
            guilds.applied.try_emplace(id, now_seconds());
            result = GRANTED;
        }
    }
    return {result};
}

/// The player at work in his guild, as far as his position lets him.
struct Officer {
    StandIn& servers;
    Club& club;
    const UnionCsvPosition& rights;
    int64_t self = servers.account.role_id;

    static std::optional<Officer> of(StandIn& servers) {
        Club* club = servers.account.of<Guilds>().mine();
        const UnionCsvPosition* rights = club ? get_union_position(club->find(servers.account.role_id)->mPos) : nullptr;
        if (!rights) return {};
        return Officer{servers, *club, *rights};
    }

    Refusal note(ClubNews news, std::string more = {}) {
        return write_guild_log(servers, club, news, self, std::move(more)), GRANTED;
    }

    Refusal rename(const std::string& name) {
        if (const Refusal why = check_guild_name(servers.account.of<Guilds>(), name)) return why;
        if (const Refusal why = take_guild_fee(servers, UID_NAME_SET)) return why;
        return note(ClubNews::Renamed, club.record.uName = name);
    }

    Refusal open_elite_lair() {
        const auto cost = static_cast<int32_t>(get_const_value2(UID_DUNE_OPEN));
        if (club.elite_open) return REFUSED;
        if (club.record.uContri < cost) return TOO_LITTLE_CONTRIBUTION;
        club.record.uContri -= cost, club.elite_open = true;
        return note(ClubNews::Elite);
    }

    Refusal leave() {
        if (rights.mPositionId == UPO_PR && club.members.size() > 1) return PRESIDENT_MUST_STAY;
        Guilds& guilds = servers.account.of<Guilds>();
        note(ClubNews::Left);
        leave_guild(servers, club, self);
        guilds.may_join_at = now_seconds() + kWaitAfterLeaving;
        if (club.members.empty()) guilds.all.erase(int64_t{club.record.uId});
        return GRANTED;
    }

    Refusal set(GuildSetting what, const GuildSettingBody& body) {
        switch (what) {
            case USET_NAME: return rights.isCanSetName() ? rename(std::get<GuildText>(body).mSetPara) : NO_RIGHT;
            case USET_DECLA:
                if (!rights.isCanSetDecl()) return NO_RIGHT;
                club.record.uDecla = std::get<GuildText>(body).mSetPara;
                return note(ClubNews::Declared);
            case USET_CHECK:
                if (!rights.isCanSetCheck()) return NO_RIGHT;
                club.record.uCheck = std::get<GuildJoin>(body).mSetPara;
                club.record.uLimitLv = std::get<GuildJoin>(body).mSetPara1;
                return note(ClubNews::Rule);
            case USET_ICON:
                if (!rights.isCanSetFlag()) return NO_RIGHT;
                club.record.uIcon = std::get<GuildEmblem>(body).mSetPara;
                club.record.uBanner = std::get<GuildEmblem>(body).mSetPara1;
                return note(ClubNews::Banner);
            case USET_ACTIVE: return rights.isCanOpenBoss() ? open_elite_lair() : NO_RIGHT;
            case USET_DISMISS: return rights.mPositionId == UPO_PR ? leave() : NO_RIGHT;
            case USET_EXIT: return leave();
        }
        return REFUSED;
    }

    Refusal operate(const std::monostate&) { return REFUSED; }

    Refusal operate(const GuildVerdicts& examined) {
        if (!rights.isCanApprove()) return NO_RIGHT;
        const auto newcomers = std::ranges::count(examined.mApplys, 1, &GuildVerdict::mAgree);
        if (newcomers > 0 && std::ssize(club.members) + newcomers > get_member_limit(club.record.uLv))
            return GUILD_IS_FULL;
        for (const GuildVerdict& verdict : examined.mApplys) {
            if (std::erase(club.applicants, verdict.mUid) > 0 && verdict.mAgree == 1)
                join_guild(servers, club, verdict.mUid);
        }
        return GRANTED;
    }

    bool has_room_for(GuildPosition position) const {
        const UnionCsvLevel* level = get_unionLv_data(club.record.uLv);
        if (!level || (position != UPO_VP && position != UPO_ED)) return true;
        const int32_t most = position == UPO_VP ? level->mVicePreNum : level->mElderNum;
        return std::ranges::count(club.members, position, &GuildMember::mPos) < most;
    }

    Refusal operate(const GuildAppointments& appointed) {
        for (const auto& [player, position] : appointed.mMember) {
            GuildMember* member = club.find(player);
            if (!member || player == self || !rights.can_appoint(member->mPos, position)) return NO_RIGHT;
            if (!has_room_for(position)) return POSITION_IS_FULL;
            if (position == UPO_PR) club.find(self)->mPos = UPO_MM;
            member->mPos = position;
            write_guild_log(servers, club, ClubNews::Appointed, player, get_union_position(position)->mPositionName);
        }
        return GRANTED;
    }

    Refusal operate(const GuildExpelled& expelled) {
        for (const int64_t player : expelled.mMember) {
            const GuildMember* member = club.find(player);
            if (!member || !rights.isCanKickMember(member->mPos)) return NO_RIGHT;
            leave_guild(servers, club, player);
            write_guild_log(servers, club, ClubNews::Expelled, player, servers.account.nick);
        }
        return GRANTED;
    }
};

JexMsgMeInfoGet list_guild_members(StandIn& servers, const JexMsgMeInfoSend& ask) {
    JexMsgMeInfoGet list{.mUnionId = ask.mUnionId, .mMemberType = ask.mMemberType, .mIsEnd = 1};
    const Club* club = servers.account.of<Guilds>().find(ask.mUnionId);
    const auto officer = Officer::of(servers);
    if (!club) {
        list.mRet = REFUSED;
    } else if (ask.mMemberType == UMTYPE_FORMAL) {
        list.mMember = club->members;
    } else if (officer && &officer->club == club && officer->rights.isCanApprove()) {
        for (const int64_t applicant : club->applicants) list.mMember.push_back({applicant, GuildPosition{}});
    } else {
        list.mRet = NO_RIGHT;
    }
    return list;
}

}  // namespace

void answer_guild(StandIn& servers) {
    Guilds& guilds = servers.account.of<Guilds>();
    servers.on([&](const JexMsgReListSend&) {
        std::vector<Guild> list;
        for (const auto& [id, club] : guilds.all) list.push_back(club.told());
        in_pages(list, kGuildsOnAPage, [&](std::vector<Guild> some, bool last) {
            servers.push(JexMsgReListGet{std::move(some), last});
        });
    });
    servers.on([&](const JexMsgUnionSend& ask) {
        return JexMsgUnionGet{ask.mUid, guilds.mine() ? guilds.mine()->told() : Guild{}};
    });
    servers.on([&](const JxUnionReifRq& ask) {
        const Guild guild = guilds.find(ask.mUnionId) ? guilds.find(ask.mUnionId)->record : Guild{};
        return JxUnionReifRs{ask.mUnionId, guild.uIcon, guild.uBanner, guild.uName};
    });
    servers.on([&](const JexMsgUnCreateSend& ask) { return found_guild(servers, ask); });
    servers.on([&](const JexMsgUnJoinSend& ask) { return apply_to_guilds(servers, ask); });
    servers.on([&](const JexMsgMeInfoSend& ask) { return list_guild_members(servers, ask); });
    servers.on([&](const JexMsgUnSetSend& ask) {
        auto officer = Officer::of(servers);
        return JexMsgUnSetGet{ask.mUnionId, ask.mOptType, officer ? officer->set(ask.mOptType, ask.mSetPara) : REFUSED,
                              ask.mSetPara};
    });
    servers.on([&](const JexMsgUnOPTSend& ask) {
        auto officer = Officer::of(servers);
        const Refusal why =
            officer ? std::visit([&](const auto& body) { return officer->operate(body); }, ask.mMember) : REFUSED;
        return JexMsgUnOPTGet{ask.mUnionId, ask.mOptType, why, ask.mMember, ask.mUid};
    });
    servers.on([&](const JexMsgLogSend& ask) {
        Club* club = guilds.mine();
        if (!club) return JexMsgLogGet{.mRet = REFUSED};
        std::erase_if(club->log, [](const GuildLogEntry& line) { return line.mTime < now_seconds() - kLogLasts; });
        return JexMsgLogGet{ask.mUid, ask.mUnionId, GRANTED, club->log};
    });
    answer_guild_life(servers);
    people_the_guilds(servers);
}
