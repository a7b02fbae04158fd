#pragma once

#include <optional>
#include <vector>

#include "battle/course/posts.h"
#include "engine/layout.h"
#include "protocol/formation.h"

class BattleObj;
class BattleWorld;
class QvBatMgr;
struct QvBagHERO;

/// What every slot has in the castle's layout.
struct SlotWidgets {
    Widget* node;
    Node* free;  // says that somebody could stand here
    Node* bkg;   // swells under what is dragged over it
    void bind(Binder& b) { b.self(node)("free", free)("bkg", bkg); }
};

/// One place of the line-up on the castle. It joins a widget, the unit that the formation puts there, and those who
/// stand for that unit in the battle. Until the battle starts a touch opens the editor, and a drag takes the unit to
/// another slot of its group.
class WallSlot {
public:
    WallSlot(QvBatMgr& manager, int32_t unit_kind, int32_t slot, const SlotWidgets& ui);
    virtual ~WallSlot() = default;

    TeamMemberType group() const;
    int32_t slot() const { return mSlot; }         // from 1
    int64_t get_bag_id() const { return mBagID; }  // 0: empty
    Widget& get_my_node() const { return *ui_.node; }
    virtual Vec2 get_home_pos() const;  // in the field, as all places here
    Vec2 centre() const;

    /// Whoever stood here goes, and this unit of the store comes; 0 or an unknown one leaves it empty.
    void init_obj_from(int64_t unit);
    virtual bool show_enter_effect();  // false: it has none of its own

    virtual void prepaire_for_battle() { get_my_node().set_visible(false); }
    virtual void stop_for_battle() { get_my_node().set_visible(true); }
    void drag_cpp_top(bool top);  // above the editor's mask, or back

    // As the target of a drag
    virtual bool takes_drop(Vec2 point) const;
    virtual void on_drop_touched(bool touched) { ui_.bkg->set_scale(touched ? 1.2f : 1); }

protected:
    virtual void create_cpp_obj(const QvBagHERO& unit, BattleWorld& world) = 0;
    virtual void show_unit(const QvBagHERO* /*unit*/) {}  // on the widget
    virtual int get_my_z(bool on_top) const = 0;          // of its figures; 0: by where they stand

    // Under the finger
    virtual bool is_normal_drag() const { return true; }
    virtual Vec2 carry(Vec2 way, Vec2 finger);  // gives the point that looks for a target
    virtual void on_move_back();
    virtual bool run_drag_swap(Vec2 finger);  // true: that was all that this touch does
    virtual void on_click();

    BattleObj* make(const QvBagHERO& unit, BattleWorld& world);  // and counts it among its own
    BattleObj* get_cpp_obj() const { return objects_.empty() ? nullptr : objects_.front().get(); }
    bool is_mode_bat() const;
    Rect box_of(const Node& widget) const;
    void restack();

    QvBatMgr& mBatMgr;

private:
    void OnEvnTouch(const Touch& touch);

    SlotWidgets ui_;
    int32_t unit_kind_, mSlot;
    int64_t mBagID = 0;
    std::vector<Weak<BattleObj>> objects_;
    std::optional<int> finger_;  // one at a time
    Vec2 mTch;                   // where it was last
    bool mbTchMv = false, on_top_ = false;
    int64_t held_ = 0;  // who stood here when it came down
};
