#include "battle/course/result.h"

#include <algorithm>
#include <cmath>

#include "app/in_game.h"
#include "app/layers.h"
#include "app/sounds.h"
#include "app/update_check.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "battle/course/results/result_screen.h"
#include "battle/course/start_request.h"
#include "common/guide/guide.h"
#include "common/hub/campaign_tab.h"
#include "common/hub/hub.h"
#include "common/kit/toast.h"
#include "common/popups/in_turn.h"
#include "common/popups/reward_window.h"
#include "player/battle_bag.h"
#include "player/handbook.h"
#include "player/popups.h"
#include "player/profile.h"
#include "tables/battle_copy.h"
#include "tables/gifts/ids.h"

namespace {

constexpr double kVerdictPatience = 10;  // seconds
constexpr double kAfterBreak = 2;        // for a report that has only now gone out
constexpr int32_t firt_charge_level = 13;

/// All that has come for the result of one battle.
struct OpenResult {
    int64_t number = 0;  // the server's for the battle; 0 where it has none
    std::optional<BattleResultSheet> sheet;
    Weak<CampaignTab> mAutoBAT;
    std::optional<BattleOutcome> verdict;
    bool played_out = false;
    std::vector<Reward> rewards;
    std::optional<ArenaResultScores> scores;
    Weak<ResultScreen> screen;
    std::function<void()> afterwards;
    Subscription new_login, deadline;  // while the verdict is awaited
};

class BattleResults {
public:
    OpenResult* open() { return open_ ? &*open_ : nullptr; }
    OpenResult& begin(std::optional<BattleResultSheet> sheet);
    void await_verdict();
    void judged(const BatMsgSCOver& reply);
    void show_when_ready();

    bool g_stop_nxt_bat = false;

private:
    void give_up();
    void end_unseen();
    void closed(const ResultScreen::Closing& how);
    OpenResult take() { return *std::exchange(open_, std::nullopt); }

    std::optional<OpenResult> open_;
};

BattleResults& battle_results() { return session().get<BattleResults>(); }

bool show_reward_hero(const HeroDT& hero) {
    if (!getNeedShowDetailSt(hero)) return false;
    return SHOW_NEW_HERO.ask(hero);
}

/// They look at their scores again, whether the result was seen or not.
void tell_arenas(const BattleResultSheet& sheet) {
    if (sheet.kind == BAT_KND_PvP1 || sheet.kind == BAT_SKND_PvP1) events().raise(PVP_BATTLE_END);
}

OpenResult& BattleResults::begin(std::optional<BattleResultSheet> sheet) {
    if (open_ && open_->screen) open_->screen->remove();
    open_.emplace().sheet = std::move(sheet);
    return *open_;
}

void BattleResults::await_verdict() {
    const auto wait = [this](double seconds) { open_->deadline = battle_deadline(seconds, [this] { give_up(); }); };
    lock_global_touch(TouchLock::Battle);
    open_->new_login = events().on(EVN_RECONNECTED, [wait] { wait(kAfterBreak); });
    wait(kVerdictPatience);
}

void BattleResults::judged(const BatMsgSCOver& reply) {
    if (open_ && open_->number && reply.mBatUID && reply.mBatUID != open_->number) return;  // one that was left
    free_global_touch(TouchLock::Battle);
    if (!open_ || open_->verdict) return;  // too late
    open_->new_login.end();
    open_->deadline.end();
    if (reply.mVictory == BATTLE_RESULT_ERR || !open_->sheet) return end_unseen();
    open_->verdict = reply.mVictory;
    if (reply.mCode == BATTLE_RET_SUCCESS) get_guide_instance().enable_focus_after_over(reply.mIdStage, reply.mVictory);
    show_when_ready();
}

void BattleResults::give_up() {
    free_global_touch(TouchLock::Battle);
    if (!in_game().on) return open_.reset();  // a box says why
    show_pop_tips("服务器暂未回应，战斗结果稍后更新");
    if (open_->mAutoBAT) req_player_inf();  // the stage may not have counted
    end_unseen();
    events().raise(VERDICT_MISSED);
}

void BattleResults::end_unseen() {
    OpenResult result = take();
    if (result.sheet) tell_arenas(*result.sheet);
    if (result.sheet) play_sfx_audio(result.sheet->mSfxBack);
    if (!result.rewards.empty()) show_reward_window(std::move(result.rewards));
    if (result.mAutoBAT) result.mAutoBAT->auto_continue_battle(false);
}

void BattleResults::show_when_ready() {
    if (!open_ || !open_->verdict || !open_->played_out || open_->screen) return;
    free_global_touch();
    ResultScreen* screen = add_to_main_center(
        create_qvbat_over(*open_->sheet, *open_->verdict, [this](const ResultScreen::Closing& how) { closed(how); }));
    if (!screen) return open_.reset();
    open_->screen = screen;
    screen->listen(EVN_REPEAT_EVN, stop_next_main_battle);
    screen->show_prize_items(open_->rewards);
    if (open_->scores) screen->show_scores(*open_->scores);
}

/// Whatever else wants the player's eyes keeps the next stage from starting by itself.
void BattleResults::closed(const ResultScreen::Closing& how) {
    const OpenResult result = take();
    const BattleResultSheet& sheet = *result.sheet;
    const bool won = result.verdict == BATTLE_RESULT_WIN;
    play_sfx_audio(sheet.mSfxBack);
    clear_tip_layer();
    show_update_msg();

    const bool hero = how.hero && show_reward_hero(*how.hero);
    const bool guided =
        get_guide_instance().enable_guide_after_battle(sheet.kind, won ? BATTLE_RESULT_WIN : BATTLE_RESULT_LOSE);
    events().raise(EVN_CLOSE_OVER_GUIDE);
    const int32_t passed = get_battle_bag().get_main_cur_wave();
    if (sheet.closed) sheet.closed(*result.verdict);
    tell_arenas(sheet);

    const bool stopped = std::exchange(g_stop_nxt_bat, false);
    const bool free = won && !hero && !guided && !sheet.closed && !stopped;
    if (CampaignTab* campaign = result.mAutoBAT.get()) {
        const bool leads_on = !get_bat_confirm(get_battle_bag().get_main_next_wave());
        if (how.go) {
            campaign->auto_continue_battle(free);
        } else {
            campaign->on_uiover_closed(free && leads_on);
        }
    }
    if (passed == firt_charge_level)
        open_in_turn(Unasked::Offer, offer_name(SID_SCHD), [] { get_main_ctrl().open_window(SID_SCHD); });
    if (result.afterwards) result.afterwards();
    if (how.then) how.then();
}

}  // namespace

void attach_data_to_qvbat_over(std::optional<BattleResultSheet> sheet, int64_t number) {
    events().raise(EVN_TEAM_ATR);
    battle_results().begin(std::move(sheet)).number = number;
    battle_results().await_verdict();
}

void recv_sc_msg_3004(const BatMsgSCOver& reply) { battle_results().judged(reply); }

void attach_qv_auto(CampaignTab& campaign) {
    if (OpenResult* result = battle_results().open()) result->mAutoBAT = &campaign;
}

void show_qvbat_over() {
    OpenResult* result = battle_results().open();
    if (!result) return;
    result->played_out = true;
    battle_results().show_when_ready();
}

void show_battle_result(BattleResultSheet sheet, BattleOutcome outcome) {
    if (outcome == BATTLE_RESULT_ERR) return;
    battle_results().begin(std::move(sheet)).verdict = outcome;
    show_qvbat_over();
}

void show_qvbat_prize_items(std::vector<Reward> rewards) {
    OpenResult* result = battle_results().open();
    if (!result) return show_reward_window(std::move(rewards));
    result->rewards.insert(result->rewards.end(), rewards.begin(), rewards.end());
    if (result->screen) result->screen->show_prize_items(result->rewards);
}

void show_qvbat_players_info(ArenaResultScores scores) {
    OpenResult* result = battle_results().open();
    if (!result) return;
    result->scores = std::move(scores);
    if (result->screen) result->screen->show_scores(*result->scores);
}

bool is_battle_result_open() { return battle_results().open() != nullptr; }

void stop_next_main_battle() { battle_results().g_stop_nxt_bat = true; }

bool call_after_result(std::function<void()> closed) {
    OpenResult* result = battle_results().open();
    if (!result || !result->verdict) return false;
    stop_next_main_battle();
    result->afterwards = std::move(closed);
    return true;
}

std::string guild_boss_line(int32_t kind, int64_t reached) {
    if (kind == BAT_KND_BOSS3)
        return get_game_text(3032, "本场造成伤害：") +
               get_num_show_by_type(static_cast<double>(reached), NUM_SHOW_TYPE8);
    const bool waves = kind == BAT_KND_BOSS1 || kind == BAT_KND_BOSS2;
    return waves ? get_game_text(3033, "本场挑战波次：") + std::to_string(reached) : "";
}

std::optional<int> players_beaten(const BattleTotals& totals) {
    if (totals.mTimeMax <= 0) return {};
    const double late = totals.mRunTM - totals.mTimeMax / 4;
    const double share = 1 - (late > 0 ? late : totals.mRunTM) / totals.mTimeMax;
    return static_cast<int>(std::lround(100 * (share <= 0 ? 0.1 : std::min(share, 0.99))));
}
