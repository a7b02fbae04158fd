#include "arena/champion/champion.h"

#include "arena/champion/model.h"
#include "arena/champion/views/views.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/likes.h"
#include "common/hub/questions.h"
#include "common/popups/in_turn.h"
#include "protocol/champion.h"
#include "tables/arena/ids.h"

namespace {

constexpr double kBeforeSeasonResult = 3;  // seconds

void watch_tournament(BaseNode& world) {
    world.hold(events().on(BET_SETTLED, [](const GuessContent& bet) {
        open_in_turn(Unasked::Result, "bet_" + std::to_string(bet.mPkId), [bet] { show_bet_result(bet); });
    }));
    world.hold(events().on(SEASON_ENDED, [&world] {
        world.after(kBeforeSeasonResult, [] { open_in_turn(Unasked::Result, "season", show_season_result); });
    }));
}

}  // namespace

void add_champion() {
    get_main_ctrl().add(SID_CHAMPION, [](const OpenRequest&) { createChampionEnter(); });
    get_main_ctrl().add(SID_KING, [](const OpenRequest&) { createSSEnter(); });
    CHAMPION_LIKES_LEFT.answer([] { return champion_model().likes_left(); });
    hear_in_world([](QvMsgNode& world) { champion_model().hear(world); });
    on_game_world(watch_tournament);
    keep_known(JexMsg_C2S_1147{}, {.at_start = 0.32, .on_new_day = true});
}
