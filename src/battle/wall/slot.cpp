#include "battle/wall/slot.h"

#include "app/shared_values.h"
#include "battle/course/recipe.h"
#include "battle/wall/editing.h"
#include "battle/wall/manager.h"
#include "battle/wall/slots.h"
#include "battle/world/world.h"
#include "player/battle_bag.h"

WallSlot::WallSlot(QvBatMgr& manager, int32_t unit_kind, int32_t slot, const SlotWidgets& ui)
    : mBatMgr(manager), ui_(ui), unit_kind_(unit_kind), mSlot(slot) {
    ui_.node->on_touch([this](const Touch& touch) { OnEvnTouch(touch); });
}

TeamMemberType WallSlot::group() const { return to_team_type(unit_kind_); }
bool WallSlot::is_mode_bat() const { return mBatMgr.get_qv_main().is_battle_mode(); }

Rect WallSlot::box_of(const Node& widget) const {
    const Vec2 corner = mBatMgr.get_qv_main().get_battle_ui().from_world(widget.to_world({0, 0}));
    return {corner.x, corner.y, widget.size().w, widget.size().h};
}

Vec2 WallSlot::centre() const {
    const Rect box = box_of(get_my_node());
    return {box.x + box.w / 2, box.y + box.h / 2};
}

Vec2 WallSlot::get_home_pos() const {
    constexpr float kFoot = 40;  // above the slot's lower edge
    return {centre().x, box_of(get_my_node()).y + kFoot};
}

// Who stands in it ----------------------------------------------------------------------------------------------------

void WallSlot::init_obj_from(int64_t id) {
    BattleWorld* world = mBatMgr.get_qv_main().get_cpp_world();
    dismiss(objects_, world);
    const QvBagHERO* unit = get_battle_bag().get_bag_hero(id);
    mBagID = unit ? id : 0;
    ui_.free->set_visible(!unit && !is_mode_bat());
    show_unit(unit);
    if (unit && world) create_cpp_obj(*unit, *world);
    restack();
}

BattleObj* WallSlot::make(const QvBagHERO& unit, BattleWorld& world) {
    BattleObj* object = make_battle_unit(world, unit);
    if (object) objects_.emplace_back(object);
    return object;
}

bool WallSlot::show_enter_effect() {
    bool shown = false;
    for (const Weak<BattleObj>& object : objects_) shown |= object && object->show_join_effect();
    return shown;
}

void WallSlot::drag_cpp_top(bool top) {
    on_top_ = top;
    restack();
}

void WallSlot::restack() {
    const int z = get_my_z(on_top_);
    for (const Weak<BattleObj>& object : objects_) {
        if (object && z > 0) object->setLocalZOrder(z);
    }
}

// Under the finger ----------------------------------------------------------------------------------------------------

void WallSlot::OnEvnTouch(const Touch& touch) {
    const Node& field = mBatMgr.get_qv_main().get_battle_ui();
    if (touch.phase == TouchPhase::Began && !finger_) finger_ = touch.finger;
    if (finger_ != touch.finger) return;
    if (touch.phase == TouchPhase::Began) {
        mTch = field.from_world(touch.start);
        mbTchMv = false;
        held_ = mBagID;
    } else if (touch.phase == TouchPhase::Moved) {
        if (is_mode_bat() || !is_normal_drag()) return;
        const Vec2 finger = field.from_world(touch.now), way = finger - std::exchange(mTch, finger);
        mbTchMv = true;
        if (mBagID > 0 && mBagID == held_) mBatMgr.slots().touch_move(*this, carry(way, finger));
    } else {
        finger_.reset();
        if (mbTchMv && mBagID != held_) return mBatMgr.slots().touch_move(*this, centre());  // another stands here now
        const bool done = std::exchange(mbTchMv, false) && run_drag_swap(mTch);
        if (!done && touch.phase == TouchPhase::Ended) on_click();
    }
}

Vec2 WallSlot::carry(Vec2 way, Vec2 finger) {
    BattleObj* object = get_cpp_obj();
    if (!object) return finger;
    object->initPosition(object->getPosition() + way);
    object->setLocalZOrder(DRAG_Z_ORDER);
    return object->getPosition() + (centre() - get_home_pos());
}

void WallSlot::on_move_back() {
    if (BattleObj* object = get_cpp_obj()) object->initPosition(get_home_pos());
    restack();
}

bool WallSlot::takes_drop(Vec2 point) const {
    constexpr float kDropRadius = 130;
    return (point - centre()).length() < kDropRadius;
}

bool WallSlot::run_drag_swap(Vec2 finger) {
    on_move_back();
    mBatMgr.slots().touch_drop(*this, finger);
    return true;
}

void WallSlot::on_click() {
    if (!is_mode_bat()) mBatMgr.editing().create_unit_change(unit_kind_, mBagID, mSlot);
}
