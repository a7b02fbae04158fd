// A turntable: the light runs round the inner ring, and through its gate on to the outer one.

#include "activity/events/draw_states.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/burst.h"
#include "activity/kit/coin_counter.h"
#include "activity/kit/draw.h"
#include "activity/kit/event_sounds.h"
#include "activity/kit/event_time.h"
#include "activity/kit/highlight_run.h"
#include "app/countdown.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/kit/names.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "tables/activity/ids.h"
#include "tables/events/draws.h"

namespace {

constexpr size_t kGate = kInnerSlots - 1;  // its place on the inner ring

void open_wheel_gifts(int32_t wheel) {
    const auto& gifts = get_act_turntable_gift(wheel);
    const auto bought = [wheel] {
        const WheelRound* round = turntables().getActTurntableData(wheel);
        return round ? &round->mGiftList : nullptr;
    };
    open_event_gifts({wheel, "勇者礼包", "activity/tczf/zphd_banner1.png", {gifts.begin(), gifts.end()}, bought});
}

template <size_t places, size_t prizes>
struct PrizeRing {
    std::array<Image*, places> lights;
    std::array<ItemNode*, prizes> cells;
    void bind(Binder& b) { b("Image_{n}", lights)("icon{n}", cells); }

    void light(std::optional<size_t> place) const {
        for (size_t each = 0; each < places; ++each) lights[each]->set_visible(each == place);
    }
    void fill(const std::vector<const ActCsvTurntableReward*>& rows) const {
        for (size_t each = 0; each < prizes; ++each)
            show_first_reward(*cells[each], each < rows.size() ? rows[each]->mReward : std::vector<ItemCount>{});
    }
    void tick_off(const WheelRound& round, int32_t slot) const {
        for (ItemNode* cell : cells) cell->showGou(round.is_won(slot++));
    }
    Action run_to(size_t target, size_t laps) const {
        const HighlightRun run{places, laps, target, 0.1, 0, RunCurve::SineOut};
        const auto step = [this](size_t place) {
            light(place);
            play_sfx_audio(kLightStepSound);
        };
        return run.play(step, {});
    }
};

struct TurntableLayout {
    static constexpr auto kLayout = "events/ActMercyView";
    CoinCounter keys;
    Widget *wheel, *clock, *lock, *grand;
    PrizeRing<kInnerSlots, kGate> inner;
    PrizeRing<kOuterSlots, kOuterSlots> outer;
    Skeleton *start, *glow;
    Image* key;
    Label *title, *time, *cost, *resets;
    Button *spin, *more, *gift, *reset, *rules;
    void bind(Binder& b) {
        b("coin_counter", keys)("Image_op", wheel)("Image_in", inner)("Image_out", outer)("grand_prize", grand);
        b("startAnim", start)("guangAnim", glow)("Image_icon", key)("Label_num", cost)("Image_click", spin);
        b("Label_title", title)("clock", clock)("Label_time", time)("btn_more", more)("Button_gift", gift);
        b("Button_cz", reset)("Image_suo", lock)("Label_resets", resets)("Button_tip", rules);
    }
};

class ActTurntableView : public QVBaseUI {
public:
    explicit ActTurntableView(int32_t wheel) : actID(wheel), ui_(load<TurntableLayout>()) {
        set_name("ActTurntableView");
        ui_.title->set_text(wheel == ACT_TCZS_ID ? "天赐之福·钻石" : "天赐之福·材料");
        ui_.spin->on_click([this] { onClickOpBtn(); });
        ui_.more->on_click([wheel] { open_wheel_gifts(wheel); });
        ui_.gift->on_click([wheel] { open_wheel_gifts(wheel); });
        ui_.reset->on_click([this] { resetting_.send(JexMsgActTurntableOpMsg{TURNTABLE_RESET, actID}); });
        ui_.rules->on_click([wheel] { openRuleDescView(wheel); });
        ui_.start->on_cue([this](const std::string& cue) {
            if (cue == "next1") ui_.wheel->set_visible(true);
            if (cue == "next2") ui_.glow->set_visible(true);
        });
        show_prizes();
        updateActTime();

        on_message(*this, [this](const JexMsgActTurntableDataMsgAck& all) {
            if (all.mRet == 0 && all.mActID == actID) draw_.refresh();
        });
        on_message(*this, [this](const JexMsgActTurntableOpMsgAck& done) {
            if (done.mRet == 0 && done.mActID == actID && done.mOp == TURNTABLE_SPIN) showTurntableAnim(done.mIdx);
        });
        getInfo();
    }

    void onClose() override {
        if (!runs_action(kSpin)) remove();
    }

private:
    static constexpr int kSpin = 1;

    void getInfo() const { JexSendMsgToS(JexMsgActTurntableDataMsg{actID}); }

    void updateActTime() const {
        ui_.clock->set_visible(is_modoule_time_show(actID));
        if (!is_modoule_act_forever(actID)) return show_event_time(*ui_.time, actID);
        stop_countdown(*ui_.time);
        ui_.time->set_color(theme_text("bad").color);
        ui_.time->set_text("长期");
    }

    void show_prizes() const {
        const auto& outer = get_act_turntable_reward(actID, RING_OUTER);
        ui_.inner.fill(get_act_turntable_reward(actID, RING_INNER));
        ui_.outer.fill(outer);
        for (size_t place = 0; place < outer.size() && place < ui_.outer.cells.size(); ++place) {
            if (!outer[place]->is_grand_prize()) continue;
            const Rect slot = ui_.outer.cells[place]->parent()->bounding_box();
            ui_.grand->set_position({slot.x + slot.w / 2, slot.y + slot.h + 26});
            ui_.grand->set_visible(true);
        }
        const ActCsvTurntable* row = get_act_turntable_data(actID);
        if (!row) return;
        ui_.keys.show(row->mKeyID);
        ui_.key->set_picture(getItemIconByCfgID(row->mKeyID));
        ui_.cost->set_text(std::to_string(row->mKeyNum));
    }

    void update_turn_view() {
        const WheelRound* round = turntables().getActTurntableData(actID);
        if (!round) return;
        updateActTime();
        ui_.inner.tick_off(*round, 1);
        ui_.outer.tick_off(*round, kInnerSlots + 1);
        ui_.lock->set_visible(round->mRstTimes == 0);
        ui_.reset->set_touch_enabled(round->mRstTimes != 0);
        ui_.resets->set_text("剩余" + std::to_string(round->mRstTimes) + "次");
        const bool begins =
            !shown_ || shown_->mRstTimes != round->mRstTimes || (round->mList.empty() && !shown_->mList.empty());
        shown_ = *round;
        if (begins) showStartAnim();
    }

    void showStartAnim() const {
        ui_.wheel->set_visible(false);
        ui_.glow->set_visible(false);
        ui_.start->setAnimation(0, "start2", false);
    }

    void onClickOpBtn() {
        const ActCsvTurntable* row = get_act_turntable_data(actID);
        if (!row || draw_.busy()) return;
        if (get_battle_bag().get_my_unique_item(row->mKeyID) < row->mKeyNum) return open_wheel_gifts(actID);
        draw_.send(JexMsgActTurntableOpMsg{TURNTABLE_SPIN, actID});
    }

    Action pass_gate() const {
        constexpr int kBlinks = 3;
        constexpr double kHalfBlink = 0.5 / kBlinks / 2;
        const auto lit = [this](std::optional<size_t> place) {
            return call([this, place] { ui_.inner.light(place); });
        };
        const auto burst = [this] { burst_over(*ui_.inner.lights[kGate]->parent(), 2, 100); };
        return sequence({repeat(sequence({lit({}), wait(kHalfBlink), lit(kGate), wait(kHalfBlink)}), kBlinks),
                         call(burst), lit({})});
    }

    void showTurntableAnim(int32_t index) {
        const auto place = static_cast<size_t>(wheel_slot(index) - 1);
        std::vector<Action> steps = {ui_.inner.run_to(std::min(place, kGate), 2)};
        if (place >= kGate) steps.push_back(pass_gate());
        if (place > kGate) steps.push_back(ui_.outer.run_to(place - kInnerSlots, 1));
        steps.push_back(call([this, index] { end_spin(index); }));
        const ActCsvTurntableReward* won = get_act_turntable_reward1(index);
        draw_.begin_show([rewards = as_rewards(won ? won->mReward : std::vector<ItemCount>{})] {
            if (!rewards.empty()) show_reward_window(rewards);
        });
        run(sequence(std::move(steps)), kSpin);
    }

    void end_spin(int32_t index) {
        ui_.inner.light({});
        ui_.outer.light({});
        draw_.end_show();
        const WheelRound* round = turntables().getActTurntableData(actID);
        if (checkIsBestIdx(index) || (round && round->checkIsFinalIdx())) getInfo();
    }

    int32_t actID;
    TurntableLayout ui_;
    EventDraw draw_{*this, {ui_.spin}, [this] { update_turn_view(); }};
    RequestButton resetting_{{ui_.reset}};
    std::optional<WheelRound> shown_;  // a new one comes in with a show
};

}  // namespace

void createActTurntableView(int32_t wheel) { open_one<ActTurntableView>(wheel); }
