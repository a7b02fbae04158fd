#pragma once

#include <map>
#include <memory>
#include <vector>

#include "battle/wall/archers.h"
#include "battle/wall/slot.h"

class QvMainHero;

/// All places of the player's castle, in its field: the wall's six, four towers, the cards in the yard, the archers'
/// ranks. It finds them by group and number, lifts a group above the editor's mask, and finds a drag its target.
class WallSlots {
public:
    explicit WallSlots(QvBatMgr& manager);
    ~WallSlots();

    WallSlot* at(TeamMemberType group, int32_t slot) const;  // none for one that the castle doesn't have
    const std::vector<std::unique_ptr<WallSlot>>& all() const { return slots_; }
    const std::vector<QvMainHero*>& heroes() const { return heroes_; }
    WallArchers& archers() { return archers_; }

    void show_group(TeamMemberType group, bool show);
    void show_castle_age(int32_t level);  // the towers are built of the bricks of the castle's stage
    void lift(TeamMemberType group);      // and puts all others back

    void touch_move(const WallSlot& dragged, Vec2 point);  // marks the slot that would take it
    bool touch_drop(const WallSlot& dragged, Vec2 point);  // true when the two have changed places

private:
    WallSlot* get_on_touch(const WallSlot& dragged, Vec2 point) const;

    QvBatMgr& manager_;
    Weak<Node> castle_;
    std::map<TeamMemberType, Weak<Node>> panels_;  // each holds a group's widgets
    std::vector<std::unique_ptr<WallSlot>> slots_;
    std::vector<QvMainHero*> heroes_;
    WallArchers archers_;
};
