// The seven-day bounty: each day of the period unlocks tasks of its own.

#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/kit/event_time.h"
#include "activity/kit/goto_task.h"
#include "activity/kit/news.h"
#include "app/on_message.h"
#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/hub/calendar.h"
#include "common/hub/red_dot.h"
#include "common/kit/names.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/image.h"
#include "protocol/opening_week.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"
#include "tables/special_items.h"

namespace {

/// What stands on a day's button; 0 in a period without such things.
int32_t getSthRewShowItem(int32_t period, int32_t day) {
    constexpr int32_t kBoxes[] = {263105, 263207, 263309};
    if (!has_celebration_art(period)) return 0;
    const int32_t items[KFQD_DAY] = {ITM_MY_GOLD, kBoxes[period - 1], HIGH_R_ITEM, 242001, 102003, 102005, SUMMON_ITEM};
    return items[day - 1];
}

struct BountyDay {
    Button* button;
    Widget* chosen;
    Image* icon;
    Label* name;
    void bind(Binder& b) { b("", button)("Image_btn", chosen)("Image_icon", icon)("Label_day", name); }
};

struct BountyLayout {
    static constexpr auto kLayout = "activity/Act7DayXSUI";
    Label* time;
    std::array<BountyDay, KFQD_DAY> days;
    List* tasks;
    void bind(Binder& b) { b("Label_time", time)("Button_{n}", days)("ListView_1", tasks); }
};

class SthRewardView : public BaseTip {
public:
    SthRewardView() : ui_(load<BountyLayout>()) {
        for (int32_t day = 1; day <= KFQD_DAY; ++day) button_of(day).button->on_click([this, day] { choose(day); });
        tasks_.on_claim(JexMsgActSthRewardGetMsg::kId, [](int32_t id) { JexSendMsgToS(JexMsgActSthRewardGetMsg{id}); });
        tasks_.on_go([this](int32_t id) {
            if (const auto* task = table_of<ActCsvSthOfferReward>().find(id)) gotoTask(task->mType);
            events().raise(CLOSE_ACTIVITY_WINDOWS);
        });
        listen(CLOSE_ACTIVITY_WINDOWS, [this] { onClose(); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_BOUNTY_ID || activity == SID_ACT_KFQD) updateView();
        });
        on_message(*this, [this](const JexMsgActSthRewardGetMsgAck& taken) {
            if (taken.mRet == 0) tasks_.set_state(taken.mID, Claim::Taken);
        });
        updateView();
        JexSendMsgToS(JexMsgActSthRewardDataMsg{});
    }

private:
    const BountyDay& button_of(int32_t day) const { return ui_.days[static_cast<size_t>(day - 1)]; }

    void updateView() {
        const auto& today = celebration().getKFQDData();
        if (!today) return;
        if (!has_chosen_ || chosen_.mMonth != today->mMonth) {
            chosen_ = {today->mMonth, std::min(today->mDay, KFQD_DAY)};
            has_chosen_ = false;
        }
        count_down_to_end(*ui_.time, celebration().end());
        const int32_t days = count_bounty_days(today->mMonth);
        for (int32_t day = 1; day <= KFQD_DAY; ++day) {
            const BountyDay& shown = button_of(day);
            shown.button->set_visible(day <= days);
            shown.button->set_grey(day > today->mDay);
            shown.chosen->set_visible(day == chosen_.mDay);
            shown.name->set_text(format_game_text(1614, "第%d天", {day}));
            if (const int32_t item = getSthRewShowItem(today->mMonth, day))
                shown.icon->set_picture(getItemIconByCfgID(item));
            update_red_func2(*shown.button, RID_ACT_602111, day);
        }
        tasks_.show(make_tasks());
    }

    std::vector<Tier> make_tasks() const {
        std::vector<Tier> tasks;
        for (const ActCsvSthOfferReward* row : get_sth_offer_reward_data(chosen_.mMonth, chosen_.mDay)) {
            const TaskProgress task = celebration().bounty_tasks().of(row->mTaskID);
            tasks.push_back({row->mTaskID, row->mText, as_rewards(row->mReward),
                             Tier::Way{task.mProgress, row->mParam, false}, claim_of(task.mState, true)});
        }
        std::ranges::sort(tasks, {}, &Tier::id);
        return tasks;
    }

    void choose(int32_t day) {
        const auto& today = celebration().getKFQDData();
        if (!today || day == chosen_.mDay) return;
        if (day > today->mDay)
            return show_pop_tips(format_game_text(46000104, "该内容%d天后开启", {day - today->mDay}));
        chosen_.mDay = day;
        has_chosen_ = true;
        updateView();
        ui_.tasks->jump_to_start();
    }

    BountyLayout ui_;
    TierList tasks_{*ui_.tasks};
    CelebrationDay chosen_;
    bool has_chosen_ = false;  // by himself; until then today's tasks are shown
};

}  // namespace

void createSthRewardView() { open_one<SthRewardView>(); }
