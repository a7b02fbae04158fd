// What top-ups earn while the patrol runs, and its chest of the day.

#include "activity/events/patrol_state.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "base/game_text.h"
#include "common/cells/chest.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/hub/hub.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"

namespace {

struct PatrolOfferLayout {
    static constexpr auto kLayout = "events/ActXunShiTHView";
    Label* time;
    Widget *holder, *glow;
    List* list;
    void bind(Binder& b) { b("Label_time", time)("Image_34", holder)("redAnim", glow)("ListView", list); }
};

class ActXunShiTHView : public QVBaseUI {
public:
    ActXunShiTHView() : ui_(load<PatrolOfferLayout>()), chest_(ui_.holder->add(make_node<BoxNode>())) {
        set_name("ActXunShiTHView");
        count_down_round(*ui_.time, ACT_XUNS_ID);
        chest_.set_anchor({0.5, 0.5});
        chest_.set_position({ui_.holder->size().w / 2, ui_.holder->size().h / 2});
        chest_.setTouchNode([this](RewardState state) { touch_chest(state); });
        tiers_.on_claim(JexMsgActXunShiTHGetMsg::kId,
                        [](int32_t tier) { JexSendMsgToS(JexMsgActXunShiTHGetMsg{tier}); });
        tiers_.on_go([](int32_t) { get_main_ctrl().onGoToMoudle(G_XLLB_SYS_ID); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_XSTH_ID) updateView();
        });
        on_message(*this, [](const JexMsgActXunShiTHNotifyMsgAck&) { JexSendMsgToS(JexMsgActXunShiTHDataMsg{}); });
        updateView();
        JexSendMsgToS(JexMsgActXunShiTHDataMsg{});
    }

private:
    void touch_chest(RewardState state) {
        if (state == REWARD_TAKEN) show_tips_pop(2131, "今日已领取");
        if (state == REWARD_READY) opening_.send(JexMsgActXunShiTHGetMsg{cfg_xun_shi_th().front().mID});
    }

    void updateView() {
        const auto& offers = patrol_state().getActXunShiTHData();
        const auto& rows = cfg_xun_shi_th();
        if (!offers || rows.empty()) return;
        chest_.updateRewardState(offers->state_of(rows.front()));
        ui_.glow->set_visible(chest_.state() == REWARD_READY);

        std::vector<Tier> tiers;
        for (auto row = rows.begin() + 1; row != rows.end(); ++row) {
            tiers.push_back({row->mID, format_text("累计充值%d元可领取", {row->mCount}), as_rewards(row->mReward),
                             Tier::Way{static_cast<int64_t>(offers->mCount), row->mCount, false},
                             claim_of(offers->state_of(*row), true)});
        }
        std::ranges::sort(tiers, {}, [](const Tier& tier) { return std::pair{tier.state == Claim::Taken, tier.id}; });
        tiers_.show(std::move(tiers));
    }

    PatrolOfferLayout ui_;
    BoxNode& chest_;
    TierList tiers_{*ui_.list, TierList::Order::AsGiven};
    RequestButton opening_{{}};
};

}  // namespace

void createActXunShiTHView() { open_one<ActXunShiTHView>(); }
