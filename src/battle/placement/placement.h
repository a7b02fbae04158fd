#pragma once

#include <optional>
#include <vector>

#include "battle/course/course.h"

class PlacementScene;
struct QvBagHERO;
struct QvPlayerTeam;

// The battle in which units are placed freely. The functions of battle/course/entry.h open it:
//
//     // A duel. The opponent comes from `opponent_collector().fetch`, or from `init_robot_player`.
//     QvBatArg duel{.mCopyID = BAT_KND_PvP1, .mBatMode = BMODE_PvP1, .mbPlyPK = true};
//     if (PlacementScene* scene = get_pvp_scene(run_pvp_battle(duel, this, back))) {
//         scene->hide_pause_button();
//         scene->set_pk_player(opponent);
//         scene->init_pk_player();
//     }
//
// With `mbGodMod` the same only shows his defence. `edit_copy_Team` edits the player's own, and `run_pvp_copy` leads
// against waves. The scene tells the server whom the player meets in an arena; its caller needs no `mStarArg` there.

void add_battle_placement();

/// A caller who lends units, or carries wounds from one battle to the next. All of it is optional.
class PlacementHost : public BattleHost {
public:
    /// The player's castle is in the world, and not initialised yet: at the set-up and at every start.
    virtual void apply_castle_props(BattleWorld&) {}
    /// In place of the store's units of a kind.
    virtual std::optional<std::vector<const QvBagHERO*>> on_pvp_editor_units(int32_t /*kind*/) { return {}; }
    /// Asked before the store. The scene keeps ids only, and asks again whenever it needs the unit.
    virtual const QvBagHERO* on_pvp_get_unit(int64_t /*unit*/) { return nullptr; }
    /// What is left of a hero's life, from 0 to 1. With 0 it has fallen, and can't be placed.
    virtual std::optional<double> get_per_hp(int64_t /*unit*/) { return {}; }

    virtual void on_pvp_battle_start(PlacementScene&) {}  // the world runs; also after a replay
    /// The field is as the last blow left it, and the server hasn't been told yet.
    virtual void on_pvp_battle_finish(BattleOutcome, PlacementScene&) {}

protected:
    ~PlacementHost() = default;
};

/// One of the player's units that went into the battle.
struct BattleMember {
    int64_t mDbID = 0;
    int32_t mCfgID = 0;
    std::vector<int32_t> mCppIDs;  // for `get_battle_obj`, which has none for those who have fallen and gone
};

/// What a caller may do with the scene.
class PlacementScene : public BattleCourse {
public:
    virtual void hide_pause_button() = 0;  // so it can be neither left nor begun anew
    virtual void set_pk_player(QvPlayerTeam opponent) = 0;
    virtual void init_pk_player() = 0;  // he takes the field

    virtual const QvPlayerTeam* get_pk_player() const = 0;
    virtual const QvBatTeam& get_my_pvp_team() const = 0;                    // as it was last saved
    virtual std::vector<BattleMember> get_bat_mbrs(int32_t kind) const = 0;  // OBJT_*; from the start on

protected:
    using BattleCourse::BattleCourse;
};

inline PlacementScene* get_pvp_scene(BattleCourse* battle) { return dynamic_cast<PlacementScene*>(battle); }
