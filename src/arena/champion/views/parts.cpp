#include "arena/champion/views/parts.h"

#include "app/countdown.h"
#include "arena/champion/bracket.h"
#include "arena/champion/model.h"
#include "arena/champion/views/views.h"
#include "arena/ladder/views.h"
#include "arena/normal/model.h"
#include "base/times.h"
#include "common/cells/player_row.h"
#include "common/hub/hub.h"
#include "common/hub/player_cards.h"
#include "tables/arena/ids.h"

void watch_champion(Node& view, std::function<void()> redraw) {
    view.listen(CHAMPION_UPDATE, redraw);
    view.listen(ARENA_BRIEF_UPDATE, redraw);
    view.listen(PLAYER_CARDS, [redraw](const CardNews& news) {
        if (news.last) redraw();
    });
}

void show_contestant(PlayerIconNode& head, Label& name, int64_t player) {
    const FriendsInfoStruct* card = player_cards().find(player);
    name.set_text(card ? card->mStrNick : "");
    if (card) {
        head.updateView(head_of(*card));
    } else {
        head.clearPlayerInfo();
    }
    head.showLvInfo(false);
}

void Contestant::show(int64_t player, std::optional<int64_t> combat_power, std::optional<bool> won) {
    show_contestant(*head, *name, player);
    power_line->set_visible(combat_power.has_value());
    if (combat_power) power->set_text(duel_power_text(*combat_power));
    mark->set_visible(won.has_value());
    if (won) mark->set_picture(*won ? "stepserver/KF_jcTips_sl.png" : "stepserver/KF_jcTips_sb.png");
}

void Versus::show(const ChampionMatch& match) {
    const auto won = [&](int64_t player) {
        return match.mWiner > 0 ? std::optional(match.mWiner == player) : std::nullopt;
    };
    left.show(match.mPlayerA, match.mPowerA, won(match.mPlayerA));
    right.show(match.mPlayerB, match.mPowerB, won(match.mPlayerB));
}

/// The server tells of the next phase by itself, unless that gets lost.
void PhaseClock::show() {
    constexpr double kUntilTold = 3;  // seconds
    const ChampionState& season = champion_model().state();
    const std::optional<int64_t> end = champion_rules().phase_end(season);
    wait->set_visible(!end);
    state->set_visible(end.has_value());
    time->set_visible(end.has_value());
    if (!end) return stop_countdown(*time);
    state->set_text(season.mMatchState == ROUND_GUESS ? "竞猜中：" : "比赛中：");
    count_down(*time,
               {.end = *end,
                .words = [](int64_t left) { return to_hh_mm_ss(static_cast<double>(left)); },
                .at_zero = [clock = time] { clock->after(kUntilTold, [] { champion_model().ask_for_state(); }); }});
}

void SSUnopen::bind(Binder& b) {
    b.self(whole)("Label_txt1", status)("Label_txt2", waiting)("Label_left_time", time)("Label_txt4", arena_rank);
    b("Button_goGuess", go_betting)("Button_goArena", go_arena);
}

void SSUnopen::show(Over tab) {
    const ChampionState& season = champion_model().state();
    const bool closed = season.mSeasonState == SEASON_CLOSED, running = champion_model().are_rounds_on();
    const bool may_qualify = closed && tab == Over::OwnBattles;
    const int32_t rank = arena_model().get_rankId();
    status->set_text(closed ? "尚未开始" : running ? "当前未能参加比赛" : "活动即将开启");
    arena_rank->set_text("当前名次：" + (rank > 0 ? std::to_string(rank) : "暂未上榜"));
    arena_rank->set_visible(may_qualify);
    go_arena->set_visible(may_qualify);
    go_arena->on_click(leave_for_arena);
    go_betting->set_visible(running);
    waiting->set_visible(!running);
    count_down(*time, {closed ? season.mStartTime : champion_rules().first_round_at(season), champion_time_left});
}

void leave_for_arena() {
    removeChampionMain();
    removeChampionEnter();
    get_main_ctrl().onGoToMoudle(SID_SKILL);
}

Ranking last_season_ranking() {
    const ChampionRank own = champion_model().own_rank();
    Ranking ranking{.own_point = own.mWinTime, .own_rank = own.mRankNum};
    for (const ChampionRank& place : champion_model().getRankData()) {
        RankItem& entry = ranking.places.emplace_back(RankItem{.id = place.mUId, .point = place.mWinTime});
        const FriendsInfoStruct* card = player_cards().find(place.mUId);
        if (!card) continue;
        entry.strNick = card->mStrNick;
        entry.strIcon = std::to_string(card->mIcon);
        entry.strFrame = card->mFrame;
    }
    return ranking;
}
