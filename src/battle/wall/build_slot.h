#pragma once

#include "battle/wall/slot.h"

/// A tower of the wall, and the defence building on it. The tower stays through the battle; an empty one goes.
class QvMainBuild : public WallSlot {
public:
    QvMainBuild(QvBatMgr& manager, int32_t slot, const SlotWidgets& ui);

    void prepaire_for_battle() override { get_my_node().set_visible(get_bag_id() > 0); }

private:
    void create_cpp_obj(QvBagHERO& building, BattleWorld& world) override;
    int get_my_z(bool on_top) const override;
};
