// Where the tarot's crystals come from: the tasks and the gifts of each of its days.

#include <algorithm>

#include "activity/events/draw_states.h"
#include "activity/events/windows.h"
#include "activity/kit/goto_task.h"
#include "activity/kit/news.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/hub/calendar.h"
#include "common/hub/red_dot.h"
#include "common/kit/fill_list.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "purchase/haste.h"
#include "tables/activity/ids.h"
#include "tables/events/draws.h"
#include "tables/events/offers.h"

namespace {

/// A gift or a task of a day.
struct CrystalWay {
    enum Urgency { OnSale, Ready, UnderWay, Over } urgency;
    const ActCsvTarotGift* gift = nullptr;
    const ActCsvTarotTask* task = nullptr;
};

std::vector<CrystalWay> getListData(const TarotState::Record& record, int32_t day) {
    std::vector<CrystalWay> ways;
    for (const ActCsvTarotGift* gift : get_act_tarot_gift_cfg(day)) {
        const bool on_sale = gift->mLimNum > entry_or_empty(record.mGiftList, gift->mGiftID);
        ways.push_back({on_sale ? CrystalWay::OnSale : CrystalWay::Over, gift});
    }
    for (const ActCsvTarotTask* task : get_act_tarot_task_cfg(day)) {
        const RewardState state = record.mTaskList.of(task->mTaskID).mState;
        const auto open = state == REWARD_READY ? CrystalWay::Ready : CrystalWay::UnderWay;
        ways.push_back({state == REWARD_TAKEN ? CrystalWay::Over : open, nullptr, task});
    }
    std::ranges::stable_sort(ways, {}, &CrystalWay::urgency);
    return ways;
}

struct CrystalRow {
    static constexpr auto kTemplate = "item";
    Label *name, *count;
    RewardRow* rewards;
    ClaimButton* button;
    Widget* gem;
    void bind(Binder& b) {
        b("Label_name", name)("Label_num", count)("icon", rewards)("Button_get", button)("Image_zs", gem);
    }

    void show(const ActCsvTarotGift& gift, int32_t bought) const {
        const int32_t left = std::max(gift.mLimNum - bought, 0);
        name->set_text(gift.mText);
        rewards->show(gift.mReward);
        count->set_text(format_game_text("Oth128", "每日限购: %s次", {std::to_string(left)}));
        gem->set_visible(true);
        button->show(left > 0 ? Claim::Ready : Claim::Taken, "    " + std::to_string(gift.mPrice));
        button->claims_by(JexMsgActTurntableBuyMsg{ACT_MYTL_ID, gift.mGiftID});
    }

    void show(const ActCsvTarotTask& task, const TaskProgress& progress) const {
        name->set_text(task.mText);
        rewards->show(task.mReward);
        count->set_text(format_text("%d/%d", {progress.mProgress, task.mMaxProg}));
        gem->set_visible(false);
        button->show(claim_of(progress.mState, true));
        button->claims_by(JexMsgActTarotTaskMsg{{task.mTaskID}});
    }
};

struct DayTab {
    Button* button;
    Widget *lock, *chosen;
    Label* name;
    void bind(Binder& b) { b("", button)("suo", lock)("Image_35", chosen)("btn_name", name); }
};

struct TarotTaskLayout {
    static constexpr auto kLayout = "events/ActTarotTaskView";
    List* list;
    std::array<DayTab, kEventDays> tabs;
    void bind(Binder& b) { b("ListView_1", list)("btn{n}", tabs).row<CrystalRow>(); }
};

class ActTarotTaskView : public BaseTip {
public:
    ActTarotTaskView() : ui_(load<TarotTaskLayout>()) {
        set_name("ActTarotTaskView");
        int32_t day = 0;
        for (const DayTab& tab : ui_.tabs) {
            update_red_func2(*tab.button, RID_ACT_602333, ++day);
            tab.button->on_click([this, day] { choose(day); });
        }
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_MYTL_ID) updateView();
        });
        updateView();
    }

private:
    void choose(int32_t day) {
        chosen_ = day;
        ui_.list->clear();
        updateView();
    }

    void updateView() {
        const auto& record = tarot().getActTarotData();
        if (!record) return;
        const int32_t today = std::clamp(record->mDay, 1, kEventDays),
                      chosen = std::min(chosen_.value_or(today), today);
        int32_t day = 0;
        for (const DayTab& tab : ui_.tabs) {
            const bool open = ++day <= record->mDay;
            tab.lock->set_visible(!open);
            tab.button->set_touch_enabled(open);
            tab.chosen->set_visible(day == chosen);
            tab.name->set_color(theme_color(day == chosen ? "ink" : "lilac"));
        }
        const std::vector<CrystalWay> ways = getListData(*record, chosen);
        fill_list(*ui_.list, ways.size(), [this, ways](size_t place) { show_row(place, ways[place]); });
    }

    void show_row(size_t place, const CrystalWay& way) {
        const TarotState::Record& record = *tarot().getActTarotData();
        const CrystalRow& row = row_at<CrystalRow>(*ui_.list, place);
        row.button->on_click([button = row.button, has_price = way.gift != nullptr] {
            if (!has_price || !is_hasty()) button->act();
        });
        if (way.gift) return row.show(*way.gift, entry_or_empty(record.mGiftList, way.gift->mGiftID));
        row.show(*way.task, record.mTaskList.of(way.task->mTaskID));
        row.button->on_go([this, type = way.task->mTaskType] {
            gotoTask(type);
            events().raise(CLOSE_ACTIVITY_WINDOWS);
            closeActTarotView();
            remove();
        });
    }

    TarotTaskLayout ui_;
    std::optional<int32_t> chosen_;  // the day that he looks at; none: today
};

}  // namespace

void createActTarotTaskView() { open_one<ActTarotTaskView>(); }
