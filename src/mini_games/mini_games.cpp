#include "mini_games/mini_games.h"

#include <algorithm>

#include "app/on_message.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/points.h"
#include "common/hub/questions.h"
#include "common/popups/in_turn.h"
#include "mini_games/game_data.h"
#include "mini_games/open_games.h"
#include "mini_games/play/game_view.h"
#include "mini_games/popups/popups.h"
#include "tables/mini_games/ids.h"
#include "tables/mini_games/pools.h"

void add_mini_games() {
    hear_in_world([](QvMsgNode& world) { get_game_data_mgr().hear(world); });
    on_game_world([](BaseNode& games) {
        on_message(games, [](const JexIlluResultMsgAck& result) { show_game_result(result); });
    });
    keep_known(JexMygameGetInfo{}, {.at_start = 0.35, .on_new_day = true});
    keep_known(JexGetIlluListMsg{}, {.at_start = 0.35, .on_new_day = true});
    get_main_ctrl().add(SID_MYGAME, [](const OpenRequest& request) {
        if (request.page == kAlbumPage || request.subject == 0) return show_card_album();
        show_game_challenge(static_cast<int32_t>(request.subject));
    });
    GAME_IS_PLAYED.answer([] {
        const auto is_game = [](const BaseView* view) { return dynamic_cast<const GameView*>(view) != nullptr; };
        return std::ranges::any_of(windows_over_hall(), is_game);
    });
    for (int32_t kind = GT_ALL + GP_OFF; kind <= GT_INN + GP_OFF; ++kind) {
        point_keepers()[kind].state = [kind](int32_t) { return get_game_data_mgr().getPointData(kind); };
    }
}
