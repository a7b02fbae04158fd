// The patrol's window: the road, what can be found on it, and the bar that pays medals.

#include "activity/events/patrol/road.h"
#include "activity/events/patrol_state.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/coin_counter.h"
#include "activity/kit/draw.h"
#include "activity/kit/event_time.h"
#include "activity/kit/ways.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/hub/calendar.h"
#include "common/hub/red_dot.h"
#include "common/hub/red_rule.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/action.h"
#include "engine/check_box.h"
#include "engine/progress.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/activity/ids.h"
#include "tables/special_items.h"

namespace {

constexpr double kBarStep = 0.1;  // seconds for one patrol's worth
constexpr int kBarRun = 1;

/// The rewards of the pool pass by from right to left without end.
void run_reward_strip(Widget& strip) {
    constexpr float kGap = 10, kSpeed = 50;
    const float side = strip.size().h;
    std::vector<Node*> cells;
    for (const ActCsvXunShiReward* row : getActXunShiRewardTbl()) {
        ItemNode& cell = strip.add(create_click_node_item({row->mCfgID, row->mCount}));
        cell.set_size({side, side});
        cell.set_anchor({0, 0});
        cells.push_back(&cell);
    }
    if (cells.empty()) {  // which rewards there are goes by the player's title, and the server may still have to say it
        strip.after(0.1, [&strip] { run_reward_strip(strip); });
        return;
    }
    const float pitch = side + kGap, length = pitch * static_cast<float>(cells.size());
    const auto place = [cells, pitch, length](Node&, float part) {
        float x = -part * length;
        for (Node* cell : cells) {
            cell->set_position({x < -pitch ? x + length : x, 0});
            x += pitch;
        }
    };
    strip.run(repeat_forever(change(length / kSpeed, place)));
}

struct PatrolLayout {
    static constexpr auto kLayout = "events/ActXunShiUI";
    Widget *bg, *strip, *token_panel, *chest, *bubble, *catcher;
    Label *time, *bar_text;
    CoinCounter medals, tokens;
    CheckBox* ten;
    Progress* bar;
    ItemNode* prize;
    Button *go, *shop, *gift, *ways, *chances, *rules;
    void bind(Binder& b) {
        b("bg", bg)("item", strip)("Label_time", time)("GemInf_0", medals)("GemInf", tokens)("GemInf", token_panel);
        b("icn2", chest)("box_tip", bubble)("tip_catcher", catcher)("prize", prize)("prog", bar)("Label_48", bar_text);
        b("CheckBox_1", ten)("Button_op", go)("btnShop", shop)("btnGift", gift)("btnWay", ways);
        b("Button_reward", chances)("Button_tip", rules);
    }
};

class ActXunShiView : public QVBaseUI {
public:
    ActXunShiView() : ui_(load<PatrolLayout>()), map_(ui_.bg->add(make_node<ActXunShiMapView>())) {
        set_name("ActXunShiView");
        map_.set_anchor({0, 0});
        ui_.medals.show(ITEM_ACTCOIN2);
        ui_.tokens.show(get_patrol_token());
        count_down_round(*ui_.time, ACT_XUNS_ID);
        run_reward_strip(*ui_.strip);
        wire_buttons();
        wire_bubble();
        patrol_state().see_patrol();
        update_red_func2(*ui_.gift, RID_ACT_602252);
        add_dirty_red(RID_ACT_602252);

        listen(CLOSE_ACTIVITY_WINDOWS, [this] { remove(); });
        on_message(*this, [this](const JexMsgActXunShiDataMsgAck&) { draw_.refresh(); });
        on_message(*this, [this](const JexMsgActXunShiOpMsgAck& walked) {
            if (walked.mRet == 0 && walked.mID == ACT_XUNS_ID) showXunShiResult(walked);
        });
        updateView();
        JexSendMsgToS(JexMsgActXunShiDataMsg{ACT_XUNS_ID});
    }

    void onClose() override {
        if (!walks_) remove();
    }

private:
    void wire_buttons() {
        const auto unless_walking = [this](Button& button, std::function<void()> act) {
            button.on_click([this, act = std::move(act)] {
                if (!walks_) act();
            });
        };
        unless_walking(*ui_.shop, [] { createActXunShiItemView(XUN_SHI_SHOP); });
        unless_walking(*ui_.gift, [] { createActXunShiItemView(XUN_SHI_GIFT); });
        unless_walking(*ui_.ways, [] { createActXunShiWayView(ACT_XUNS_ID); });
        unless_walking(*ui_.chances, createActXunShiRewardView);
        unless_walking(*ui_.rules, [] { openRuleDescView(ACT_XUNS_ID); });
        ui_.token_panel->on_click([] { createActXunShiWayView(ACT_XUNS_ID); });
        ui_.go->on_click([this] { patrol(); });
        ui_.ten->set_selected(patrol_state().getXunShiTenState());
        ui_.ten->on_change([this](bool ten) {
            if (!walks_) patrol_state().setXunShiTenState(ten);
            ui_.ten->set_selected(patrol_state().getXunShiTenState());
            show_ready();
        });
        listen(BAG_UPDATE, [this] { show_ready(); });
        show_ready();
    }

    void wire_bubble() {
        show_first_reward(*ui_.prize, {kFullBarPrize});
        ui_.chest->on_click([this] { ui_.bubble->set_visible(true); });
        ui_.catcher->on_touch([this](const Touch&) { ui_.bubble->set_visible(false); });
        ui_.catcher->set_swallow(false);
    }

    static int32_t steps() { return patrol_state().getXunShiTenState() ? MAX_PROG : 1; }
    static bool can_pay() { return get_battle_bag().get_my_unique_item(get_patrol_token()) >= steps(); }
    void show_ready() { ui_.go->set_grey(!can_pay()); }

    void patrol() {
        if (!can_pay()) return show_pop_tips("巡视令不足");
        draw_.send(JexMsgActXunShiOpMsg{ACT_XUNS_ID, steps()});
    }

    void showXunShiResult(const JexMsgActXunShiOpMsgAck& walked) {
        if (std::exchange(walks_, true)) return;
        ++unseen_;
        draw_.begin_show([rewards = rewards_of(walked.mRewardTbl), view = Weak<ActXunShiView>(this)] {
            popups().show_reward_window(rewards, [view] {
                if (view) view->showCoinAnim();
            });
        });
        map_.showOneAnim(walked.mNum, [this] {
            walks_ = false;
            draw_.end_show();
        });
    }

    /// The bar keeps behind a walk until its rewards have been seen, even where the server tells all anew meanwhile:
    /// what a full bar brings is shown when it fills.
    void updateView() {
        map_.updateView(patrol_state().getActXunShiCount());
        if (unseen_ > 0) return;
        xsCount = patrol_state().getActXunShiCount();
        ui_.bar->stop_action(kBarRun);
        set_bar(patrol_state().getActXunShiProg());
    }

    void set_bar(int32_t steps) const {
        ui_.bar->set_percent(100.f * static_cast<float>(steps) / MAX_PROG);
        ui_.bar_text->set_text(std::to_string(steps) + "/" + std::to_string(MAX_PROG));
    }

    Action fill_bar(int32_t from, int32_t to) const {
        return change(kBarStep * (to - from), [bar = ui_.bar, from, to](Node&, float part) {
            bar->set_percent((static_cast<float>(from) + static_cast<float>(to - from) * part) * 100 / MAX_PROG);
        });
    }

    void showCoinAnim() {
        const int32_t now = patrol_state().getActXunShiProg(), count = patrol_state().getActXunShiCount();
        const int32_t gained = count - std::exchange(xsCount, count);
        std::vector<Action> steps;
        if (gained == 1 || gained == MAX_PROG) {
            const int32_t before = now - gained;  // below 0: the bar has run over
            if (before < 0) {
                steps.push_back(fill_bar(before + MAX_PROG, MAX_PROG));
                steps.push_back(call([] { show_reward_window(as_rewards({kFullBarPrize})); }));
            }
            steps.push_back(fill_bar(std::max(before, 0), now));
        }
        steps.push_back(call([this, now] {
            set_bar(now);
            --unseen_;
            draw_.refresh();
        }));
        ui_.bar->run(sequence(std::move(steps)), kBarRun);
    }

    PatrolLayout ui_;
    ActXunShiMapView& map_;
    EventDraw draw_{*this, {ui_.go}, [this] { updateView(); }};
    int32_t xsCount = 0;  // the patrols that the bar has taken in
    int unseen_ = 0;      // walks that it hasn't
    bool walks_ = false;
};

}  // namespace

void createActXunShiView() { open_one<ActXunShiView>(); }
