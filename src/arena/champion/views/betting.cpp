// One match of each round takes bets: its tab, and the window that asks how much.

#include <cmath>

#include "arena/champion/bracket.h"
#include "arena/champion/model.h"
#include "arena/champion/views/parts.h"
#include "arena/champion/views/views.h"
#include "base/format.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/progress.h"
#include "engine/slider.h"

namespace {

constexpr double kSupportPoll = 5;  // seconds
constexpr int32_t kBetStep = 10;

struct SideButton {
    Button* button;
    Label* backed;
    void bind(Binder& b) { b("", button)("Label_support", backed); }

    void show(int32_t match, int64_t player, int open_picture) {
        const ChampionBet* bet = champion_model().bet_on(match);
        const bool chosen = bet && bet->mGuessWiner == player;
        button->set_picture(format_text("stepserver/KF_jfs_pk_btn%d.png", {!bet ? open_picture : chosen ? 3 : 4}));
        button->on_click([match, player] { createSSBet(match, player); });
        button->set_touch_enabled(!bet);
        button->set_grey(!bet && champion_model().state().mMatchState != ROUND_GUESS);
        backed->set_visible(chosen);
    }
};

struct BettingLayout {
    static constexpr auto kLayout = "arena/SSGuess";
    Widget *betting, *panel, *no_match;
    Versus match;
    SideButton left, right;
    Label *left_share, *right_share;
    Progress* bar;
    PhaseClock clock;
    SSUnopen cover;
    void bind(Binder& b) {
        b("Panel_15", betting)("bg", panel)("Label_4_1", no_match)("match", match)("phase", clock)("unopened", cover);
        b("Button_left", left)("Button_right", right)("Label_left", left_share)("Label_right", right_share);
        b("ProgressBar_50", bar);
    }
};

class SSGuess : public ChampionTab {
public:
    SSGuess() : ui_(load<BettingLayout>(Fit::Own)) {
        after(kSupportPoll, [this] { every(kSupportPoll, [this](double) { ask_for_support(); }); });
    }

    void updateView() override {
        const bool running = champion_model().are_rounds_on();
        ui_.betting->set_visible(running);
        ui_.cover.whole->set_visible(!running);
        if (running) {
            updateGuessView();
        } else {
            ui_.cover.show(SSUnopen::Over::Betting);
        }
    }

private:
    void updateGuessView() {
        const int32_t id = champion_model().state().mGuessPkId;
        const ChampionMatch* match = id > 0 ? champion_model().getPkDataById(id) : nullptr;
        ui_.clock.show();
        ui_.no_match->set_visible(id <= 0);
        ui_.panel->set_visible(match != nullptr);
        if (!match) return;
        ui_.match.show(*match);
        ui_.left.show(id, match->mPlayerA, 1);
        ui_.right.show(id, match->mPlayerB, 2);
        const int32_t share = support_percent(match->mSupportA, match->mSupportB);
        ui_.left_share->set_text(std::to_string(share) + "%");
        ui_.right_share->set_text(std::to_string(100 - share) + "%");
        ui_.bar->set_percent(static_cast<float>(share));
    }

    void ask_for_support() const {
        const ChampionState& season = champion_model().state();
        if (ui_.betting->visible() && season.mGuessPkId > 0 && season.mMatchState == ROUND_GUESS)
            champion_model().ask_for_matches(season.mGuessPkId);
    }

    BettingLayout ui_;
};

struct BetLayout {
    static constexpr auto kLayout = "arena/SSBet";
    Contestant backed;
    Label *coins, *limit, *amount, *gain, *loss;
    Slider* slider;
    Button *less, *more, *bet;
    void bind(Binder& b) {
        b("Panel_node", backed)("txt_count", coins)("Label_max", limit)("Label_select", amount)("gain", gain)("loss",
                                                                                                              loss);
        b("Slider_22", slider)("Button_subOne", less)("Button_addOne", more)("Button_bet", bet);
    }
};

class SSBet : public BaseTip {
public:
    SSBet(int32_t match, int64_t player)
        : ui_(load<BetLayout>()),
          bet_{champion_model().state().mSeasonId, match, player},
          maxNum(std::max(std::min(champion_rules().MAX_BET, champion_model().bet_coins()), 0)) {
        ui_.backed.show(player);
        ui_.coins->set_text(std::to_string(champion_model().bet_coins()));
        ui_.limit->set_text("单次押注上限：" + std::to_string(champion_rules().MAX_BET));
        ui_.slider->on_change([this](float percent) {
            set_amount(static_cast<int32_t>(std::lround(static_cast<double>(maxNum) * percent / 100)));
        });
        ui_.less->on_click([this] { set_amount(bet_.mBetCoin - kBetStep); });
        ui_.more->on_click([this] { set_amount(bet_.mBetCoin + kBetStep); });
        ui_.bet->on_click([this] { place(); });
        set_amount(maxNum);

        listen(CHAMPION_UPDATE, [this] {
            const ChampionState& season = champion_model().state();
            const bool over = season.mSeasonId != bet_.mSeasonId || season.mGuessPkId != bet_.mPkId;
            if (over || champion_model().bet_on(bet_.mPkId)) onClose();  // the answer to his bet may be lost
        });
        on_message(*this, [this](const JexMsg_S2C_1142& placed) {
            if (placed.mResult == 0) onClose();
        });
    }

private:
    void set_amount(int32_t coins) {
        coins = bet_.mBetCoin = std::clamp(coins, 0, maxNum);
        ui_.amount->set_text(std::to_string(coins));
        ui_.gain->set_text("猜中 +" + coins_text(champion_rules().gain_of(coins)));
        ui_.loss->set_text("猜错 -" + coins_text(champion_rules().loss_of(coins)));
        ui_.slider->set_percent(100.f * static_cast<float>(coins) / static_cast<float>(std::max(maxNum, 1)));
        ui_.less->set_dimmed(coins == 0);
        ui_.more->set_dimmed(coins == maxNum);
        ui_.bet->set_grey(coins == 0);
    }

    void place() {
        if (champion_model().state().mMatchState != ROUND_GUESS) return show_pop_tips("已过了竞猜时间！");
        if (bet_.mBetCoin == 0) return show_pop_tips("竞猜币不能为0");
        placing_.send(bet_);
    }

    BetLayout ui_;
    JexMsg_C2S_1141 bet_;
    int32_t maxNum;
    RequestButton placing_{{ui_.bet}};
};

}  // namespace

Owned<ChampionTab> make_betting_tab() { return make_node<SSGuess>(); }

void createSSBet(int32_t match, int64_t player) { open_one<SSBet>(match, player); }
