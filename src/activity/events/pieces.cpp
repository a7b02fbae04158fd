#include "activity/events/pieces.h"

#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/kit/packs.h"
#include "app/countdown.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/hub/calendar.h"
#include "common/kit/view_slot.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "protocol/patrol.h"
#include "protocol/turntable.h"
#include "purchase/price.h"
#include "tables/activity/ids.h"

namespace {

std::vector<Pack> packs_of(const std::vector<const ActCsvGift*>& gifts, const BoughtCounts& bought) {
    std::vector<Pack> packs;
    for (const ActCsvGift* gift : gifts) {
        Pack& pack = packs.emplace_back(Pack{gift->mGiftID, gift->mGiftNm, as_rewards(gift->mReward)});
        if (gift->costs_gems()) pack.cost = ItemCount{ITM_MY_GEMS, gift->mGiftPrice};
        if (gift->mLimitTime > 0) pack.limit = gift->mLimitTime;
        pack.bought = entry_or_empty(bought, gift->mGiftID);
        pack.daily = gift->is_daily();
    }
    sort_event_packs(packs);
    return packs;
}

struct EventGiftLayout {
    static constexpr auto kLayout = "events/ActCommonGiftView";
    Image* banner;
    Label *title, *time, *held;
    Widget *clock, *balance;
    List* list;
    void bind(Binder& b) {
        b("Image_24", banner)("txt_title", title)("Label_time", time)("clock", clock)("ListView_1", list);
        b("balance", balance)("txt_balance", held);
    }
};

class EventGiftView : public BaseTip {
public:
    explicit EventGiftView(GiftOffer offer) : offer_(std::move(offer)), ui_(load<EventGiftLayout>()) {
        set_name("EventGiftView");
        ui_.title->set_text(offer_.title);
        ui_.banner->set_picture(offer_.banner);
        show_balance(*ui_.balance, *ui_.held);
        if (offer_.system == ACT_XUNS_ID) {
            sell_for_patrol();
        } else {
            sell_for_draws();
        }
        sell_while_it_runs(*this, shelf_, offer_.system);
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == offer_.system) updateView();
        });
        updateView();
    }

private:
    void sell_for_patrol() {
        count_down_round(*ui_.time, ACT_XUNS_ID);
        shelf_.on_take(JexMsgActXunShiZBuyMsg::kId,
                       [](const Pack& pack) { JexSendMsgToS(JexMsgActXunShiZBuyMsg{pack.product}); });
    }

    void sell_for_draws() {
        ui_.clock->set_visible(is_modoule_time_show(offer_.system));
        show_event_time(*ui_.time, offer_.system);
        shelf_.on_take(JexMsgActTurntableBuyMsg::kId, [this](const Pack& pack) {
            JexSendMsgToS(JexMsgActTurntableBuyMsg{offer_.system, pack.product});
        });
    }

    void updateView() {
        if (const BoughtCounts* bought = offer_.bought()) shelf_.show(packs_of(offer_.gifts, *bought));
    }

    GiftOffer offer_;
    EventGiftLayout ui_;
    PackShelf shelf_{*ui_.list};
};

}  // namespace

void show_event_time(Label& label, int32_t event, const std::string& ended) {
    on_each_round(label, event, [&label, ended](const TimeWindow& time) { show_event_time(label, time, ended); });
}

void show_event_time(Label& label, const TimeWindow& time, const std::string& ended) {
    const auto say_ended = [&label, ended] {
        label.set_color(theme_text("bad").color);
        label.set_text(ended.empty() ? get_game_text(1904, "已结束") : ended);
    };
    if (get_local_time() < time.start || get_local_time() >= time.end) {
        stop_countdown(label);
        return say_ended();
    }
    label.set_color(theme_color("sun"));
    count_down(label, {.end = time.end, .at_zero = say_ended});
}

std::vector<Reward> rewards_of(const std::vector<CfgCountPair>& gained) {
    std::vector<Reward> rewards;
    for (const CfgCountPair& item : gained) rewards.push_back({ItemDT{item.mCfgID, item.mCount}});
    return rewards;
}

void show_first_reward(ItemNode& cell, const std::vector<ItemCount>& rewards) {
    if (rewards.empty()) return cell.clear();
    cell.updateView({rewards.front().mCfgID, rewards.front().mCount});
    cell.isCanClick(true);
}

void show_milestone(ItemNode& cell, const std::vector<ItemCount>& rewards, RewardState state,
                    std::function<void()> claim) {
    show_first_reward(cell, rewards);
    cell.showAnimKuang(state == REWARD_READY);
    cell.showGou(state == REWARD_TAKEN);
    if (state == REWARD_READY) cell.getTouchNode().on_click(std::move(claim));
}

void open_event_gifts(GiftOffer offer) { open_one<EventGiftView>(std::move(offer)); }
