#include "battle/wall/build_slot.h"

#include "app/shared_values.h"
#include "battle/wall/manager.h"
#include "battle/world/world.h"
#include "engine/action.h"

QvMainBuild::QvMainBuild(QvBatMgr& manager, int32_t slot, const SlotWidgets& ui)
    : WallSlot(manager, OBJT_BUILD, slot, ui) {}

void QvMainBuild::create_cpp_obj(const QvBagHERO& building, BattleWorld& world) {
    constexpr int32_t kFirstPlace = 10;  // on the wall, after the heroes'
    constexpr float kLine = -20;
    BattleObj* object = make(building, world);
    if (!object) return;
    object->update_shadow_scale(0);  // its tower is its ground
    object->show_bars(false);
    object->lock_face_dir(FACE_TO_FF, slot() > MAX_BUILD / 2);
    stand_on_wall(*object, get_home_pos(), mBatMgr.get_qv_main().get_wall_y() + kLine, kFirstPlace + slot());
}

void QvMainBuild::prepaire_for_battle() {
    constexpr double kLooksEvery = 0.25;  // seconds
    Node& tower = get_my_node();
    tower.set_visible(get_bag_id() > 0);
    tower.every(
        kLooksEvery, [this, &tower](double) { tower.run(fade_to(kLooksEvery, hides_enemies() ? 0.6f : 1), 1); },
        "look");
}

void QvMainBuild::stop_for_battle() {
    get_my_node().stop_timer("look");
    get_my_node().stop_actions();
    get_my_node().set_opacity(1);
    WallSlot::stop_for_battle();
}

bool QvMainBuild::hides_enemies() const {
    constexpr float kHalfWidth = 70;
    BattleWorld* world = mBatMgr.get_qv_main().get_cpp_world();
    if (!world || world->is_world_stop()) return false;
    const Vec2 top = get_home_pos();
    const BattleField& field = world->sim().field;
    return std::any_of(field.fighters.begin(), field.fighters.begin() + field.used, [top](const Fighter& one) {
        return one.fights() && one.side == FOE_SIDE && one.at.y < top.y && std::abs(one.at.x - top.x) < kHalfWidth;
    });
}

int QvMainBuild::get_my_z(bool on_top) const { return (on_top ? TOPH_Z_ORDER : MAX_Z_ORDER + 50) + slot(); }
