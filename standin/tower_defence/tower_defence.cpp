#include "standin/tower_defence/tower_defence.h"

#include "protocol/tower_defence.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/deeds.h"
#include "standin/pages.h"
#include "standin/ranking/ranking.h"
#include "standin/resets.h"
#include "tables/tower_defence/units.h"

namespace {

constexpr size_t kLevelsAPage = 10;

const QvTdLvCFG* level_of(const BatMsgCSStart& battle) {
    const auto* asked = std::get_if<QVBatTdStartMsgArg>(&battle.mStarArg);
    return asked ? get_td_level(asked->mStage) : nullptr;
}

BattleCode may_begin(const TdStars& stars, const BatMsgCSStart& ask) {
    const QvTdLvCFG* level = level_of(ask);
    const QvTdChapCFG* chapter = level ? get_td_chapter(level->mChapter) : nullptr;
    if (!chapter) return BATTLE_RET_CFGERR;
    const bool reached = level->mLvIndex <= chapter->get_last_pass_index(level->mHardLvl, stars) + 1;
    return reached && chapter->is_chap_open(stars) && !level->is_limited(stars) ? BATTLE_RET_SUCCESS : BATTLE_RET_LIMIT;
}

BattleCode check_report(const BatMsgCSStart& begun, const BatMsgCSOver& end) {
    const auto* told = std::get_if<QvBatTdOverMsgArg>(&end.mOverArg);
    const QvTdLvCFG* level = level_of(begun);
    if (!told || !level || told->mStage != level->mTdLevel) return BATTLE_RET_SYSDATA;
    const bool sound = end.mVictory != BATTLE_RESULT_WIN || (told->mStars >= 1 && told->mStars <= TD_STAR_NUM);
    return sound ? BATTLE_RET_SUCCESS : BATTLE_RET_SYSDATA;
}

void count_victory(StandIn& servers, const BatMsgCSStart& begun, const BatMsgCSOver& end) {
    if (end.mVictory != BATTLE_RESULT_WIN) return;
    const QvTdLvCFG& level = *level_of(begun);
    const int32_t won = std::get<QvBatTdOverMsgArg>(end.mOverArg).mStars;
    int32_t& best = servers.account.of<TowerDefence>().stars[level.mTdLevel];
    if (best == 0) give(servers, level.get_first_rewards(), BATTLE_ADD);
    best = std::max(best, won);
    servers.push(TdMsgSCOverArg{level.mTdLevel, won});
    did(servers, Deed::TowerDefenceWon, 1, level.mTdLevel);
}

void tell_progress(StandIn& servers, const TowerDefence& towers) {
    const std::vector<std::pair<int32_t, int32_t>> all(towers.stars.begin(), towers.stars.end());
    in_pages(all, kLevelsAPage, [&](const auto& some, bool last) {
        JexMsgTowerDefDataMsgAck page{.mStageData = {some.begin(), some.end()}, .mIsEnd = last};
        if (last) page.mIds.assign(towers.prizes.begin(), towers.prizes.end());
        servers.push(page);
    });
}

/// All of them, or none.
JexMsgTowerDefGetMsgAck take_prizes(StandIn& servers, TowerDefence& towers, const std::set<int32_t>& ids) {
    std::vector<ItemCount> things;
    for (const int32_t id : ids) {
        const QvTdChapRewardCFG* box = get_td_chapter_reward(id);
        if (!box || !box->is_reached(towers.stars)) return {.mRet = NOT_REACHED};
        if (towers.prizes.contains(id)) return {.mRet = ALREADY_TAKEN};
        things.insert(things.end(), box->mReward.begin(), box->mReward.end());
    }
    if (ids.empty()) return {.mRet = REFUSED};
    towers.prizes.insert(ids.begin(), ids.end());
    give(servers, things, GETWAY_TD);
    return {.mIds = {ids.begin(), ids.end()}};
}

/// The box holds something for each level that has all its stars.
TdMsgSCFullStar daily_box(StandIn& servers, TowerDefence& towers, TowerDefenceStarOpt wish) {
    const int64_t perfect = std::ranges::count(towers.stars, TD_STAR_NUM, &TdStars::value_type::second);
    if (wish == TD_OPT_TOUCH) {
        if (perfect == 0 || towers.box_taken) return {perfect == 0 ? NOT_REACHED : ALREADY_TAKEN, wish};
        towers.box_taken = true;
        const auto [item, each] = get_td_const("DayBox");
        give(servers, {{static_cast<int32_t>(item), perfect * static_cast<int64_t>(each)}}, GETWAY_TD);
    }
    if (towers.box_taken) return {GRANTED, wish, REWARD_TAKEN, daily_reset_in()};
    return {GRANTED, wish, perfect > 0 ? REWARD_READY : REWARD_NOT_YET};
}

}  // namespace

void answer_tower_defence(StandIn& servers) {
    TowerDefence& towers = servers.account.of<TowerDefence>();

    servers.for_veteran([&] { towers.stars = {{1101, 3}, {1102, 3}, {1103, 2}, {1104, 1}}; });
    on_new_day(servers, [&] { towers.box_taken = false; });
    servers.on([&](const JexMsgTowerDefDataMsg&) { tell_progress(servers, towers); });
    servers.on([&](const JexMsgTowerDefGetMsg& ask) {
        return take_prizes(servers, towers, {ask.mIds.begin(), ask.mIds.end()});
    });
    servers.on([&](const TdMsgCSFullStar& ask) { return daily_box(servers, towers, ask.mStarOpt); });
    on_battle(
        servers, eBATTLE_COPY_TD,
        {.start = [&](const BatMsgCSStart& ask) { return may_begin(towers.stars, ask); },
         .check = check_report,
         .over = [&](const BatMsgCSStart& begun, const BatMsgCSOver& end) { count_victory(servers, begun, end); }});

    const auto all_stars = [&] {
        int64_t sum = 0;
        for (const auto& [level, stars] : towers.stars) sum += stars;
        return sum;
    };
    rank_by(servers, RANK_TOWER_DEFENCE, {.own = all_stars, .best = 96, .least = 3});
}
