// The goddess's window: her gifts drift round her, and every blessing brings the next milestone nearer.

#include "activity/events/draw_states.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/coin_counter.h"
#include "activity/kit/draw.h"
#include "activity/kit/event_sounds.h"
#include "activity/kit/news.h"
#include "app/bubble.h"
#include "app/on_message.h"
#include "common/cells/item_cell.h"
#include "common/hub/calendar.h"
#include "common/hub/red_dot.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/action.h"
#include "engine/progress.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "tables/activity/ids.h"
#include "tables/events/draws.h"

namespace {

struct Drift {
    Vec2 way;
    float scale;
};
constexpr std::array<Drift, 10> kDrifts = {{{{0, 20}, 0.9f},
                                            {{0, 20}, 0.9f},
                                            {{0, 20}, 0.9f},
                                            {{-10, 10}, 0.8f},
                                            {{-10, -10}, 0.6f},
                                            {{-10, 10}, 0.7f},
                                            {{0, 10}, 0.85f},
                                            {{0, 20}, 0.8f},
                                            {{0, -10}, 0.8f},
                                            {{10, 5}, 0.6f}}};

void open_goddess_gifts() {
    GiftOffer offer{ACT_NSZF_ID, "女神礼包", "events/goddess_banner.png"};
    offer.add_all(cfg_goddess_gift());
    offer.bought = [] { return goddess().is_known() ? &goddess().gifts() : nullptr; };
    open_event_gifts(std::move(offer));
}

struct BlessButton {
    Button* button;
    HaveNeed coins;
    void bind(Binder& b) { b("", button)("coins", coins); }
};

struct Milestone {
    ItemNode* reward;
    Label* needed;
    void bind(Binder& b) { b("icon_bg", reward)("Label_need", needed); }
};

struct GoddessLayout {
    static constexpr auto kLayout = "events/ActGoddessView";
    CoinCounter coins;
    Button *more, *gift, *rules;
    BlessButton one, ten;
    Label *time, *points;
    Progress* bar;
    std::array<ItemNode*, kDrifts.size()> drifting;
    std::array<Milestone, 5> milestones;
    Widget* light;
    void bind(Binder& b) {
        b("coin_counter", coins)("btn_more", more)("Button_gift", gift)("Button_tip", rules);
        b("Button_one", one)("Button_ten", ten)("Label_time", time)("Label_point", points)("bar_bg", bar);
        b("node{n}", drifting)("item{n}", milestones)("light", light);
    }
};

class ActGoddessView : public QVBaseUI {
public:
    ActGoddessView() : ui_(load<GoddessLayout>()) {
        set_name("ActGoddessView");
        ui_.coins.show(kBlessingCoin);
        ui_.more->on_click(open_goddess_gifts);
        ui_.gift->on_click(open_goddess_gifts);
        update_red_func2(*ui_.gift, RID_ACT_602272);
        ui_.rules->on_click([] { openRuleDescView(ACT_NSZF_ID); });
        ui_.one.button->on_click([this] { bless(1); });
        ui_.ten.button->on_click([this] { bless(10); });
        for (const BlessButton& each : {ui_.one, ui_.ten}) add_base_tip2(each.coins.icon, kBlessingCoin);
        show_event_time(*ui_.time, ACT_NSZF_ID);
        let_prizes_drift();
        listen(BAG_UPDATE, [this] { show_coins(); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_NSZF_ID) draw_.refresh();
        });
        on_message(*this, [this](const JexMsgActGoddessOpMsgAck& done) {
            if (done.mRet == 0 && done.mOp == GODDESS_BLESS) show_blessing(rewards_of(done.mItemList));
        });
        show_coins();
        updateView();
        JexSendMsgToS(JexMsgActGoddessDataMsg{ACT_NSZF_ID});
    }

private:
    void let_prizes_drift() {
        std::vector<const ActCsvGoddessReward*> best;
        for (const int32_t grade : {1, 2, 3})
            std::ranges::copy(get_act_goddess_reward(grade), std::back_inserter(best));
        for (size_t slot = 0; slot < kDrifts.size(); ++slot) {
            ItemNode& cell = *ui_.drifting[slot];
            cell.set_visible(slot < best.size());
            if (slot >= best.size()) continue;
            const auto [way, scale] = kDrifts[slot];
            const float side = cell.size().w * (scale - 0.05f);
            show_first_reward(cell, {{best[slot]->mItemID, best[slot]->mItemNum}});
            cell.set_size({side, side});
            cell.run(repeat_forever(sequence(
                {ease_sine_out(move_by(2, way)), wait(0.25), ease_sine_out(move_by(2, way * -1)), wait(0.05)})));
        }
    }

    static bool can_pay(int32_t times) { return get_battle_bag().get_my_unique_item(kBlessingCoin) >= times; }

    void show_coins() {
        ui_.one.button->set_grey(!can_pay(1));
        ui_.ten.button->set_grey(!can_pay(10));
        ui_.one.coins.show({kBlessingCoin, 1});
        ui_.ten.coins.show({kBlessingCoin, 10});
    }

    void updateView() {
        ui_.points->set_text(std::to_string(goddess().points()));
        ui_.bar->set_percent(goddess_bar_percent(goddess().points()));
        int32_t step = 0;
        for (const Milestone& milestone : ui_.milestones) show_step(milestone, ++step);
    }

    void show_step(const Milestone& shown, int32_t step) {
        const ActCsvGoddessTask* row = get_act_goddess_task(step);
        if (!row) return shown.reward->clear();
        shown.needed->set_text(std::to_string(row->mPara));
        show_milestone(*shown.reward, {{row->mItemID, row->mItemNum}}, goddess().milestone(step), [this, step] {
            claiming_.send(JexMsgActGoddessOpMsg{GODDESS_TIER, ACT_NSZF_ID, 1, {step}});
        });
    }

    void bless(int32_t times) {
        if (!can_pay(times)) return show_pop_tips("所需道具不足");
        draw_.send(JexMsgActGoddessOpMsg{GODDESS_BLESS, ACT_NSZF_ID, times});
    }

    /// Her light falls on all the gifts, before the player sees which are his.
    void show_blessing(const std::vector<Reward>& gained) {
        constexpr double kShining = 1.2;
        draw_.begin_show([gained] { show_reward_window(gained); });
        play_sfx_audio(kBlessingSound);
        ui_.light->set_scale(0.3f);
        ui_.light->run(
            sequence({fade_to(0, 0), show(true),
                      parallel({ease_sine_out(scale_to(kShining, 1.3f)), rotate_by(kShining, 40),
                                sequence({fade_to(kShining / 3, 1), wait(kShining / 3), fade_to(kShining / 3, 0)})}),
                      show(false)}));
        run(sequence({wait(kShining), call([this] { draw_.end_show(); })}));
    }

    GoddessLayout ui_;
    EventDraw draw_{*this, {ui_.one.button, ui_.ten.button}, [this] { updateView(); }};
    RequestButton claiming_{{}};
};

struct GoddessDoor {
    RequestButton opening{{}, TouchLock::Battle};
};

}  // namespace

void hear_late_blessings(Node& world) {
    on_message(world, [](const JexMsgActGoddessOpMsgAck& done) {
        if (done.mRet != 0 || done.mOp != GODDESS_BLESS || session().get<ViewSlot<ActGoddessView>>().get()) return;
        show_reward_window(rewards_of(done.mItemList));  // to whoever left before her answer
    });
}

void createActGoddessView() {
    close_one<ActGoddessView>();
    if (goddess().is_known()) return void(open_one<ActGoddessView>());
    session().get<GoddessDoor>().opening.send(JexMsgActGoddessDataMsg{ACT_NSZF_ID},
                                              [](const JexMsgActGoddessDataMsgAck& all) {
                                                  if (all.mRet == 0) {
                                                      open_one<ActGoddessView>();
                                                  } else {
                                                      show_pop_tips("未达到参与 女神祝福 条件");
                                                  }
                                              });
}
