#include "base/random.h"
#include "standin/mini_games/cards.h"
#include "standin/server.h"
#include "tables/mini_games/ids.h"
#include "tests/mini_games/player.h"
#include "tools/tours/tour.h"

namespace {

using namespace game_player;

void start_game(MiniGame game) {
    seed_random(7);
    open_system(SID_MYGAME, game);
    tap("Button_challenge");
}

void play_catch() {
    start_game(GT_DROP);
    take_picture("games_catch_ready");
    pass(3);
    for (int i = 0; i < 4; ++i) meet_next(true, false);
}

void play_find() {
    start_game(GT_FIND);
    take_picture("games_find_laid");
    const std::vector<Node*> others = find_cards(false);
    tap("Button_began");
    pass(2);
    for (const size_t wrong : {2u, 9u, 11u}) tap(*others[wrong]);
}

void play_frame() {
    start_game(GT_FRAME);
    pass(3.2);
    take_picture("games_frame_ready");
    pass(3.5);
    lay_frame(true);
}

void play_bounce() {
    start_game(GT_TTXI);
    pass(2);
    take_picture("games_bounce_ready");
    pass(5);
    take_picture("games_bounce_aim");
    tap("fire");
    pass(4);
    take_picture("games_bounce_flight");
}

void show_result() {
    stand_in().push(JexIlluResultMsgAck{.mPoints = 160,
                                        .mItemList = {{102002, 9}},
                                        .mGetList = {{680011, 3}, {680012, 1}, {680015, 4}, {680017, 2}, {680020, 1}},
                                        .mActiveList = {680015, 680017, 680020}});
    pass(2.3);
    take_picture("games_new_cards");
    tap_outside();
}

void show_gold() {
    stand_in().push(JexMygameCulScoreAck{86000, {.mDayCalc = 7, .mDayGold = 19000, .mGameType = GT_FIND, .mStat = 1}});
    pass(0.3);
    open_system(SID_MYGAME, GT_FIND);
}

const bool mini_game_visits[] = {
    tour.visit("games_challenge", [] { open_system(SID_MYGAME, GT_TTXI); }),
    tour.visit("games_challenge_gold", show_gold),
    tour.visit("games_catch", play_catch, 0.2),
    tour.visit("games_find", play_find),
    tour.visit("games_frame", play_frame),
    tour.visit("games_bounce", play_bounce, 2),
    tour.visit("games_rewards", show_result, 2.2),
    tour.visit("games_album", [] { open_system(SID_MYGAME); }),
    tour.visit("games_album_total", [] { open_system(SID_MYGAME), tap("Panel_btn/@总进度"); }),
    tour.visit("games_card", [] { open_system(SID_MYGAME), tap("Panel_1/ListView_41/#0"); }),
    tour.visit("games_card_veiled", [] { open_system(SID_MYGAME), tap("Panel_1/ListView_41/#8"); }),
};

}  // namespace
