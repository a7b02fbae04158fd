#include "arena/ladder/views.h"
#include "battle/course/statistics.h"
#include "common/hub/hub.h"
#include "device/web_service.h"
#include "standin/arena/arena.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/web.h"
#include "tables/arena/ids.h"
#include "tools/tours/tour.h"

namespace {

/// Whatever day it is.
void open_on_any_day(int32_t system, int32_t page = 0) {
    get_main_ctrl().open_window(system, page);
    pass(0.5);
}

void in_arena(std::string_view button) { open_on_any_day(SID_SKILL, 1), tap(button); }
void in_score_arena(std::string_view button) { open_on_any_day(SID_SCORE, 1), tap(button); }

void open_damage() {
    std::vector<QvBatInf> own, other;
    for (int32_t i = 1; i <= 6; ++i) {
        own.push_back({.mUnitID = 10100 + i,
                       .mUnitLv = 40,
                       .mColor = i,
                       .mfPer = 3300.0 - 470 * i,
                       .mComDmg = 99000.0 - 14100 * i});
        other.push_back({.mUnitID = 10400 + i,
                         .mUnitLv = 38,
                         .mColor = 3,
                         .mfPer = 2700.0 - 300 * i,
                         .mComDmg = 54000.0 - 6000 * i});
    }
    const WebService web(stand_in().account);
    web_identity().report_url = web.address();
    web_identity().sign_key = WebService::sign_key();
    post_battle_detail(77, battle_inf_json(own), battle_inf_json(other));
    wait_until([&] { return !web.last_report().empty(); });
    createPVPHurtView({.mBatId = 77,
                       .mTargetId = 11000140,
                       .jsonStr = R"({"winner": 11000001, "level": {"11000001": 60, "11000140": 58}})",
                       .mTgName = "灯塔守夜人",
                       .mTgHead = "10401"});
    wait_for("Panel_34/row1");
}

void open_tournament(int32_t phase) {
    Tournament& cup = stand_in().account.of<Tournament>();
    cup.favourites_win = true;
    const ChampionState& season = cup.state;
    if (season.mSeasonId == 0 || season.mMatchRate != std::max(phase - 1, 0)) begin_tournament(stand_in(), phase);
    open_on_any_day(SID_CHAMPION);
}

void in_tournament(int32_t phase, std::string_view button) {
    open_tournament(phase);
    tap("Button_enter");
    pass(0.3);
    tap(button);
}

void bet_and_wait() {
    in_tournament(4, "tabs/@竞猜");
    tap("Button_left");
    take_picture("champion_bet");
    tap("Button_bet");
    take_picture("champion_backed");
    pass_time(stand_in(), 40 * 60);
    wait_for("Label_result");
    pass(0.5);
    take_picture("champion_bet_result");
    tap_outside();
    tap("Button_myGuess");
}

const bool arena_visits[] = {
    tour.visit("arena_entry", [] { open_system(SID_SKILL); }),
    tour.visit("arena_opponents", [] { open_on_any_day(SID_SKILL, 1); }),
    tour.visit("arena_tickets", [] { in_arena("tickets/btn_more"); }),
    tour.visit("arena_ranking", [] { in_arena("Button_27"); }),
    tour.visit("arena_rewards", [] { in_arena("Button_27_0"); }),
    tour.visit("arena_records", [] { in_arena("Button_23"); }),
    tour.visit("arena_damage", open_damage),
    tour.visit("arena_score_entry", [] { open_on_any_day(SID_SCORE); }),
    tour.visit("arena_score", [] { open_on_any_day(SID_SCORE, 1); }),
    tour.visit(
        "arena_score_match", [] { in_score_arena("match"); }, 0.5),
    tour.visit(
        "arena_score_matched", [] { in_score_arena("match"); }, 1.9),
    tour.visit("arena_score_ranking", [] { in_score_arena("rank"); }),
    tour.visit("arena_score_stages", [] { in_score_arena("Button_60"); }),
    tour.visit("arena_score_heroes", [] { in_score_arena("heroScBtn"); }),

    tour.visit("champion_entry", [] { open_tournament(0); }),
    tour.visit("champion_rules",
               [] {
                   open_tournament(0), tap("btn_help"), tap("tabs/@赛程");
                   take_picture("champion_rules_rounds");
                   tap("tabs/@竞猜");
                   take_picture("champion_rules_bets");
                   tap("tabs/@参赛");
               }),
    tour.visit("champion_unopened", [] { in_tournament(0, "tabs/@我的比赛"); }),
    tour.visit("champion_ranking", [] { in_tournament(0, "Button_rank"); }),
    tour.visit("champion_rewards", [] { in_tournament(0, "Button_reward"); }),
    tour.visit("champion_own", [] { in_tournament(2, "tabs/@我的比赛"); }),
    tour.visit("champion_group",
               [] {
                   in_tournament(4, "tabs/@64强赛"), tap("Button_result1");
                   take_picture("champion_review");
                   tap_outside();
               }),
    tour.visit("champion_reports", [] { in_tournament(4, "Button_report"); }),
    tour.visit(
        "champion_team", [] { in_tournament(4, "tabs/@64强赛"), tap("Panel_item1/player"); }, 2),
    tour.visit("champion_my_bets", bet_and_wait),
    tour.visit("champion_final",
               [] {
                   in_tournament(5, "tabs/@冠军赛");
                   pass_time(stand_in(), 3 * 40 * 60);
                   wait_for("Image_finish");
                   pass(0.5);
                   take_picture("champion_season");
                   tap_outside();
               }),
    tour.visit("champion_servers", [] { open_on_any_day(SID_KING); }),
};

}  // namespace
