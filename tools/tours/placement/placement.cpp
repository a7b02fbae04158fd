// The battle in which units are placed freely, in each of its uses.

#include "battle/placement/placement.h"

#include "battle/course/entry.h"
#include "battle/course/opponent.h"
#include "battle/placement/hero_tip.h"
#include "battle/world/world.h"
#include "player/battle_bag.h"
#include "standin/neighbours.h"
#include "standin/server.h"
#include "tools/tours/tour.h"

namespace {

void meet(const QvPlayerTeam& opponent, bool watches = false) {
    const QvBatArg duel{.mCopyID = BAT_KND_PvP1, .mBatMode = BMODE_PvP1, .mbPlyPK = true, .mbGodMod = watches};
    PlacementScene* scene = get_pvp_scene(run_pvp_battle(duel, nullptr, {}));
    if (!scene) return;
    scene->hide_pause_button();
    scene->set_pk_player(opponent);
    scene->init_pk_player();
    scene->get_cpp_world()->set_seed(4);
    pass(0.6);
}

QvPlayerTeam fetched_neighbour() {
    QvPlayerTeam him;
    const auto complete = events().on(PVP_TEAM_EVENT, [&](const QvPlayerTeam& team) { him = team; });
    opponent_collector().fetch({.mUid = kFirstNeighbour + kNeighbours - 1, .mKindID = BAT_KND_PvP1});
    wait_until([&] { return him.mPlyID != 0; });
    him.set_pk_team_power(find_person(stand_in().account, him.mPlyID)->mPower);
    return him;
}

void edit_defence() {
    edit_copy_Team({.mCopyID = BAT_KND_PvP1}, nullptr, {});
    pass(0.6);
    take_picture("placement_defence_heroes");
    const int64_t hero = get_battle_bag().get_defence_team(BAT_KND_PvP1)->mHero.begin()->second.mDbID;
    drag("placed_" + std::to_string(hero), Vec2{0, 260});
    tap("tabs/@远征军");
    Node& card = find("mainpvp")->add(create_hero_tips(*get_battle_bag().get_bag_hero(hero)), 9000);
    card.set_position({30, 700});
}

void fight_duel() {
    meet(fetched_neighbour());
    take_picture("placement_duel_editor");
    tap("btnUp");
    pass(0.3);
    take_picture("placement_duel_opponent");
    tap("btnStart");
    pass(4);
    take_picture("placement_duel_fight");
    GetBattleWorld("BatPvP")->ntf_debug_finish(true);
    wait_for("OverVictory");
    pass(2);
    tap("dtBTN");
}

const bool placement_visits[] = {
    tour.visit("placement_defence", edit_defence),
    tour.visit("placement_duel", fight_duel, 2),
    tour.visit("placement_watch",
               [] {
                   QvPlayerTeam robot;
                   robot.init_robot_player(BAT_KND_PvP1, 20, 20);
                   meet(robot, true);
               }),
    tour.visit(
        "placement_waves",
        [] {
            run_pvp_copy({.mCopyID = 20200, .mStarArg = QvBatYJiStartMsgArg{1, 1, 2}}, nullptr, {});
            pass(0.6);
            tap("btnStart");
        },
        8),
};

}  // namespace
