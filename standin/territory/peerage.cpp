// The player's title: its daily reward, its privileges, and the tasks that lead to the next one.

#include <algorithm>

#include "protocol/bag.h"
#include "protocol/item_get_way.h"
#include "protocol/territory_tax.h"
#include "standin/bag.h"
#include "standin/commands.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/territory/land.h"
#include "tables/territory/titles.h"

namespace {

int64_t progress_of(const Account& account, const JXLandTTaskCsv& task) {
    enum Kind { Cities = 1, CityLevels = 2, Taxes = 3 };
    const Land& land = account.of<Land>();
    const Peerage& peerage = account.of<Peerage>();
    if (task.mTaskKind == Cities) return std::ssize(land.cities);
    if (task.mTaskKind != CityLevels) return task.mTaskKind == Taxes ? peerage.taxes_collected : peerage.bounties_done;
    int64_t levels = 0;
    for (const auto& [id, city] : land.cities) levels += city.mLv;
    return levels;
}

JxGetTitleInfoMsgAck title_info(const Account& account) {
    const Peerage& peerage = account.of<Peerage>();
    JxGetTitleInfoMsgAck info{account.role_id, peerage.title, peerage.taxes_collected, peerage.daily_taken,
                              peerage.title_of_today};
    for (const JXLandTTaskCsv& task : table_of<JXLandTTaskCsv>().rows()) {
        if (task.mTaskLv > peerage.title + 1) continue;
        const bool done = task.mTaskLv <= peerage.title || peerage.tasks_done.contains(task.mTaskID);
        info.mTaskProList.push_back({task.mTaskID, done, std::min(progress_of(account, task), task.target())});
    }
    return info;
}

Refusal do_for_title(StandIn& servers, const JxLandTitleOpMsg& ask) {
    Peerage& peerage = servers.account.of<Peerage>();
    const JXLandTitleCsv* next = get_land_title_data(peerage.title + 1);
    if (ask.mOptType == TITLE_DAILY) {
        if (std::exchange(peerage.daily_taken, true)) return ALREADY_TAKEN;
        give(servers, get_land_title_data(peerage.title_of_today)->daily_items(), GETWAY_TERR_KNIGHT);
    } else if (ask.mOptType == TITLE_TASK) {
        const JXLandTTaskCsv* task =
            next && next->mTaskId.contains(ask.mPa) ? get_land_title_task_data(ask.mPa) : nullptr;
        if (!task || progress_of(servers.account, *task) < task->target()) return NOT_REACHED;
        if (!peerage.tasks_done.insert(ask.mPa).second) return ALREADY_TAKEN;
    } else if (ask.mOptType == TITLE_RAISE) {
        if (!next || !std::ranges::includes(peerage.tasks_done, next->mTaskId)) return NOT_REACHED;
        ++peerage.title;
        for (const ItemCount& item : next->mNobilityReward)  // the ceremony shows them
            change_item(servers, item.mCfgID, static_cast<int32_t>(item.mCount), GETWAY_TERR_KNIGHT);
        did(servers, Deed::TitleRaised, 1, peerage.title);
    } else {
        return REFUSED;
    }
    return GRANTED;
}

}  // namespace

double privilege_of(const Account& account, int32_t group) {
    const JXLandTitleCsv* title = get_land_title_data(account.of<Peerage>().title);
    const JXPrerogativeCsv* by_title = title ? title->get_privilege_cfg(group) : nullptr;
    double sum = by_title ? by_title->value() : 0;
    for (const auto& [id, spring] : account.of<Land>().springs) {
        const JXPrerogativeCsv* buff = get_prerogative_data(spring.mBuffID);
        if (spring.mState == SPRING_IN_USE && buff && buff->mPrivilegeGroup == group) sum += buff->value();
    }
    return sum;
}

void answer_peerage(StandIn& servers) {
    Peerage& peerage = servers.account.of<Peerage>();
    servers.for_veteran(
        [&] { peerage = {.title = 5, .title_of_today = 5, .taxes_collected = 24, .bounties_done = 17}; });
    on_new_day(servers, [&] {
        peerage.daily_taken = false;
        peerage.title_of_today = peerage.title;
    });
    servers.on([&](const JxGetTitleInfoMsg&) { return title_info(servers.account); });
    servers.on([&](const JxLandTitleOpMsg& ask) {
        const Refusal why = do_for_title(servers, ask);
        servers.push(
            JxLandTitleOpMsgAck{ask.mUid, why, ask.mOptType, ask.mOptType == TITLE_TASK ? ask.mPa : peerage.title});
        if (why == GRANTED && ask.mOptType == TITLE_RAISE) servers.push(title_info(servers.account));
    });
    on_command(servers, GM_TERRKNIGHT, [&](const CommandArguments& with) {
        if (get_land_title_data(with[0])) peerage.title = with[0];
        servers.push(title_info(servers.account));
    });
}
