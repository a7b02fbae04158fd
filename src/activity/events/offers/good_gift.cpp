#include "activity/events/offers/pages.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/news.h"
#include "common/cells/claim_button.h"
#include "common/cells/item_cell.h"
#include "common/hub/calendar.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"
#include "tables/activity/ids.h"

namespace {

struct GoodGiftLayout {
    static constexpr auto kLayout = "events/ActGiftGiveView";
    Label* time;
    GoodGiftPage page;
    void bind(Binder& b) { b("Label_time", time)("gift_page", page); }
};

class ActGiftGiveView : public BaseTip {
public:
    ActGiftGiveView() : ui_(load<GoodGiftLayout>()) {
        set_name("ActGiftGiveView");
        show_event_time(*ui_.time, ACT_HLXZ_ID, "00:00:00");
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_HLXZ_ID) updateView();
        });
        updateView();
        JexSendMsgToS(JexMsgActGoodGiftDataMsg{});
    }

private:
    void updateView() const {
        const GoodGift days = good_gift().getActGoodGiftData().value_or(GoodGift{});
        ui_.page.show(days.mDay, days.mStates);
        ui_.page.claim->claims_by(JexMsgActGoodGiftGetMsg{days.mDay});
    }

    GoodGiftLayout ui_;
};

}  // namespace

void GoodGiftPage::bind(Binder& b) { b("item{n}/icon", days)("Button_get", claim); }

void GoodGiftPage::show(int32_t today, const std::map<int32_t, int32_t>& states) const {
    int32_t day = 0;
    for (ItemNode* cell : days) {
        const ActCsvGoodGift* row = get_act_good_gift(++day);
        show_first_reward(*cell, row ? row->mReward : std::vector<ItemCount>{});
        cell->showGou(entry_or_empty(states, day) == REWARD_TAKEN);
        cell->showAnimKuang(entry_or_empty(states, day) == REWARD_READY);
    }
    claim->set_visible(today > 0);
    claim->show(entry_or_empty(states, today) == REWARD_TAKEN ? Claim::Taken : Claim::Ready);
}

void createActGiftGiveView() { open_one<ActGiftGiveView>(); }
