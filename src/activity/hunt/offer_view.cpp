// The hunt's special offer: a free chest every day, and packs of keys.

#include "activity/hunt/state.h"
#include "activity/hunt/windows.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/kit/packs.h"
#include "common/cells/chest.h"
#include "common/cells/reward_row.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "protocol/turntable.h"
#include "purchase/price.h"
#include "tables/activity/ids.h"
#include "tables/activity/treasure.h"

namespace {

std::vector<Pack> make_hunt_packs(const HuntLayer& layer) {
    std::vector<Pack> packs;
    for (const ActCsvTreasureGift& row : cfg_treasure_gift()) {
        if (&row == get_free_treasure_box()) continue;
        Pack& pack =
            packs.emplace_back(Pack{.product = row.mGiftID, .name = row.mGiftNm, .rewards = as_rewards(row.mReward)});
        if (row.mLimitTime <= 0) continue;
        pack.limit = row.mLimitTime;
        pack.bought = entry_or_empty(layer.giftList, row.mGiftID);
    }
    sort_event_packs(packs);
    return packs;
}

struct HuntOfferLayout {
    static constexpr auto kLayout = "activity/ActTreasureTHView";
    Node *free, *holder, *glow;
    RewardRow* contents;
    Label *time, *held;
    Widget* balance;
    Button* rules;
    List* packs;
    void bind(Binder& b) {
        b("Image_34", free)("chest", holder)("redAnim", glow)("contents", contents);
        b("Label_time", time)("Button_tip", rules)("ListView", packs)("balance", balance);
        b("txt_balance", held);
    }
};

class TreasureActTHView : public QVBaseUI {
public:
    TreasureActTHView() : ui_(load<HuntOfferLayout>()), chest_(ui_.holder->add(make_node<BoxNode>())) {
        chest_.setTouchNode([this](RewardState state) { touch_chest(state); });
        ui_.rules->on_click([] { openRuleDescView(ACT_YJTH_ID); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_YJXB_ID) updateView();
        });
        show_balance(*ui_.balance, *ui_.held);
        count_down_round(*ui_.time, ACT_YJTH_ID);
        sell_while_it_runs(*this, shelf_, ACT_YJTH_ID);
        updateView();
        sendTreasureDataMsg();
    }

private:
    void updateView() {
        const auto& layer = treasure_hunt().getTreasureActData();
        if (!layer) return;
        shelf_.show(make_hunt_packs(*layer));
        const ActCsvTreasureGift* box = get_free_treasure_box();
        ui_.free->set_visible(box);
        if (!box) return;
        const bool taken = entry_or_empty(layer->giftList, box->mGiftID) > 0;
        chest_.updateRewardState(taken ? REWARD_TAKEN : REWARD_READY);
        ui_.glow->set_visible(!taken);
        ui_.contents->set_state(taken ? NS_GOT : NS_NORMAL);
        ui_.contents->show(box->mReward);
    }

    void touch_chest(RewardState state) {
        const ActCsvTreasureGift* box = get_free_treasure_box();
        if (state == REWARD_READY && box) taking_.send(JexMsgActTurntableBuyMsg{ACT_YJTH_ID, box->mGiftID, 1});
        if (state == REWARD_TAKEN) show_tips_pop(2131, "今日已领取");
    }

    HuntOfferLayout ui_;
    BoxNode& chest_;
    PackShelf shelf_{*ui_.packs, 0.08};
    RequestButton taking_{std::vector<Button*>()};
};

}  // namespace

void createTreasureTHView() { open_one<TreasureActTHView>(); }
