#pragma once

#include "battle/course/course.h"

struct ScnBatCsv;

// How features start their battles. True, or a scene: it covers the screen now, and the caller may hide until its end
// callback. Otherwise nothing has opened, and the player has been told why.
//
//     QvBatArg battle{.mCopyID = site.copy, .mStageID = site.id, .mAtrCoef = site.strength};
//     if (run_copy_battle(battle, this, [this](BattleOutcome, auto&&...) { set_visible(true); }, "terri/"))
//         set_visible(false);
//
// A view that is the BattleHost may capture itself: the callback is dropped with it. `folder` is that of the waves.

/// The scene of a copy, or none.
const ScnBatCsv* copy_safe_test(const CopyBatCsv* copy);

/// On the castle's wall or with free placement, as the copy says.
bool run_copy_battle(QvBatArg battle, BattleHost* host, BattleEndCall on_end, std::string_view folder = {});
bool run_com_copy(QvBatArg battle, BattleHost* host, BattleEndCall on_end, std::string_view folder = {});
bool run_pvp_copy(QvBatArg battle, BattleHost* host, BattleEndCall on_end, std::string_view folder = {});
/// On the wall, against the caller's own waves or its boss; see `create_challenge_arg`.
bool run_challenge_battle(QvBatArg battle, BattleHost* host, BattleEndCall on_end);
/// Against a player, in the mode that the caller has set. It then gives the scene the opponent.
BattleCourse* run_pvp_battle(QvBatArg battle, BattleHost* host, BattleEndCall on_end);
/// No fight: the player places those who defend him, in an arena or in the tournament.
bool edit_copy_Team(QvBatArg battle, BattleHost* host, BattleEndCall on_end);
bool edit_copy_Team_cp(QvBatArg battle, BattleHost* host, BattleEndCall on_end);

// For the folders that have the scenes --------------------------------------------------------------------------------

enum class BattleSceneUse { Wall, FreeCopy, FreeDuel, FreeDefence };

/// The battle is complete, and its copy has a scene.
struct BattleOrder {
    QvBatArg battle;
    const CopyBatCsv& copy;
    BattleHost* host;
    BattleEndCall on_end;
};
/// Each of them says once, at the start, how its scene is made.
void add_battle_scene(BattleSceneUse use, std::function<Owned<BattleCourse>(BattleOrder)> make);
