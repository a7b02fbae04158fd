// What the player does in his guild from day to day: donations, rewards, chests and dungeons.

#include <algorithm>

#include "base/numbers.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/deeds.h"
#include "standin/double_reward/double_reward.h"
#include "standin/guild/guild.h"
#include "standin/pages.h"
#include "standin/resets.h"
#include "standin/social/social.h"
#include "tables/constant.h"
#include "tables/double_reward/ids.h"
#include "tables/guild/dungeons.h"
#include "tables/guild/hall.h"
#include "tables/guild/ids.h"

namespace {

constexpr int32_t kPointsOfADeed = 20;  // a donation, a fight or a sweep
constexpr int32_t kHuntLetter = 111;
constexpr size_t kChestsOnAPage = 5;

/// None for a lair that isn't open, or without a guild.
std::optional<GuildDungeon> dungeon_of(Guilds& guilds, int32_t kind) {
    const CopyCsvFunc* boss = get_CopyFunc_of(kind);
    if (!boss || !guilds.mine() || (kind == BAT_KND_BOSS2 && !guilds.mine()->elite_open)) return {};
    GuildDungeon dungeon = guilds.dungeons[kind];
    dungeon.mDuneId = kind, dungeon.mMaxJoin = boss->mClgNum;
    return dungeon;
}

bool may_fight_for_guild(Guilds& guilds, int32_t kind) {
    const auto dungeon = dungeon_of(guilds, kind);
    return dungeon && dungeon->mBatNum < dungeon->mMaxJoin;
}

JexMsgMeSubInfoGet own_guild_details(Account& account) {
    Guilds& guilds = account.of<Guilds>();
    Club* club = guilds.mine();
    if (!club) return {};
    JexMsgMeSubInfoGet details{.mUnionId = guilds.own,
                               .mUPos = club->find(account.role_id)->mPos,
                               .mAwState = guilds.daily_taken,
                               .mClubDevil = club->hunt_damage(),
                               .mSDEnabled = club->elite_open,
                               .mBuildValue = club->built};
    for (const UnionCsvTask& task : table_of<UnionCsvTask>().rows())
        details.mCTask.push_back({task.mTaskId, guilds.donated[task.mTaskId]});
    for (const int32_t kind : {BAT_KND_BOSS1, BAT_KND_BOSS2, BAT_KND_BOSS3}) {
        if (const auto dungeon = dungeon_of(guilds, kind)) details.mUDune.push_back(*dungeon);
    }
    return details;
}

std::vector<ItemCount> so_many_times(std::vector<ItemCount> things, int64_t times) {
    for (ItemCount& thing : things) thing.mCount *= times;
    return things;
}

Refusal donate(StandIn& servers, Club& club, const GuildContribute& ask) {
    Guilds& guilds = servers.account.of<Guilds>();
    const UnionCsvTask* task = get_union_task(ask.mCTaskId);
    if (!task || ask.mCTaskNum <= 0) return TOO_FEW_ITEMS;
    int64_t done = 0;
    for (const auto& [id, times] : guilds.donated) done += times;
    if (static_cast<double>(done + ask.mCTaskNum) > get_const_value(UID_TASK_MAX)) return NO_TRIES_LEFT;
    if (const Refusal why = take_price(servers, so_many_times(task->mDonateItem, ask.mCTaskNum), CLUB_OPT)) return why;
    const int64_t rewarded =
        std::min<int64_t>(ask.mCTaskNum, static_cast<int64_t>(get_const_value(UID_AWARD_NUM)) - done);
    if (rewarded > 0) give(servers, so_many_times(task->mTaskReward, rewarded), CLUB_OPT);
    guilds.donated[ask.mCTaskId] += ask.mCTaskNum;
    write_guild_log(servers, club, ClubNews::Donated, servers.account.role_id,
                    std::to_string(kPointsOfADeed * ask.mCTaskNum));
    contribute(servers, club, servers.account.role_id, kPointsOfADeed * ask.mCTaskNum);
    did(servers, Deed::GuildDonated, ask.mCTaskNum);
    return GRANTED;
}

Refusal take_daily_guild_reward(StandIn& servers, const Club& club) {
    if (std::exchange(servers.account.of<Guilds>().daily_taken, true)) return ALREADY_TAKEN;
    give(servers, get_unionLv_data(club.record.uLv)->mDailyReward, CLUB_OPT);
    return GRANTED;
}

Refusal claim_hunt_tiers(StandIn& servers, const Club& club, int32_t wanted) {
    int32_t& claimed = servers.account.of<Guilds>().dungeons[BAT_KND_BOSS3].mAwState;
    std::vector<ItemCount> things;
    for (const UGHurtCsv* tier : cfg_UGHurt_data()) {
        if ((wanted != -1 && wanted != tier->mWGrade) || tier->mDamage > club.hunt_damage() ||
            tier->is_claimed(claimed))
            continue;
        claimed |= static_cast<int32_t>(tier->bit());
        for (const auto& [item, count] : tier->mReward) things.push_back({item, count * reward_factor(ACT_DOUBLE_ID1)});
    }
    if (things.empty()) return NOT_REACHED;
    give(servers, things, CLUB_OPT);
    return GRANTED;
}

JexMsgUnOPTExGet do_guild_deed(StandIn& servers, const JexMsgUnOPTExSend& ask) {
    Guilds& guilds = servers.account.of<Guilds>();
    JexMsgUnOPTExGet reply{ask.mUnionId, ask.mOptType, REFUSED};
    Club* club = guilds.mine();
    if (!club) return reply;
    if (const auto* donation = std::get_if<GuildContribute>(&ask.mBody)) {
        reply.mRet = donate(servers, *club, *donation);
        const GuildMember& self = *club->find(servers.account.role_id);
        reply.mBody = GuildContributed{donation->mCTaskId, guilds.donated[donation->mCTaskId], self.mContri,
                                       self.mDContri, self.mWContri};
    } else if (const auto* tier = std::get_if<GuildDamageReward>(&ask.mBody)) {
        reply.mRet = claim_hunt_tiers(servers, *club, tier->mDevilRwd);
        reply.mBody = GuildDamageRewarded{guilds.dungeons[BAT_KND_BOSS3].mAwState};
    } else if (std::holds_alternative<GuildDaily>(ask.mBody)) {
        reply.mRet = take_daily_guild_reward(servers, *club);
        reply.mBody = GuildDaily{};
    }
    reply.mULv = club->record.uLv, reply.mUContri = club->built;
    return reply;
}

/// Uses up a try. `reached` is the damage done in the hunt, or the wave of a lair, which pays by that floor.
void end_guild_fight(StandIn& servers, int32_t kind, int64_t reached, int32_t way) {
    Guilds& guilds = servers.account.of<Guilds>();
    if (!may_fight_for_guild(guilds, kind)) return;
    const int64_t self = servers.account.role_id;
    GuildDungeon& dungeon = guilds.dungeons[kind];
    ++dungeon.mBatNum;
    reached = std::max<int64_t>(reached, 0);
    if (const auto floors = get_GL_All_of(kind); !floors.empty()) {
        reached = std::min<int64_t>(reached, floors.rbegin()->first);
        dungeon.mPara = std::max(dungeon.mPara, reached);
        give(servers, floors.lower_bound(static_cast<int32_t>(reached))->second->getReward(), way);
    } else {
        dungeon.mPara += reached, guilds.mine()->hunt[self] += reached;
        write_guild_log(servers, *guilds.mine(), ClubNews::Hunted, self, get_num_show(static_cast<double>(reached)));
        give(servers, get_CopyFunc_of(kind)->getReward(), way);
    }
    contribute(servers, *guilds.mine(), self, kPointsOfADeed);
    did(servers, Deed::GuildFought);
}

std::vector<GuildDamage> rank_guilds(const Guilds& guilds) {
    std::vector<GuildDamage> ranks;
    for (const auto& [id, club] : guilds.all) {
        if (club.hunt_damage() > 0) ranks.push_back({id, club.hunt_damage()});
    }
    std::ranges::stable_sort(ranks, std::greater{}, &GuildDamage::mHurtCnt);
    return ranks;
}

void begin_guild_day(StandIn& servers) {
    Guilds& guilds = servers.account.of<Guilds>();
    const std::vector<GuildDamage> ranks = rank_guilds(guilds);
    const auto own = std::ranges::find(ranks, guilds.own, &GuildDamage::mUnionId);
    if (own != ranks.end() && guilds.dungeons[BAT_KND_BOSS3].mBatNum > 0) {
        const auto rank = static_cast<int32_t>(own - ranks.begin() + 1);
        send_mail(servers, kHuntLetter, {std::to_string(rank)}, get_hunt_rank_reward(rank));
    }
    guilds.daily_taken = false;
    guilds.donated.clear();
    guilds.dungeons.erase(BAT_KND_BOSS3);
    for (auto& [kind, lair] : guilds.dungeons) lair.mBatNum = 0;
    for (auto& [id, club] : guilds.all) {
        club.hunt.clear();
        for (GuildMember& member : club.members) member.mDContri = 0;
    }
}

void answer_guild_dungeons(StandIn& servers) {
    Guilds& guilds = servers.account.of<Guilds>();
    const auto start = [&](const BatMsgCSStart& ask) {
        return may_fight_for_guild(guilds, ask.mIdOfSys) ? BATTLE_RET_SUCCESS : BATTLE_RET_LIMIT;
    };
    const auto over = [&](const BatMsgCSStart& begun, const BatMsgCSOver& end) {
        if (const auto* report = std::get_if<QvBatClubOverMsgArg>(&end.mOverArg))
            end_guild_fight(servers, begun.mIdOfSys, report->mExtern, BATTLE_ADD);
    };
    on_battle(servers, eBATTLE_COPY_CLUB, {.start = start, .over = over});
    servers.on([&](const JexMsgDuneSend& ask) {
        if (!may_fight_for_guild(guilds, ask.mDuneId)) return JexMsgDuneGet{ask.mUnionId, ask.mDuneId, NO_TRIES_LEFT};
        const GuildDungeon& lair = guilds.dungeons[ask.mDuneId];
        const bool sweeps =
            ask.mDuneId == BAT_KND_BOSS1 && lair.mPara > 0 && servers.account.level >= get_const_value(UID_SD_OPEN);
        if (sweeps) end_guild_fight(servers, ask.mDuneId, lair.mPara, CLUB_OPT);
        return JexMsgDuneGet{ask.mUnionId, ask.mDuneId, sweeps ? GRANTED : NOT_REACHED, lair.mBatNum, lair.mPara};
    });
    servers.on([&](const JexMsgURankHurtReq&) { return JexMsgURankHurtRet{rank_guilds(guilds), 1}; });
    servers.on([&](const JexMsgPRankHurtReq&) {
        JexMsgPRankHurtRet ranks{.mIsEnd = 1};
        if (!guilds.mine()) return ranks;
        for (const auto& [member, damage] : guilds.mine()->hunt) ranks.mRankList.push_back({member, damage});
        std::ranges::stable_sort(ranks.mRankList, std::greater{}, &MemberDamage::mHurtCnt);
        return ranks;
    });
}

void answer_guild_chests(StandIn& servers) {
    Guilds& guilds = servers.account.of<Guilds>();
    servers.on([&](const MsgCSKaoSHInit& ask) {
        if (ask.mOptType == GUILD_CHESTS_CLEAR)
            std::erase_if(guilds.chests, [](const KaoBxInf& chest) { return is_out_expired(chest, now_seconds()); });
        in_pages(guilds.chests, kChestsOnAPage, [&](std::vector<KaoBxInf> some, bool last) {
            servers.push(MsgSCKaoSHInit{.mClubID = guilds.own, .mDatas = std::move(some), .mEnd = last});
        });
    });
    servers.on([&](const MsgCSKaoSHGet& ask) {
        const auto chest = std::ranges::find(guilds.chests, ask.mLgicId, &KaoBxInf::mLogicId);
        if (chest == guilds.chests.end() || is_out_expired(*chest, now_seconds()))
            return MsgSCKaoSHGet{NOT_REACHED, guilds.own, ask.mLgicId};
        chest->mBxState = CHEST_TAKEN;
        std::vector<ItemCount> things;
        for (const auto& [item, count] : chest->mItms) things.push_back({item, count});
        give(servers, things, CLUB_OPT);
        did(servers, Deed::GuildChestTaken);
        return MsgSCKaoSHGet{GRANTED, guilds.own, ask.mLgicId};
    });
}

}  // namespace

void answer_guild_life(StandIn& servers) {
    servers.on([&](const JexMsgMeSubInfoSend&) { return own_guild_details(servers.account); });
    servers.on([&](const JexMsgUnOPTExSend& ask) { return do_guild_deed(servers, ask); });
    answer_guild_dungeons(servers);
    answer_guild_chests(servers);
    on_new_day(servers, [&] { begin_guild_day(servers); });
    on_new_week(servers, [&] {
        for (auto& [id, club] : servers.account.of<Guilds>().all) {
            club.elite_open = false;
            for (GuildMember& member : club.members) member.mWContri = 0;
        }
    });
}
