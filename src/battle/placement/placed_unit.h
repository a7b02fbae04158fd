#pragma once

#include "battle/placement/crowd.h"
#include "battle/placement/sides.h"
#include "engine/widget.h"

class PlacementRoster;

/// One of the player's units while it is placed: its figures in the world, and the places where a finger takes it. When
/// it ends the figures stay, to fight.
class QvPvPObj {
public:
    /// None where the world can't make all of it.
    static std::unique_ptr<QvPvPObj> create(BattleWorld& world, const QvBagHERO& unit, const PlacementRoster& roster);
    QvPvPObj(const QvBagHERO& unit, UnitFigures figures);
    ~QvPvPObj();

    PlacedKey key() const { return {kind_, member_.mDbID}; }
    int32_t get_cfg_id() const { return member_.mCfgID; }
    double get_obj_power() const { return power_; }
    float army_width() const;  // 0 for the other kinds
    const std::vector<Weak<BattleObj>>& objects() const { return figures_.objects; }
    QvTeamMbr copy_to_team_mbr(int32_t slot, const PlacementGround& ground) const;

    void add_handles(Node& field, const std::function<void(const Touch&)>& touched);
    Vec2 position() const { return at_; }
    Vec2 make_flag_position() const;  // on the ground beneath it
    int get_my_z() const;
    void set_position(Vec2 place);

    enum class Grip { none, touched, dragged };
    Grip grip() const { return grip_; }
    void set_grip(Grip grip);

    void show_effect_enter(Node& field) const;
    void remove_pvp_batobj(BattleWorld& world);

    int32_t mSlot = 0;  // a building's; 0: it has none

private:
    int32_t kind_;
    QvTeamMbr member_;
    double power_;
    UnitFigures figures_;
    std::vector<Weak<Widget>> handles_;  // one for each figure
    Vec2 at_;
    Grip grip_ = Grip::none;
};
