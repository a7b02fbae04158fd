#include "activity/hunt/board.h"
#include "activity/hunt/windows.h"
#include "activity/kit/coin_counter.h"
#include "activity/kit/draw.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/kit/ways.h"
#include "app/countdown.h"
#include "app/on_message.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/action.h"
#include "player/battle_bag.h"
#include "protocol/treasure_hunt.h"
#include "tables/activity/ids.h"
#include "tables/activity/treasure.h"
#include "tables/item.h"

namespace {

struct TreasureSlot {
    Widget *slot, *hint;
    ItemNode* treasure;
    void bind(Binder& b) { b.self(slot)("Image_log", hint)("selIcon", treasure); }

    void show(ItemCount chosen, bool found) const {
        if (chosen.mCount <= 0) return treasure->clear();
        treasure->updateView({chosen.mCfgID, chosen.mCount});
        treasure->showGou(found);
    }
    void set_playing(bool playing) const {
        hint->set_visible(!playing);
        slot->set_touch_enabled(!playing);
        treasure->isCanClick(playing);
    }
};

struct HuntLayout {
    static constexpr auto kLayout = "activity/ActTreasureUI";
    Label *title, *time;
    CoinCounter keys, coins;
    std::array<TreasureSlot, kHuntTreasures> slots;
    Node *board, *banner;
    Button *start, *rules, *exchange, *more;
    void bind(Binder& b) {
        b("Label_title", title)("Label_time", time)("Image_key", keys)("Image_coin", coins)("icon_bg_{n}", slots);
        b("Image_op", board)("Image_start", banner);
        b("Button_start", start)("Button_tip", rules)("Button_conver", exchange)("Button_more", more);
    }
};

class TreasureActView : public QVBaseUI {
public:
    TreasureActView() : ui_(load<HuntLayout>()) {
        for (const TreasureSlot& slot : ui_.slots) {
            slot.slot->on_click([this] {
                if (!draw_.busy()) createTreasureRewardView();
            });
        }
        ui_.start->on_click([this] { ask_to_start(); });
        ui_.rules->on_click([] { openRuleDescView(ACT_YJXB_ID); });
        ui_.exchange->on_click([] { get_main_ctrl().open_window(ACT_RCDH_ID); });
        ui_.more->on_click([] { createActXunShiWayView(ACT_YJXB_ID); });
        if (const ActCsvTreasure* row = TreasureHunt::row()) {
            ui_.keys.show(row->mKeyID);
            ui_.coins.show(row->mCoinID);
        }
        hear();
        updateView();
        sendTreasureDataMsg();
    }

private:
    static const std::optional<HuntLayer>& layer() { return treasure_hunt().getTreasureActData(); }

    void hear() {
        listen(CLOSE_ACTIVITY_WINDOWS, [this] { onClose(); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_YJXB_ID) draw_.refresh();
        });
        on_message(*this, [this](const JexMsgTreasureSelMsgAck& begun) {
            if (begun.mRet == 0 && begun.mActID == ACT_YJXB_ID && drawn_) start_layer();
        });
        on_message(*this, [this](const JexMsgTreasureOpenMsgAck& turned) {
            if (turned.mRet == 0 && drawn_ && static_cast<size_t>(turned.mIdx) < kHuntCells) updateXunBaoData(turned);
        });
        on_message(*this, [this](const JexMsgTreasureGoMsgAck&) {
            if (drawn_) board_.show_gates(*layer());  // a declined one goes at once, though a cover is being turned
        });
    }

    void updateView() {
        if (!layer()) return;
        drawn_ = true;
        count_down_round(*ui_.time, ACT_YJXB_ID);
        ui_.title->set_text("遗迹寻宝·层" + std::to_string(layer()->level));
        show_playing(layer()->is_playing());
        std::vector<ItemCount> treasures;
        for (const int32_t id : treasure_hunt().choice()) {
            treasures.push_back({id, id == 0 ? 0 : TreasureHunt::row()->count_of(id, layer()->level)});
            ui_.slots[treasures.size() - 1].show(treasures.back(), layer()->has_found(id));
        }
        ui_.start->set_grey(std::ranges::count(treasures, 0, &ItemCount::mCfgID) > 0);
        board_.show(*layer(), treasures);
    }

    void show_playing(bool playing) {
        ui_.start->set_visible(!playing);
        for (const TreasureSlot& slot : ui_.slots) slot.set_playing(playing);
    }

    void ask_to_start() {
        const TreasureHunt::Choice choice = treasure_hunt().choice();
        if (std::ranges::count(choice, 0) > 0) return show_pop_tips("请先设置满3个宝物");
        draw_.send(JexMsgTreasureSelMsg{ACT_YJXB_ID, {choice.begin(), choice.end()}});
    }

    void start_layer() {
        draw_.begin_show();
        show_playing(true);
        board_.play_start([this] {
            draw_.end_show();
            ui_.banner->set_scale(0.8f);
            ui_.banner->run(sequence({fade_to(0, 1), show(true), scale_to(0.1, 1.f), fade_to(0.4, 0), show(false)}));
        });
    }

    void touch_cover(size_t cell) {
        if (draw_.busy() || leaving_.waits()) return;
        if (layer()->is_left) return sendTreasureDataMsg();
        if (std::exchange(pressed_, true)) return;
        board_.press(cell, [this, cell] {
            pressed_ = false;
            ask_to_turn(cell);
        });
    }

    void ask_to_turn(size_t cell) {
        const int32_t key = TreasureHunt::row() ? TreasureHunt::row()->mKeyID : 0;
        if (get_battle_bag().get_my_unique_item(key) <= 0) {
            const JXItemCsv* item = get_item_of(key);
            return show_pop_tips((item ? item->get_item_name() : "") + "的数量不足");
        }
        const JexMsgTreasureOpenMsg turn{ACT_YJXB_ID, static_cast<int32_t>(cell)};
        if (!layer()->gate_is_pending()) return void(draw_.send(turn));
        ask("是否放弃前往下一层,继续寻宝", [this, turn] {
            if (!draw_.begin(turn.kId)) return;
            JexSendMsgToS(JexMsgTreasureGoMsg{ACT_YJXB_ID, TREASURE_STAY});
            JexSendMsgToS(turn);
        });
    }

    void touch_gate() {
        if (leaving_.waits() || layer()->is_left) return;
        ask("是否前往下一层,确认后无法返回,剩余宝物将消失", [this] {
            leaving_.send(JexMsgTreasureGoMsg{ACT_YJXB_ID, TREASURE_NEXT_FLOOR});
        });
    }

    void ask(std::string question, std::function<void()> yes) {
        const auto while_open = [view = Weak<>(this), yes = std::move(yes)] {
            if (view) yes();
        };
        popups().openTipBox({.text = std::move(question), .buttons = {{.on_click = while_open}, {}}});
    }

    /// Coins hold nothing up; a treasure shakes its cover first, and opens a gate at the end.
    void updateXunBaoData(const JexMsgTreasureOpenMsgAck& turned) {
        const auto cell = static_cast<size_t>(turned.mIdx);
        if (HuntCell::read(turned.mItemID).kind != HuntCell::Gate) {
            const int32_t coin = TreasureHunt::row() ? TreasureHunt::row()->mCoinID : turned.mItemID;
            return board_.reveal(cell, {coin, turned.mItemNum}, true);
        }
        const ItemCount treasure{turned.mItemID, turned.mItemNum};
        draw_.begin_show([treasure] { show_reward_window(as_rewards({treasure})); });
        board_.shake(cell,
                     [this, cell, treasure] { board_.reveal(cell, treasure, false, [this] { draw_.end_show(); }); });
    }

    HuntLayout ui_;
    HuntBoard board_{*ui_.board, {[this](size_t cell) { touch_cover(cell); }, [this] { touch_gate(); }}};
    EventDraw draw_{*this, {ui_.start}, [this] { updateView(); }};
    RequestButton leaving_{std::vector<Button*>()};
    bool drawn_ = false;  // the board is; answers to an earlier window may come before that
    bool pressed_ = false;
};

}  // namespace

void createTreasureView() { open_one<TreasureActView>(); }
