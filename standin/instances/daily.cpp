#include <algorithm>

#include "base/times.h"
#include "protocol/daily_battles.h"
#include "protocol/ranking.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/commands.h"
#include "standin/deeds.h"
#include "standin/gifts/gifts.h"
#include "standin/instances/instances.h"
#include "standin/ranking/ranking.h"
#include "standin/red_dots/red_dots.h"
#include "standin/resets.h"
#include "standin/social/social.h"
#include "tables/constant.h"
#include "tables/instances/daily.h"
#include "tables/instances/dragon.h"
#include "tables/instances/ids.h"
#include "tables/item_kinds.h"

namespace {

// Challenges

StructChallengeInfo challenge_info(Instances& all, const DailyChalEntryCsv& entry) {
    const Instances::Challenge& challenge = all.challenges[entry.mChalType];
    return {entry.mChalType, entry.mClgNum - challenge.used, challenge.wave > 0, challenge.wave};
}

bool may_challenge(Instances& all, int32_t kind) {
    const DailyChalEntryCsv* entry = get_daily_chalentry_data(kind);
    return entry && challenge_info(all, *entry).mChallengeTime > 0 && is_open_at(get_open_days(kind), now_seconds());
}

/// Uses up a try, and gives what this floor is worth.
JexChallengeBattleMsgAck end_challenge(StandIn& servers, int32_t kind, int32_t floor, ChallengeType how) {
    Instances& all = servers.account.of<Instances>();
    const auto& floors = get_daily_challenge_data(kind);
    floor = std::clamp(floor, 1, static_cast<int32_t>(floors.size()));
    ++all.challenges[kind].used;
    all.challenges[kind].wave = std::max(all.challenges[kind].wave, floor);
    give(servers, floors[static_cast<size_t>(floor - 1)]->mRewards,
         how == CHALLENGE_FIGHT ? BATTLE_ADD : DAILYCHALLEN_OPT);
    did(servers, Deed::ChallengeDone);
    const StructChallengeInfo now = challenge_info(all, *get_daily_chalentry_data(kind));
    return {kind, how, now.mChallengeTime, now.mWipe};
}

// Dragons

constexpr int32_t kDragonLetter = 206;

int32_t days_left_in_turn(const Account& account) {
    const int32_t days = std::max(get_const_whole(BOSS_TURN_TIME), 1);
    return days - 1 - (day_of_server(account) - 1) % days;
}

/// The battle result code for whoever wants to fight a stage of a trial: they open one after the other.
BattleCode may_start_trial(StandIn& servers, const BatMsgCSStart& ask) {
    const int32_t passed = servers.account.of<Instances>().trials[ask.mIdOfSys].stage;
    const auto* wanted = std::get_if<QvBatTrialStartMsgArg>(&ask.mStarArg);
    const DailyCsvTrial* next = get_daily_trial_data(ask.mIdOfSys, passed + 1);
    const bool open =
        wanted && next && next->mTrialNum == wanted->mChalStage && servers.account.main_stage >= next->mUnlockLv;
    return open ? BATTLE_RET_SUCCESS : BATTLE_RET_SYSDATA;
}

/// Takes the price of one more sweep of the highest stage, and gives its rewards.
Refusal sweep_trial(StandIn& servers, const JexTrialMopMsg& ask) {
    Instances::Trial& trial = servers.account.of<Instances>().trials[ask.mTrialID];
    const DailyCsvTrial* stage = get_daily_trial_data(ask.mTrialID, ask.mState);
    if (!stage || ask.mState != trial.stage) return NOT_REACHED;
    if (trial.sweeps >= get_const_whole(TRIAL_FREE) + get_const_whole(TRIAL_BUY)) return NO_TRIES_LEFT;
    if (trial.sweeps >= get_const_whole(TRIAL_FREE) && !has_super_privilege(servers.account)) {
        if (const Refusal why = take_price(servers, {get_const_price(TRIAL_PROP)}, DAILYTRIAL_OPT)) return why;
    }
    ++trial.sweeps;
    for (const auto& [item, count] : stage->mClearanceReward)
        change_item(servers, item, static_cast<int32_t>(count), DAILYTRIAL_OPT);
    did(servers, Deed::TrialDone);
    return GRANTED;
}

}  // namespace

void answer_challenges(StandIn& servers) {
    Instances& all = servers.account.of<Instances>();
    const auto renew = [&] {
        for (auto& [kind, challenge] : all.challenges) challenge.used = 0;
        light_red_dot(servers, SID_CHAL);  // until he has looked
    };
    on_new_day(servers, renew);
    on_command(servers, GM_DAILYCHALLEN, [renew](const CommandArguments&) { renew(); });
    servers.for_veteran([&] { all.challenges[SID_CHAL_20302] = {.wave = 5, .harm = 180'000}; });
    const auto begin = [&] { servers.account.of<RedNews>().systems.insert(SID_CHAL); };  // the first day is new as well
    servers.for_veteran(begin);
    servers.for_newcomer(begin);
    for (int32_t kind = SID_CHAL_20301; kind <= SID_CHAL_20304; ++kind) {
        rank_by(servers, kind,
                {.own = [&all, kind] { return all.challenges[kind].harm; }, .best = 2'400'000, .least = 20'000});
    }

    servers.on([&](const JexGetDailyChallengeMsg&) {
        JexGetDailyChallengeMsgAck list;
        for (const DailyChalEntryCsv& entry : get_all_chalentry())
            list.mChallengeList.push_back(challenge_info(all, entry));
        return list;
    });
    servers.on([&](const JexChallengeBattleMsg& ask) {
        const int32_t kind = ask.mChallengeID;
        if (!may_challenge(all, kind) || all.challenges[kind].wave == 0)
            return JexChallengeBattleMsgAck{.mChallengeID = kind, .mRet = NO_TRIES_LEFT};
        return end_challenge(servers, kind, all.challenges[kind].wave, CHALLENGE_SWEEP);
    });
    const auto start = [&](const BatMsgCSStart& ask) {
        return may_challenge(all, ask.mIdOfSys) ? BATTLE_RET_SUCCESS : BATTLE_RET_LIMIT;
    };
    const auto over = [&](const BatMsgCSStart& begun, const BatMsgCSOver& end) {
        const auto* reached = std::get_if<QvBatDayChalOverMsgArg>(&end.mOverArg);
        if (!reached) return;
        Instances::Challenge& challenge = all.challenges[begun.mIdOfSys];
        challenge.harm = std::max(challenge.harm, reached->mHarm);
        const int32_t skipped = begun.mIdOfSys == SID_CHAL_20301 ? 0 : std::max(challenge.wave - 2, 0);
        servers.push(end_challenge(servers, begun.mIdOfSys, skipped + reached->mRound, CHALLENGE_FIGHT));
    };
    on_battle(servers, eBATTLE_COPY_CHALLEN, {.start = start, .over = over});
}

void answer_trials(StandIn& servers) {
    Instances& all = servers.account.of<Instances>();
    on_new_day(servers, [&] {
        for (auto& [kind, trial] : all.trials) trial.sweeps = 0;
    });
    servers.for_veteran([&] { all.trials[SID_TEST_20401].stage = 3, all.trials[SID_TEST_20402].stage = 1; });

    servers.on([&](const JexGetDailyTrialMsg&) {
        JexGetDailyTrialMsgAck list;
        for (int32_t kind = SID_TEST_20401; kind <= SID_TEST_20404; ++kind)
            list.mTrialList.push_back({kind, all.trials[kind].stage, all.trials[kind].sweeps});
        return list;
    });
    servers.on([&](const JexTrialMopMsg& ask) {
        const Refusal why = sweep_trial(servers, ask);
        return JexTrialMopMsgAck{ask.mTrialID, ask.mState, all.trials[ask.mTrialID].sweeps, why};
    });
    const auto over = [&](const BatMsgCSStart& begun, const BatMsgCSOver& end) {
        if (end.mVictory != BATTLE_RESULT_WIN) return;
        const int32_t stage = all.trials[begun.mIdOfSys].stage =
            std::get<QvBatTrialStartMsgArg>(begun.mStarArg).mChalStage;
        give(servers, get_daily_trial_data(begun.mIdOfSys, stage)->mClearanceReward, BATTLE_ADD);
        did(servers, Deed::TrialDone);
        servers.push(JexTrialChallengeMsgAck{begun.mIdOfSys, stage});
    };
    on_battle(servers, eBATTLE_COPY_TRIAL,
              {.start = [&](const BatMsgCSStart& ask) { return may_start_trial(servers, ask); }, .over = over});
}

void answer_dragons(StandIn& servers) {
    Account& account = servers.account;
    Instances& all = account.of<Instances>();
    const auto free_left = [&] { return std::max(get_const_whole(BOSS_FREE_TIME) - all.dragon_tries, 0); };
    const auto paid_left = [&, free_left] {
        return get_const_whole(BOSS_FREE_TIME) + get_const_whole(BOSS_BUY_TIME) - all.dragon_tries - free_left();
    };
    rank_by(servers, RANK_DRAGON, {.own = [&] { return all.dragon_harm; }, .best = 3'000'000, .least = 8'000});
    on_new_day(servers, [&] {
        all.dragon_tries = 0;
        if (all.dragon_harm == 0 || days_left_in_turn(account) != get_const_whole(BOSS_TURN_TIME) - 1) return;
        if (const DragonRankCsv* band = get_dragon_rank_of(own_rank(servers, RANK_DRAGON)))
            send_mail(servers, kDragonLetter, {std::to_string(own_rank(servers, RANK_DRAGON))}, band->mRewards);
        all.dragon_harm = 0;
    });

    servers.on([&, free_left, paid_left](const JexGetDragonInfoMsg&) {
        return JexGetDragonInfoMsgAck{
            .mTimeEnd = static_cast<int32_t>(now_seconds()) + daily_reset_in() + days_left_in_turn(account) * 86'400,
            .mRaceId = get_dragon_turn(day_of_server(account)),
            .mMaxDamage = all.dragon_harm,
            .mRank = own_rank(servers, RANK_DRAGON),
            .mRankType = RANK_DRAGON,
            .mFreeTimes = free_left(),
            .mPaidTimes = paid_left()};
    });
    const auto start = [&, free_left, paid_left](const BatMsgCSStart&) {
        if (free_left() == 0 &&
            (paid_left() <= 0 || !pay(servers, {get_const_price(BOSS_CHALLENGE_PROP)}, FIVEDRAGONPAID)))
            return BATTLE_RET_LIMIT;
        ++all.dragon_tries;
        return BATTLE_RET_SUCCESS;
    };
    const auto over = [&](const BatMsgCSStart&, const BatMsgCSOver& end) {
        if (const auto* done = std::get_if<QvBatHarmOverMsgArg>(&end.mOverArg))
            all.dragon_harm = std::max(all.dragon_harm, done->mHarm);
        give(servers, {{ITM_MY_GOLD, 20'000}}, BATTLE_ADD);
        did(servers, Deed::DragonFought);
    };
    on_battle(servers, eBATTLE_COPY_DRAGON, {.start = start, .over = over});
}
