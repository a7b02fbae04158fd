#include "guild/rules.h"

#include <algorithm>

#include "base/times.h"
#include "common/kit/text_entry.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/guild/dungeons.h"
#include "tables/guild/ids.h"
#include "tables/system.h"

std::vector<int> management_entries(const UnionCsvPosition* rights) {
    std::vector<int> entries{QUIT};
    if (!rights) return entries;
    if (rights->isCanSetCheck()) entries.push_back(SETCHECK);
    if (rights->isCanApprove()) entries.push_back(APPROVE);
    if (rights->isCanSetName() && rights->isCanSetDecl() && rights->isCanSetFlag()) entries.push_back(SETINFO);
    return entries;
}

std::vector<int> member_operations(const UnionCsvPosition* rights, std::optional<int32_t> target) {
    std::vector<int> entries;
    if (!rights) return entries;
    if (rights->isCanKickMember(target)) entries.push_back(KICK);
    if (rights->isCanCancelApp(target)) entries.push_back(APPNOR);
    if (rights->isCanSetElder(target)) entries.push_back(APPTED);
    if (rights->isCanSetVicePre(target)) entries.push_back(APPTVP);
    if (rights->mPositionId == UPO_PR) entries.push_back(APPTPR);
    return entries;
}

bool may_act_on_members(const UnionCsvPosition* rights) {
    return !member_operations(rights, {}).empty() || (rights && rights->isCanCancelApp(UPO_ED));
}

std::string join_rule_text(JoinRule rule) {
    switch (rule) {
        case JOIN_FREE: return get_game_text(2159, "所有人都可加入");
        case JOIN_ASK: return get_game_text(2160, "需要审核");
        case JOIN_CLOSED: return get_game_text(2161, "不可加入");
    }
    return {};
}

JoinRule step_join_rule(JoinRule rule, int step) {
    const int next = rule + step;
    return next >= JOIN_FREE && next <= JOIN_CLOSED ? static_cast<JoinRule>(next) : rule;
}

int32_t step_level_limit(int32_t level, int step) {
    int32_t next = level + 10 * step;
    if (step < 0) next = std::max(next, 1);
    if (step > 0 && next > 1) next -= next % 10;
    return next >= 1 && next <= 100 ? next : level;
}

std::string members_of_limit(const Guild& guild) {
    return format_text("%d/%d", {guild.uMeNum, get_member_limit(guild.uLv)});
}

bool is_full(const Guild& guild) { return guild.uMeNum >= get_member_limit(guild.uLv); }

bool may_apply_to(const Guild& guild) {
    return guild.uCheck != JOIN_CLOSED && !is_full(guild) && get_battle_bag().mPlyLvl >= guild.uLimitLv;
}

std::string log_day_label(int64_t day, int64_t now) {
    constexpr const char* kDaysAgo[] = {"今日", "一天前", "两天前", "三天前", "四天前", "五天前", "六天前", "七天前"};
    return kDaysAgo[day >= now ? 0 : std::min<int64_t>(std::abs(NumberOfDaysInterval(now, day)), 7)];
}

JournalLine log_line_of(const GuildLogEntry& entry) {
    const int64_t minutes = seconds_of_day(entry.mTime) / 60;
    std::vector<std::string> params{format_text("%02d:%02d", {minutes / 60, minutes % 60})};
    for (const std::string& word : entry.mPara) params.push_back(plain_line(word));
    const UnionJournal* journal = get_Journal_of(entry.mLogId);
    return journal ? journal->getFormatText(params)
                   : fill_journal_line("%s  %s 做了一件书记没记下的事", {params[0], number_at(params, 1)});
}

int32_t donations_possible(const UnionCsvTask& task, int32_t done_today, int64_t owned) {
    const int64_t each = number_at(task.mDonateItem, 0).mCount;
    const int64_t left = std::max<int64_t>(static_cast<int64_t>(get_const_value(UID_TASK_MAX)) - done_today, 0);
    return each > 0 ? static_cast<int32_t>(std::min(left, owned / each)) : 0;
}

std::optional<QvBatArg> make_guild_battle(int32_t kind, int32_t reached) {
    const CopyCsvFunc* boss = get_CopyFunc_of(kind);
    if (!boss) return {};
    QvBatArg battle = create_challenge_arg();
    if (const SystemCsv* system = get_system_cfg(kind)) battle.mBatDesc = system->mSystemNa;
    battle.mCopyID = boss->mCopyID;
    battle.mBossCfg = boss->mBossCFG;
    battle.mClockSec = boss->mClockSec;
    WaveStart start;
    if (kind == BAT_KND_BOSS3) {
        battle.mStageID = 1;
        battle.mBehvCfg = boss->mBehvCFG;
    } else {
        start = cal_wave_inf(reached);
        for (const auto& [number, floor] : get_GL_All_of(kind)) {
            if (number < start.mStartIdx) continue;
            battle.push_wave_config(floor->mCpyDiff, floor->mMonsterNum, floor->get_chal_monster_wave("gh/"));
        }
    }
    battle.make_over_arg = [kind, behind = start.mStartWave](const BattleTally& tally) -> BattleOverArg {
        return QvBatClubOverMsgArg{get_battle_bag().mUnionId, guild_battle_result(kind, tally.mOthers, behind)};
    };
    return battle;
}
