#include <numeric>

#include "activity/celebration/seven_days.h"
#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "common/hub/red_rule.h"
#include "player/bag_update.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"
#include "tables/can_afford.h"

namespace {

RedKeys bounty_days() {
    RedKeys days(celebration().getKFQDData() ? count_bounty_days(celebration().getKFActMonth()) : 0);
    std::iota(days.begin(), days.end(), 1);
    return days;
}

bool bounty_waits(int64_t day) {
    const auto& today = celebration().getKFQDData();
    if (!has_celebration_tab() || day > today->mDay) return false;
    return std::ranges::any_of(
        get_sth_offer_reward_data(today->mMonth, static_cast<int32_t>(day)),
        [](const auto* task) { return celebration().bounty_tasks().of(task->mTaskID).mState == REWARD_READY; });
}

bool trial_task_waits() { return has_celebration_tab() && celebration().trial_tasks().any_ready(); }

bool trial_is_untried() {
    return has_celebration_tab() && celebration().getHeroTrialData() && celebration().getHeroTrialMaxDamage() <= 0;
}

bool pyramid_can_be_drawn() {
    const auto& today = celebration().getKFQDData();
    const auto& drawn = celebration().getPyramidData();
    if (!has_celebration_tab() || !drawn) return false;
    return drawn->size() < get_act_pyramid(today->mMonth).size() && can_afford(getPyramidItemID(today->mMonth));
}

bool help_waits() {
    const auto& help = celebration().getHeroHelpData();
    return has_celebration_tab() && help && (help->mState == REWARD_READY || help->mTaskList.any_ready());
}

}  // namespace

void add_celebration_reds() {
    add_red_rule({.id = RID_ACT_602111, .keys = bounty_days, .lit = bounty_waits});
    add_red_rule({.id = RID_ACT_602121, .lit = trial_task_waits});
    add_red_rule({.id = RID_ACT_602122, .lit = trial_is_untried});
    add_red_rule({.id = RID_ACT_602130, .lit = pyramid_can_be_drawn});
    add_red_rule({.id = RID_ACT_602150, .lit = help_waits, .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_LEFT_601050, .lit = [] { return first_seven_day_in(REWARD_READY) > 0; }});
    refresh_reds_on(BAG_UPDATE, {RID_ACT_602130});
}
