#include "territory/cities/bounty_rules.h"

#include <algorithm>

#include "player/battle_bag.h"
#include "player/spare_hero.h"
#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/territory/ids.h"

std::vector<JxStructRewardTask> in_board_order(std::vector<JxStructRewardTask> tasks) {
    std::erase_if(tasks, [](const JxStructRewardTask& task) {
        return task.mIsTaskEnd >= BOUNTY_TAKEN || !get_cfg_rwd_task_data(task.mRewardID);
    });
    std::ranges::stable_sort(tasks, {}, [](const JxStructRewardTask& task) {
        return std::pair(task.mIsTaskEnd == BOUNTY_DONE ? -1 : task.mIsTaskEnd,
                         -get_cfg_rwd_task_data(task.mRewardID)->mRwdTaskColor);
    });
    return tasks;
}

int64_t seconds_left_of(const JxStructRewardTask& task, const JXRwdTaskCsv& row, int64_t now) {
    if (task.mIsTaskEnd != BOUNTY_RUNS) return 0;
    return std::max<int64_t>(0, std::min(row.seconds() - (now - task.mTaskTime), row.seconds()));
}

RefreshPrice get_refresh_price(int32_t free_times, bool doubled) {
    if (free_times > 0) return {};
    const ItemCount item = get_const_price(CIDEnum::rwdRefreshDiaNum2),
                    gems = get_const_price(CIDEnum::rwdRefreshDiaNum);
    if (can_afford(item)) return {RefreshPrice::Item, item, item.mCount};
    return {RefreshPrice::Gems, gems, doubled ? (gems.mCount + 1) / 2 : gems.mCount};
}

std::vector<int64_t> check_quick_dispatch(const JXRwdTaskCsv& task, std::vector<const QvBagHERO*> heroes) {
    std::ranges::stable_sort(
        heroes, {}, [](const QvBagHERO* hero) { return std::pair(!is_spare_hero(hero->get_db_id()), hero->mColor); });
    std::vector<int32_t> open = task.slot_races();
    std::vector<int64_t> party;
    for (const QvBagHERO* hero : heroes) {
        if (hero->mColor < task.mRwdTaskGrade || hero->mTerrtask > 0) continue;
        if (task.mRwdTaskRace.empty() && task.slots() == 1) return {hero->get_db_id()};
        const auto slot = std::ranges::find(open, hero->get_unit_race());
        if (slot == open.end()) continue;
        open.erase(slot);
        party.push_back(hero->get_db_id());
    }
    return open.empty() ? party : std::vector<int64_t>{};
}
