// The tarot's table: a light wanders over three cards, and the one that turns is a prize of the board.

#include "activity/events/draw_states.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/burst.h"
#include "activity/kit/coin_counter.h"
#include "activity/kit/draw.h"
#include "activity/kit/event_sounds.h"
#include "activity/kit/highlight_run.h"
#include "activity/kit/news.h"
#include "app/bubble.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/hub/calendar.h"
#include "common/hub/red_dot.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/skeleton.h"
#include "player/bag_update.h"
#include "tables/activity/ids.h"
#include "tables/can_afford.h"
#include "tables/events/draws.h"

namespace {

constexpr size_t kTarotCards = 3;

struct LaidCard {
    Widget *whole, *light, *back, *face;
    ItemNode* prize;
    void bind(Binder& b) { b.self(whole)("node_light", light)("back", back)("face", face)("prize", prize); }

    void turn(bool face_up) const {
        back->set_visible(!face_up);
        face->set_visible(face_up);
    }
};

struct TarotLayout {
    static constexpr auto kLayout = "events/ActTarotView";
    CoinCounter crystals;
    HaveNeed price;
    std::array<ItemNode*, 10> board;
    std::array<LaidCard, kTarotCards> cards;
    Label* time;
    Button *draw, *tasks, *more, *rules;
    void bind(Binder& b) {
        b("coin_counter", crystals)("Image_59_0", price)("icon{n}", board)("node{n}", cards)("Label_time", time);
        b("Button_zb", draw)("Button_more", tasks)("btn_more", more)("Button_tip", rules);
    }
};

class ActTarotView : public QVBaseUI {
public:
    ActTarotView() : ui_(load<TarotLayout>()) {
        set_name("ActTarotView");
        ui_.crystals.show(price_.mCfgID);
        add_base_tip2(ui_.price.icon, price_.mCfgID);
        show_event_time(*ui_.time, ACT_MYTL_ID);
        ui_.draw->on_click([this] { onClickOpBtn(); });
        ui_.tasks->on_click(createActTarotTaskView);
        ui_.more->on_click(createActTarotTaskView);
        update_red_func2(*ui_.tasks, RID_ACT_602332);
        ui_.rules->on_click([] { openRuleDescView(ACT_MYTL_ID); });

        listen(BAG_UPDATE, [this] { updateCoinData(); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_MYTL_ID) draw_.refresh();
        });
        on_message(*this, [this](const JexMsgActTarotOpMsgAck& drawn) {
            if (drawn.mRet == 0) onTarotResult(drawn.mRewID);
        });
        updateCoinData();
        updateRewardView();
        JexSendMsgToS(JexMsgActTarotDataMsg{});
    }

private:
    bool can_pay() const { return can_afford(price_); }

    void updateCoinData() {
        ui_.price.show(price_);
        ui_.draw->set_grey(!can_pay());
    }

    ItemNode* cell_of(const ActCsvTarot& prize) const {
        const bool on_board = prize.mPos >= 1 && prize.mPos <= std::ssize(ui_.board);
        return on_board ? ui_.board[static_cast<size_t>(prize.mPos - 1)] : nullptr;
    }

    void updateRewardView() const {
        const auto& record = tarot().getActTarotData();
        if (!record) return;
        for (const TarotCard& card : record->mRewList) {
            const ActCsvTarot* prize = get_act_tarot_data(card.mRewID);
            ItemNode* cell = prize ? cell_of(*prize) : nullptr;
            if (!cell) continue;
            show_first_reward(*cell, prize->mReward);
            cell->showGou(card.mState == 1 && prize != unmarked_);
        }
    }

    void onClickOpBtn() {
        if (!can_pay()) return show_pop_tips("所需道具不足");
        const auto& record = tarot().getActTarotData();
        if (record && !record->is_over) {  // a full board that the server has told makes room with the next draw
            draw_.send(JexMsgActTarotOpMsg{});
        } else {
            draw_.send(JexMsgActTarotDataMsg{});  // nobody pays for a board that he hasn't seen
        }
    }

    void light(std::optional<size_t> lit) const {
        for (size_t card = 0; card < kTarotCards; ++card) ui_.cards[card].light->set_visible(card == lit);
    }

    void onTarotResult(int32_t reward) {
        const ActCsvTarot* prize = get_act_tarot_data(reward);
        if (!prize) return;
        updateActTarotItem();  // the one before, where its window never told of its closing
        unmarked_ = prize;
        const size_t rest = static_cast<size_t>(std::max(prize->mPos, 0)) % kTarotCards;
        const size_t card = (rest + kTarotCards - 1) % kTarotCards;
        const HighlightRun wander{.places = kTarotCards, .laps = rest == 0 ? 5u : 6u, .target = card, .rest = 0};
        draw_.begin_show([rewards = as_rewards(prize->mReward), view = Weak<ActTarotView>(this)] {
            popups().show_reward_window(rewards, [view] {
                if (view) view->updateActTarotItem();
            });
        });
        const auto step = [this](size_t lit) {
            light(lit);
            play_sfx_audio(kLightStepSound);
        };
        run(wander.play(step, [this, card, prize] { reveal(ui_.cards[card], *prize); }));
    }

    void reveal(const LaidCard& card, const ActCsvTarot& prize) {
        const auto turn_up = [&card, &prize] {
            show_first_reward(*card.prize, prize.mReward);
            card.turn(true);
            burst_over(*card.whole, 1.6f);
        };
        const auto tell = [this] { draw_.end_show(); };
        light({});
        play_sfx_audio(2031001);
        card.whole->run(
            sequence({scale_to(0.18, Vec2{0, 1.1f}), call(turn_up), scale_to(0.18, 1), wait(0.5), call(tell)}));
    }

    /// The drawn prize is ticked off when the player looks at the board again.
    void updateActTarotItem() {
        const ActCsvTarot* prize = std::exchange(unmarked_, nullptr);
        if (!prize) return;
        for (const LaidCard& card : ui_.cards) card.turn(false);
        const auto& record = tarot().getActTarotData();
        ItemNode* cell = cell_of(*prize);
        const auto is_his = [prize](const TarotCard& card) { return card.mRewID == prize->mRewID && card.mState == 1; };
        if (!cell || !record || std::ranges::none_of(record->mRewList, is_his)) return;  // a new board has come
        cell->showGou(true);
        burst_over(*cell);
    }

    TarotLayout ui_;
    ItemCount price_ = get_tarot_price();
    EventDraw draw_{*this, {ui_.draw}, [this] { updateRewardView(); }};
    const ActCsvTarot* unmarked_ = nullptr;
};

}  // namespace

void createActTarotView() { open_one<ActTarotView>(); }

void closeActTarotView() { close_one<ActTarotView>(); }
