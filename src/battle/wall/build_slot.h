#pragma once

#include "battle/wall/slot.h"

/// A tower of the wall, and the defence building on it. The tower stays through the battle, and is seen through
/// while enemies stand behind it; an empty one goes.
class QvMainBuild : public WallSlot {
public:
    QvMainBuild(QvBatMgr& manager, int32_t slot, const SlotWidgets& ui);

    void prepaire_for_battle() override;
    void stop_for_battle() override;

private:
    bool hides_enemies() const;
    void create_cpp_obj(const QvBagHERO& building, BattleWorld& world) override;
    int get_my_z(bool on_top) const override;
};
