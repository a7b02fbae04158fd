#pragma once

#include "battle/wall/slot.h"

class HeroNode;

struct TroopSlotWidgets {
    SlotWidgets slot;
    HeroNode* card;
    void bind(Binder& b);
};

/// The card of the leader or of an army in the yard. Until a battle starts they keep their posts before the wall. Then
/// the card goes, and they wait in its `ranks` as onlookers until their entry calls them through the gate.
class TroopSlot : public WallSlot {
public:
    TroopSlot(QvBatMgr& manager, int32_t unit_kind, int32_t slot, const TroopSlotWidgets& ui, const Node& ranks);

    Vec2 get_home_pos() const override { return centre(); }
    bool show_enter_effect() override;
    bool takes_drop(Vec2 point) const override;
    void on_drop_touched(bool touched) override { ui_.slot.bkg->set_scale(touched ? 1.1f : 1); }

private:
    bool leads() const { return group() == TEAM_TYPE_LEAD; }
    void create_cpp_obj(const QvBagHERO& unit, BattleWorld& world) override;
    void show_unit(const QvBagHERO* unit) override;
    int get_my_z(bool) const override { return 0; }
    bool is_normal_drag() const override { return !leads(); }
    Vec2 carry(Vec2 way, Vec2 finger) override;
    void on_move_back() override;

    Vec2 post_of(int32_t member, int32_t count) const;

    TroopSlotWidgets ui_;
    const Node& ranks_;
    Weak<HeroNode> carried_;  // the card's double, on the finger
};

/// Where so many soldiers stand in a box, the rear rank first. There are ten places at most.
std::vector<Vec2> update_slot_position(int32_t count, const Rect& box);
