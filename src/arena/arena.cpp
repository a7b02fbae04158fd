#include "arena/arena.h"

#include "arena/champion/champion.h"
#include "arena/ladder/duel.h"
#include "arena/ladder/records.h"
#include "arena/ladder/views.h"
#include "arena/normal/model.h"
#include "arena/normal/views.h"
#include "arena/score/model.h"
#include "arena/score/views.h"
#include "battle/course/opponent.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/points.h"
#include "player/events.h"
#include "player/hand_downs.h"
#include "social/card/player_card.h"
#include "tables/arena/ids.h"
#include "tables/robot/robot.h"

namespace {

constexpr int32_t ARENA_NOR = 1, SCORE_NOR = 1;  // the pages behind the two entry lists

std::optional<RobotTeam> team_on_card(int32_t robot) {
    const QvRobotDT* row = get_robot_data(robot);
    if (!row) return {};
    return RobotTeam{row->mRobPower, make_bag_robot_heros(*row)};
}

void after_a_duel() {
    arena_model().sendABriefReq();
    arena_model().sendArenaReq();
    score_model().sendBriefReq();
    score_model().sendSCPVPReq();
    show_arena_views(true);
}

}  // namespace

void add_arena() {
    get_main_ctrl().add(SID_SKILL, [](const OpenRequest& request) {
        if (request.page == ARENA_NOR) {
            createArenaViewN();
        } else {
            create_arena_entry(BAT_KND_PvP1);
        }
    });
    get_main_ctrl().add(SID_SCORE, [](const OpenRequest& request) {
        if (request.page == SCORE_NOR) {
            createArenaViewSc();
        } else {
            create_arena_entry(BAT_SKND_PvP1);
        }
    });
    point_keepers()[PKIND_ARENA] = {.state = [](int32_t chest) { return arena_model().getBoxDataById(chest); }};
    HERO_POINT_BY_CFG_ID.answer([](int32_t unit) { return score_model().getHeroPointByCfgID(unit).value_or(0); });
    set_robot_teams(team_on_card);

    hear_in_world([](QvMsgNode& world) {
        arena_model().hear(world);
        score_model().hear(world);
        arena_records().hear(world);
        arena_duels().hear(world);
    });
    on_game_world([](BaseNode& arenas) { arenas.hold(events().on(PVP_BATTLE_END, after_a_duel)); });
    add_champion();
}
