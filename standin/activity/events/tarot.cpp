// The tarot: board after board of ten prizes, and tasks that open day by day.

#include "protocol/tarot.h"

#include <algorithm>
#include <set>

#include "standin/activity/event_gifts.h"
#include "standin/activity/event_tasks.h"
#include "standin/activity/events/events.h"
#include "standin/activity/rounds.h"
#include "standin/resets.h"
#include "tables/activity/ids.h"
#include "tables/events/draws.h"
#include "tables/item_kinds.h"

namespace {

struct TarotTable {
    int32_t boards_done = 0;
    std::set<int32_t> drawn;
    std::map<int32_t, int32_t> bought_today;
    EventTasks tasks;
    int32_t days_open = 0;

    const std::vector<const ActCsvTarot*>& board() const {
        const Table<ActCsvTarot>& prizes = table_of<ActCsvTarot>();
        return prizes.group(boards_done % std::max<int64_t>(std::ssize(prizes.groups()), 1) + 1);
    }
};

/// With the tasks of every day that has begun. The first of each day is to come by.
TarotTable& tarot_table(StandIn& servers) {
    TarotTable& table = servers.account.of<ByRound<TarotTable>>().in(start_of_round(ACT_MYTL_ID));
    while (table.days_open < day_of_round(ACT_MYTL_ID) && table.days_open < 7) {
        const auto& tasks = get_act_tarot_task_cfg(++table.days_open);
        for (const ActCsvTarotTask* task : tasks) table.tasks.add({task->mTaskID, task->mTaskType, task->mMaxProg});
        if (!tasks.empty()) table.tasks.finish(tasks.front()->mTaskID);
    }
    return table;
}

JexMsgActTarotOpMsgAck draw_tarot(StandIn& servers) {
    if (const Refusal why = check_event_time(ACT_MYTL_ID)) return {why};
    TarotTable& table = tarot_table(servers);
    std::vector<const ActCsvTarot*> open = table.board();
    std::erase_if(open, [&](const ActCsvTarot* prize) { return table.drawn.contains(prize->mRewID); });
    const ActCsvTarot* prize = draw_by_weight(open);
    if (!prize) return {REFUSED};
    if (const Refusal why = take_price(servers, {get_tarot_price()}, GETWAY_TAROT)) return {why};
    table.drawn.insert(prize->mRewID);
    if (open.size() == 1) {
        table.drawn.clear();
        ++table.boards_done;
    }
    pay_out(servers, prize->mReward, GETWAY_TAROT);
    did(servers, Deed::EventDraw, 1, ACT_MYTL_ID);
    return {0, prize->mRewID};
}

Refusal sell_crystals(StandIn& servers, int32_t id) {
    const ActCsvTarotGift* gift = get_act_tarot_gift(id);
    TarotTable& table = tarot_table(servers);
    if (const Refusal why = check_event_time(ACT_MYTL_ID)) return why;
    if (!gift || gift->mDay > table.days_open) return NOT_REACHED;
    if (table.bought_today[id] >= gift->mLimNum) return NO_TRIES_LEFT;
    if (const Refusal why = take_price(servers, {{ITM_MY_GEMS, gift->mPrice}}, GETWAY_TAROT)) return why;
    ++table.bought_today[id];
    give(servers, gift->mReward, GETWAY_TAROT);
    return GRANTED;
}

Refusal pay_tarot_tasks(StandIn& servers, const std::vector<int32_t>& tasks) {
    if (const Refusal why = check_event_time(ACT_MYTL_ID)) return why;
    for (const int32_t task : tasks) {
        if (const Refusal why = tarot_table(servers).tasks.claim(task)) return why;
        give(servers, table_of<ActCsvTarotTask>().find(task)->mReward, GETWAY_TAROT);
    }
    return GRANTED;
}

}  // namespace

void answer_tarot(StandIn& servers) {
    servers.for_veteran([&] { servers.account.items[get_tarot_price().mCfgID] = 3 * get_tarot_price().mCount; });
    on_new_day(servers, [&] { tarot_table(servers).bought_today.clear(); });
    on_deed(servers, [&](const Done& done) { tarot_table(servers).tasks.count(done); });
    sell_event_gifts(servers, ACT_MYTL_ID, [&](int32_t gift, int32_t) { return sell_crystals(servers, gift); });

    servers.on([&](const JexMsgActTarotDataMsg&) {
        const TarotTable& table = tarot_table(servers);
        JexMsgActTarotDataMsgAck all{
            check_event_time(ACT_MYTL_ID), table.days_open, {}, table.bought_today, table.tasks.all()};
        for (const ActCsvTarot* prize : table.board())
            all.mRewList.push_back({prize->mRewID, table.drawn.contains(prize->mRewID)});
        return all;
    });
    servers.on([&](const JexMsgActTarotOpMsg&) { return draw_tarot(servers); });
    servers.on([&](const JexMsgActTarotTaskMsg& ask) {
        return JexMsgActTarotTaskMsgAck{pay_tarot_tasks(servers, ask.mTaskList), ask.mTaskList};
    });
}
