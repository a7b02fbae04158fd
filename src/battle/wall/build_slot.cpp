#include "battle/wall/build_slot.h"

#include "app/shared_values.h"
#include "battle/wall/manager.h"
#include "battle/world/world.h"

QvMainBuild::QvMainBuild(QvBatMgr& manager, int32_t slot, const SlotWidgets& ui)
    : WallSlot(manager, OBJT_BUILD, slot, ui) {}

void QvMainBuild::create_cpp_obj(QvBagHERO& building, BattleWorld& world) {
    constexpr int32_t kFirstPlace = 10;  // on the wall, after the heroes'
    constexpr float kLine = -20;
    BattleObj* object = make(building, world);
    if (!object) return;
    object->update_shadow_scale(0);  // its tower is its ground
    object->show_bars(false);
    object->lock_face_dir(FACE_TO_FF, slot() > MAX_BUILD / 2);
    stand_on_wall(*object, get_home_pos(), mBatMgr.get_qv_main().get_wall_y() + kLine, kFirstPlace + slot());
}

int QvMainBuild::get_my_z(bool on_top) const { return (on_top ? TOPH_Z_ORDER : MAX_Z_ORDER + 50) + slot(); }
