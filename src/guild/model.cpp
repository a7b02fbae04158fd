#include "guild/model.h"

#include <algorithm>
#include <tuple>

#include "base/sums.h"
#include "base/times.h"
#include "common/hub/player_cards.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "tables/guild/dungeons.h"

namespace {

constexpr int64_t kLeastRewardedDamage = 10'000;

GuildRecord record_of(Guild guild) {
    guild.uLv = check_unionLv(guild.uLv);
    return {std::move(guild)};
}

void put_in_order(std::vector<GuildMember>& members) {
    std::ranges::stable_sort(members, {}, [](const GuildMember& member) {
        const FriendsInfoStruct* card = player_cards().find(member.mUid);
        return std::tuple(member.mPos, card == nullptr, card ? card->mOffLineTime : 0);
    });
}

template <class Ranked, class Known>
DamageRank rank_known(const std::vector<Ranked>& ranked, int64_t own, Known is_known) {
    DamageRank rank;
    int32_t place = 0;
    for (const auto& [id, damage] : ranked) {
        const DamageRank::Entry entry{++place, id, damage};
        if (!is_known(id)) continue;
        if (id == own) rank.own = entry;
        if (rank.list.size() < RANK_NUM_LIMIT) rank.list.push_back(entry);
    }
    return rank;
}

}  // namespace

void UnionModel::resetData() {
    UnionModel fresh;
    fresh.uDune = std::move(uDune);
    fresh.hurtVal = hurtVal;
    fresh.uHurtRList = std::move(uHurtRList);
    fresh.pHurtRList = std::move(pHurtRList);
    *this = std::move(fresh);
}

// The player's guild --------------------------------------------------------------------------------------------------

/// What is known of its members stays until they are told anew.
void UnionModel::setUnionData(const Guild& guild) {
    if (!is_own(guild.uId)) unionData.emplace();
    static_cast<Guild&>(*unionData) = record_of(guild);
}

void UnionModel::setUnionName(const std::string& name) {
    if (unionData) unionData->uName = name;
}

void UnionModel::setUnionDecl(const std::string& declaration) {
    if (unionData) unionData->uDecla = declaration;
}

void UnionModel::set_join_rule(const GuildJoin& rule) {
    if (unionData) unionData->uCheck = rule.mSetPara, unionData->uLimitLv = rule.mSetPara1;
}

void UnionModel::set_banner(const GuildEmblem& banner) {
    if (unionData) unionData->uIcon = banner.mSetPara, unionData->uBanner = banner.mSetPara1;
}

void UnionModel::set_construction(int32_t level, int32_t value) {
    if (unionData) unionData->uLv = check_unionLv(level), unionData->uBuildVal = value;
}

void UnionModel::take_details(const JexMsgMeSubInfoGet& details) {
    uPos = details.mUPos;
    uDAState = details.mAwState == 0;
    uSDEnable = details.mSDEnabled == 1;
    uTask = details.mCTask;
    for (const GuildDungeon& dungeon : details.mUDune) uDune[dungeon.mDuneId] = dungeon;
    hurtVal = details.mClubDevil;
    if (unionData) unionData->uBuildVal = details.mBuildValue;
}

int32_t UnionModel::getTaskCnt() const {
    int32_t sum = 0;
    for (const GuildTask& task : uTask) sum = add_up_to_limit(sum, task.mCNum);
    return sum;
}

void UnionModel::take_donation(const GuildContributed& donation) {
    const auto task = std::ranges::find(uTask, donation.mCTaskId, &GuildTask::mCTaskId);
    if (task != uTask.end()) task->mCNum = donation.mCTaskNum;
    if (!unionData) return;
    const auto self = std::ranges::find(unionData->uPlayers, get_role_id(), &GuildMember::mUid);
    if (self == unionData->uPlayers.end()) return;
    *self = {self->mUid, self->mPos, donation.mContri, donation.mDContri, donation.mWContri};
}

// All guilds ----------------------------------------------------------------------------------------------------------

void UnionModel::initReUnionList(const std::vector<Guild>& guilds) {
    reUnions.emplace();
    for (const Guild& guild : guilds) reUnions->push_back(record_of(guild));
}

const GuildRecord* UnionModel::getReUnionById(int64_t guild) const {
    if (!reUnions) return nullptr;
    const auto found = std::ranges::find(*reUnions, guild, &Guild::uId);
    return found == reUnions->end() ? nullptr : &*found;
}

GuildRecord* UnionModel::find_guild(int64_t guild) {
    if (is_own(guild)) return &*unionData;
    if (!reUnions) return nullptr;
    const auto found = std::ranges::find(*reUnions, guild, &Guild::uId);
    return found == reUnions->end() ? nullptr : &*found;
}

std::vector<GuildRecord> UnionModel::getFindResult(std::string_view text) const {
    std::vector<GuildRecord> found;
    if (!reUnions) return found;
    for (const GuildRecord& listed : *reUnions) {
        const GuildRecord& guild = is_own(listed.uId) ? *unionData : listed;  // the own one may have changed since
        if (guild.uName.find(text) != std::string::npos) found.push_back(guild);
    }
    return found;
}

std::vector<GuildRecord> UnionModel::getUnionRankList() const {
    std::vector<GuildRecord> guilds = getFindResult("");
    std::ranges::stable_sort(guilds, [](const Guild& a, const Guild& b) {
        return std::tie(b.uLv, b.uMeNum, a.uCTime) < std::tie(a.uLv, a.uMeNum, b.uCTime);
    });
    for (int32_t place = 0; GuildRecord & guild : guilds) guild.rankId = ++place;
    return guilds;
}

UnionModel::QuickApply UnionModel::getAkeyApplyId() const {
    QuickApply apply;
    if (!reUnions || reUnions->empty()) return apply;
    const JoinRule most_open = std::ranges::min_element(*reUnions, {}, &Guild::uCheck)->uCheck;
    for (const Guild& guild : *reUnions) {
        if (guild.uCheck == most_open) apply.ids.push_back(guild.uId);
    }
    apply.isNeedSort = apply.ids.size() > 1 && most_open == JOIN_FREE;
    return apply;
}

// Members and applications --------------------------------------------------------------------------------------------

const std::vector<GuildMember>& UnionModel::members() const {
    static const std::vector<GuildMember> nobody;
    return unionData ? unionData->uPlayers : nobody;
}

const GuildMember* UnionModel::find_member(int64_t player) const {
    const auto found = std::ranges::find(members(), player, &GuildMember::mUid);
    return found == members().end() ? nullptr : &*found;
}

void UnionModel::set_members(int64_t guild, std::vector<GuildMember> members) {
    if (GuildRecord* record = find_guild(guild)) record->uPlayers = std::move(members);
    if (is_own(guild)) recount_members();  // nothing else tells of those who come and go by themselves
}

void UnionModel::sort_members(int64_t guild) {
    if (GuildRecord* record = find_guild(guild)) put_in_order(record->uPlayers);
}

void UnionModel::recount_members() {
    put_in_order(unionData->uPlayers);
    unionData->uMeNum = static_cast<int32_t>(unionData->uPlayers.size());
}

void UnionModel::updatePosInfo(const GuildAppointment& change) {
    if (change.mUid == get_role_id()) uPos = change.mPos;
    if (!unionData) return;
    const auto member = std::ranges::find(unionData->uPlayers, change.mUid, &GuildMember::mUid);
    if (member != unionData->uPlayers.end()) member->mPos = change.mPos;
    put_in_order(unionData->uPlayers);
}

void UnionModel::removeUPlayer(const std::vector<int64_t>& players) {
    if (!unionData) return;
    std::erase_if(unionData->uPlayers,
                  [&](const GuildMember& member) { return std::ranges::count(players, member.mUid) > 0; });
    recount_members();
}

void UnionModel::addApplyPlayer(int64_t player) {
    if (std::ranges::count(uAPlayers, player, &GuildMember::mUid) == 0) uAPlayers.push_back({player, GuildPosition{}});
}

void UnionModel::removeApplyPlayer(const std::vector<GuildVerdict>& verdicts) {
    const bool approved = unionData && !verdicts.empty() && verdicts.front().mAgree == 1;
    for (const GuildVerdict& verdict : verdicts) {
        std::erase_if(uAPlayers, [&](const GuildMember& one) { return one.mUid == verdict.mUid; });
        if (approved && !find_member(verdict.mUid)) unionData->uPlayers.push_back({verdict.mUid});
    }
    if (approved) recount_members();
}

std::vector<int64_t> ids_of(const std::vector<GuildMember>& members) {
    std::vector<int64_t> ids;
    for (const GuildMember& member : members) ids.push_back(member.mUid);
    return ids;
}

std::string getUnionPRName(const GuildRecord& guild) {
    const auto last = std::ranges::find(guild.uPlayers.rbegin(), guild.uPlayers.rend(), UPO_PR, &GuildMember::mPos);
    const FriendsInfoStruct* card = last == guild.uPlayers.rend() ? nullptr : player_cards().find(last->mUid);
    return card ? card->mStrNick : "";
}

// Dungeons ------------------------------------------------------------------------------------------------------------

const GuildDungeon* UnionModel::getUDune(int32_t kind) const {
    const auto found = uDune.find(kind);
    return found == uDune.end() ? nullptr : &found->second;
}

std::optional<UnionModel::Tries> UnionModel::get_tries(int32_t kind) const {
    const GuildDungeon* dungeon = getUDune(kind);
    const CopyCsvFunc* boss = get_CopyFunc_of(kind);
    if (!dungeon || !boss) return {};
    const int32_t allowed = dungeon->mMaxJoin > 0 ? dungeon->mMaxJoin : boss->mClgNum;
    return Tries{std::max(allowed - dungeon->mBatNum, 0), allowed};
}

bool UnionModel::getRedStByCopyId(int32_t kind) const { return get_tries(kind).value_or(Tries{}).left > 0; }

bool UnionModel::has_mow_prize() const {
    const GuildDungeon* hunt = getUDune(BAT_KND_BOSS3);
    if (!hunt || getMWUHurt() < kLeastRewardedDamage) return false;
    for (const UGHurtCsv* tier : cfg_UGHurt_data()) {
        if (tier->mDamage > getMWUHurt()) return false;
        if (!tier->is_claimed(hunt->mAwState)) return true;
    }
    return false;
}

void UnionModel::set_tries_used(int32_t kind, int32_t used) {
    if (uDune.contains(kind)) uDune[kind].mBatNum = used;
}

void UnionModel::set_tiers_claimed(int32_t bits) {
    if (uDune.contains(BAT_KND_BOSS3)) uDune[BAT_KND_BOSS3].mAwState = bits;
}

DamageRank UnionModel::getUHurtRank() const {
    return rank_known(uHurtRList, get_battle_bag().mUnionId, [this](int64_t id) { return getReUnionById(id); });
}

DamageRank UnionModel::getPHurtRList() const {
    return rank_known(pHurtRList, get_role_id(), [this](int64_t id) { return find_member(id); });
}

// The log -------------------------------------------------------------------------------------------------------------

void UnionModel::initUnionLogs(const std::vector<GuildLogEntry>& logs) {
    std::vector<LogDay> days;
    for (const GuildLogEntry& entry : logs) {
        auto day = std::ranges::find_if(days, [&](const LogDay& known) {
            return NumberOfDaysInterval(known.logs.front().mTime, entry.mTime) == 0;
        });
        if (day == days.end()) day = days.insert(day, {entry.mTime - seconds_of_day(entry.mTime), {}});
        day->logs.push_back(entry);
    }
    std::ranges::sort(days, std::greater{}, &LogDay::key);
    logList = std::move(days);
}
