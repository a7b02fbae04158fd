// The battle in which units are placed freely, in each of its uses.

#include "battle/placement/placement.h"

#include "battle/course/entry.h"
#include "battle/course/opponent.h"
#include "battle/course/result.h"
#include "battle/world/world.h"
#include "engine/stage.h"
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
    if (const auto* person = find_person(stand_in().account, him.mPlyID)) him.set_pk_team_power(person->mPower);
    return him;
}

/// Somebody under the finger, as far as the editor.
void lift(const std::string& unit) {
    const Node& handle = need<>(unit);
    const Vec2 from = handle.to_world({handle.size().w / 2, handle.size().h / 2});
    const Vec2 to = from + Vec2{60, 420} * screen().scale;
    stage().finger_down(0, from);
    pass(0.1);
    for (const float part : {0.5f, 1.f}) stage().finger_move(0, from + (to - from) * part), pass(0.1);
    take_picture("placement_held");
    stage().finger_up(0, to);
    pass(2);
}

void edit_defence() {
    edit_copy_Team({.mCopyID = BAT_KND_PvP1}, nullptr, {});
    pass(0.6);
    take_picture("placement_defence_heroes");
    const QvBatTeam* team = get_battle_bag().get_defence_team(BAT_KND_PvP1);
    lift("placed_" + std::to_string(team && !team->mHero.empty() ? team->mHero.begin()->second.mDbID : 0));
    tap("tabs/@远征军");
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
    if (BattleWorld* battle = GetBattleWorld("BatPvP")) battle->set_fast_mode(8);
    const auto& course = need<BattleCourse>("mainpvp");
    wait_until([&] { return course.phase() == BattlePhase::Finished; }, 60);
    pass(0.6);
    take_picture("placement_duel_won");
    wait_for("OverVictory");
    show_qvbat_players_info({.own = {.mName = get_battle_bag().mNick}, .other = {.mName = "灯塔守夜人"}});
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
        5),
};

}  // namespace
