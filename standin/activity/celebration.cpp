#include "standin/activity/celebration.h"

#include "base/random.h"
#include "protocol/celebration.h"
#include "protocol/opening_week.h"
#include "protocol/ranking.h"
#include "standin/activity/event_tasks.h"
#include "standin/activity/rounds.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/ranking/ranking.h"
#include "standin/resets.h"
#include "standin/tasks/task_book.h"
#include "standin/till.h"
#include "tables/activity/celebration.h"
#include "tables/battle_config.h"

namespace {

constexpr int32_t kCelebrationPeriods = 3, kTrialDamageTask = 42;

int32_t trial_battle(int32_t period) { return BAT_ACT_TRIAL_1 + period - 1; }

/// One period of the celebration.
struct Festivities {
    int32_t period = 1;
    EventTasks bounty, trial_tasks, help;
    bool grand_prize_taken = false;
    int64_t best_damage = 0;
    std::vector<int32_t> drawn;
    std::map<int32_t, int32_t> bought;  // by product
};

int64_t days_since_opening(const Account& account) { return day_of_server(account) - 1; }
int32_t day_of_period(const Account& account) {
    return static_cast<int32_t>(days_since_opening(account) % KFQD_DAY) + 1;
}

void begin_festivities(Festivities& fresh, const Account& account) {
    fresh.period = static_cast<int32_t>(days_since_opening(account) / KFQD_DAY % kCelebrationPeriods) + 1;
    for (int32_t day = 1; day <= KFQD_DAY; ++day) {
        const auto& rows = get_sth_offer_reward_data(fresh.period, day);
        for (const auto* row : rows) fresh.bounty.add({row->mTaskID, row->mType, row->mParam});
        if (!account.newcomer && !rows.empty()) fresh.bounty.finish(rows.back()->mTaskID);
    }
    for (const auto* row : get_act_challenge_data(fresh.period))
        fresh.trial_tasks.add({row->mID, row->mType, row->mParam, trial_battle(fresh.period)});
    const auto& help = get_hero_help_data(fresh.period);
    for (const auto* row : help) fresh.help.add({row->mID, row->mType, row->mParam});
    if (!account.newcomer && !help.empty()) fresh.help.finish(help.front()->mID);
}

Festivities& festivities(StandIn& servers) {
    Account& account = servers.account;
    return account.of<ByRound<Festivities>>().in(days_since_opening(account) / KFQD_DAY,
                                                 [&](Festivities& fresh) { begin_festivities(fresh, account); });
}

template <class Push>
void push_moved_tasks(StandIn& servers, std::vector<TaskProgress> moved) {
    if (!moved.empty()) servers.push(Push{std::move(moved)});
}

template <class Row>
Refusal pay_task(StandIn& servers, EventTasks& tasks, int32_t id, ItemGetWay way) {
    const Refusal why = tasks.claim(id);
    if (why == GRANTED) give(servers, table_of<Row>().find(id)->mReward, way);
    return why;
}

void answer_bounty(StandIn& servers) {
    servers.on([&](const JexMsgActSthRewardDataMsg&) {
        return JexMsgActSthRewardDataMsgAck{0, festivities(servers).bounty.all()};
    });
    servers.on([&](const JexMsgActSthRewardGetMsg& ask) {
        const auto* row = table_of<ActCsvSthOfferReward>().find(ask.mID);
        if (!row || (row->mDay - 1) % KFQD_DAY >= day_of_period(servers.account))
            return JexMsgActSthRewardGetMsgAck{NOT_REACHED, ask.mID};
        return JexMsgActSthRewardGetMsgAck{
            pay_task<ActCsvSthOfferReward>(servers, festivities(servers).bounty, ask.mID, STHOfferReward), ask.mID};
    });
}

JexMsgActHeroTrialDataMsgAck tell_trial(StandIn& servers) {
    Festivities& now = festivities(servers);
    const ActCsvHeroTrial* trial = get_hero_trial_data(now.period);
    JexMsgActHeroTrialDataMsgAck data{.mDamage = now.best_damage, .mGiftTimes = trial ? now.bought[trial->mGiftID] : 0};
    for (const RankItem& place : ranking_of(servers, RANK_HERO_TRIAL)) {
        if (data.mRankList.size() < 3) data.mRankList.push_back({place.strNick, place.point});
    }
    return data;
}

void note_trial(StandIn& servers, int64_t damage) {
    Festivities& now = festivities(servers);
    now.best_damage = std::max(now.best_damage, damage);
    push_moved_tasks<JexMsgActHeroTrialTaskMsgAck>(servers,
                                                   now.trial_tasks.raise_to(kTrialDamageTask, now.best_damage));
}

void answer_trial(StandIn& servers) {
    rank_by(servers, RANK_HERO_TRIAL,
            {.own = [&] { return festivities(servers).best_damage; }, .best = 900'000, .least = 8'000});
    const auto over = [&](const BatMsgCSStart&, const BatMsgCSOver& end) {
        if (const auto* harm = std::get_if<QvBatHarmOverMsgArg>(&end.mOverArg)) note_trial(servers, harm->mHarm);
    };
    on_battle(servers, eBATTLE_COPY_ACT, {.over = over});
    on_new_day(servers, [&] {
        const Festivities& now = servers.account.of<ByRound<Festivities>>().last();
        const auto* level = get_hero_trial_reward(now.period, getHeroTrialLevel(now.period, now.best_damage));
        if (!level) return;
        for (const ItemCount& thing : level->mReward)
            change_item(servers, thing.mCfgID, static_cast<int32_t>(thing.mCount), SthTrialHeroTaskTouched);
        servers.push(JexMsgActHeroTrialRedMsgAck{now.period, day_of_period(servers.account)});
        festivities(servers);  // the next night is paid by a new period, where one has begun
    });
    servers.on([&](const JexMsgActHeroTrialDataMsg&) { return tell_trial(servers); });
    servers.on([&](const JexMsgActHeroTrialTaskDataMsg&) {
        return JexMsgActHeroTrialTaskDataMsgAck{0, festivities(servers).trial_tasks.all()};
    });
    servers.on([&](const JexMsgActHeroTrialTaskGetMsg& ask) {
        return JexMsgActHeroTrialTaskGetMsgAck{
            pay_task<ActCsvChallengeTask>(servers, festivities(servers).trial_tasks, ask.mID, SthTrialHeroTaskTouched),
            ask.mID};
    });
}

JexMsgActPyramidGetMsgAck draw_pyramid(StandIn& servers) {
    Festivities& now = festivities(servers);
    std::vector<const ActCsvPyramid*> lots;  // a prize has as many as its chance has percent
    for (const ActCsvPyramid* prize : get_act_pyramid(now.period)) {
        if (std::ranges::count(now.drawn, prize->mID) == 0)
            lots.insert(lots.end(), std::max<size_t>(static_cast<size_t>(prize->mProb), 1), prize);
    }
    if (lots.empty()) return {NO_TRIES_LEFT};
    if (const Refusal why = take_price(servers, {getPyramidItemID(now.period)}, GoldenPy)) return {why};
    const ActCsvPyramid& won = *lots[static_cast<size_t>(LCRandAB(0, std::ssize(lots) - 1))];
    now.drawn.push_back(won.mID);
    for (const ItemCount& thing : won.mReward)
        change_item(servers, thing.mCfgID, static_cast<int32_t>(thing.mCount), GoldenPy);
    return {GRANTED, won.mID};
}

RewardState grand_prize_state(const Festivities& now) {
    const auto is_done = [&](const ActCsvHeroHelp* task) { return now.help.is_done(task->mID); };
    return reward_state(std::ranges::all_of(get_hero_help_data(now.period), is_done), now.grand_prize_taken);
}

void answer_help(StandIn& servers) {
    servers.on([&](const JexMsgActHeroHelpDataMsg&) {
        return JexMsgActHeroHelpDataMsgAck{0, grand_prize_state(festivities(servers)), festivities(servers).help.all()};
    });
    servers.on([&](const JexMsgActHeroHelpTaskGetMsg& ask) {
        return JexMsgActHeroHelpTaskGetMsgAck{
            pay_task<ActCsvHeroHelp>(servers, festivities(servers).help, ask.mTaskID, SthBoostHeroTaskTouched),
            ask.mTaskID};
    });
    servers.on([&](const JexMsgActHeroHelpGetMsg&) {
        constexpr int32_t kFragmentsOfUnit = 300'000, kWholeHero = 30;
        Festivities& now = festivities(servers);
        if (grand_prize_state(now) != REWARD_READY)
            return JexMsgActHeroHelpGetMsgAck{now.grand_prize_taken ? ALREADY_TAKEN : NOT_REACHED};
        now.grand_prize_taken = true;
        give(servers, {{kFragmentsOfUnit + get_help_hero(now.period), kWholeHero}}, GETWAY_STHBOOSTHERO_GRAND);
        return JexMsgActHeroHelpGetMsgAck{};
    });
}

bool deliver_celebration_pack(StandIn& servers, int32_t product) {
    Festivities& now = festivities(servers);
    const ActCsvNoviceGift* pack = get_novice_gift_data(product);
    const ActCsvHeroTrial* trial = get_hero_trial_data(now.period);
    if (!pack && !(trial && trial->mGiftID == product)) return false;
    ++now.bought[product];
    give(servers, pack ? pack->mReward : trial->mReward, pack ? SthNovGiftPack : SthTrialHeroesGift);
    return true;
}

}  // namespace

void pass_to_celebration(StandIn& servers, int32_t period, int32_t day) {
    constexpr int64_t kRound = kCelebrationPeriods * KFQD_DAY;
    const int64_t days =
        ((period - 1) * KFQD_DAY + day - 1 + kRound - days_since_opening(servers.account) % kRound) % kRound;
    if (days > 0) pass_days(servers, static_cast<int32_t>(days));
}

void fight_trial(StandIn& servers, int64_t damage) {
    note_trial(servers, damage);
    did(servers, Deed::BattleFought, 1, trial_battle(festivities(servers).period));
}

void answer_celebration(StandIn& servers) {
    servers.on([&](const JexMsgActKFQinDianDataMsg&) {
        return JexMsgActKFQinDianDataMsgAck{0, festivities(servers).period, day_of_period(servers.account)};
    });
    on_deed(servers, [&](const Done& done) {
        Festivities& now = festivities(servers);
        push_moved_tasks<JexMsgActSthRewardTaskMsgAck>(servers, now.bounty.count(done));
        push_moved_tasks<JexMsgActHeroTrialTaskMsgAck>(servers, now.trial_tasks.count(done));
        push_moved_tasks<JexMsgActHeroHelpTaskMsgAck>(servers, now.help.count(done));
    });
    sell_only_while(servers, [&](const Payment& paid) -> std::optional<bool> {
        const int32_t period = festivities(servers).period;
        if (const auto* pack = get_novice_gift_data(static_cast<int32_t>(paid.product))) return pack->mMonth == period;
        if (std::ranges::count(table_of<ActCsvHeroTrial>().rows(), paid.product, &ActCsvHeroTrial::mGiftID) == 0)
            return {};
        return get_hero_trial_data(period)->mGiftID == paid.product;
    });
    sell(servers,
         [&](const Payment& paid) { return deliver_celebration_pack(servers, static_cast<int32_t>(paid.product)); });
    servers.on([&](const JexMsgActNoviceGiftDataMsg&) {
        return JexMsgActNoviceGiftDataMsgAck{0, festivities(servers).bought};
    });
    servers.on([&](const JexMsgActPyramidDataMsg&) {
        return JexMsgActPyramidDataMsgAck{0, festivities(servers).drawn};
    });
    servers.on([&](const JexMsgActPyramidGetMsg&) { return draw_pyramid(servers); });
    answer_bounty(servers);
    answer_trial(servers);
    answer_help(servers);
}
