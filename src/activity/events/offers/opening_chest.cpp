// The chest that every player gets once, when he has come far enough.

#include "activity/events/windows.h"
#include "activity/kit/news.h"
#include "base/format.h"
#include "common/cells/reward_row.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "gifts/menu_news.h"
#include "tables/activity/ids.h"
#include "tables/events/offers.h"
#include "tables/system.h"

namespace {

struct OpeningChestLayout {
    static constexpr auto kLayout = "events/ActPub100View";
    Label *tip, *condition;
    RewardRow* contents;
    Button* take;
    void bind(Binder& b) { b("Label_tip", tip)("Label_33", condition)("icons", contents)("Button_get", take); }
};

class ActPub100View : public BaseTip {
public:
    ActPub100View() : ui_(load<OpeningChestLayout>()) {
        constexpr size_t kMostShown = 5;
        set_name("ActPub100View");
        ui_.tip->set_text(format_text("通关主线%d关即可领取宝箱,在背包内使用。", {get_opening_chest_stage()}));
        ui_.condition->set_text(format_text("需通关主线%d关方可领取", {get_opening_chest_stage()}));
        std::vector<ItemCount> contents = get_opening_chest();
        contents.resize(std::min(contents.size(), kMostShown));
        ui_.contents->show(contents);
        ui_.take->on_click([this] { onClickGetBtn(); });
        listen(EVN_MENU_GIFT, [this] { updateView(); });
        updateView();
    }

private:
    void updateView() const {
        const auto& chest = menu_news().hundred_draws;
        const bool taken = chest && chest->mState > 0;
        ui_.take->set_visible(!taken);
        ui_.take->set_grey(!get_modoule_open_sta(ACT_KFQH_ID));
        ui_.condition->set_visible(!taken);
        ui_.contents->set_state(taken ? NS_GOT : NS_NORMAL);
    }

    void onClickGetBtn() {
        if (!get_system_cfg(ACT_KFQH_ID)) return show_pop_tips("未达到领取条件");
        if (!get_modoule_open_sta(ACT_KFQH_ID))
            return show_pop_tips(format_text("需通关{0xFF0000主线%d关}方可领取", {get_opening_chest_stage()}));
        taking_.send(JexMsgActKFQHOpMsg{ACT_KFQH_ID, OPT_TAKE});
    }

    OpeningChestLayout ui_;
    RequestButton taking_{{ui_.take}};
};

}  // namespace

void createActPub100View() { open_one<ActPub100View>(); }
