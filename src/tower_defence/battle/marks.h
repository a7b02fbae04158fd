#pragma once

#include "engine/node.h"
#include "tower_defence/battle/rules.h"

class Image;
class Skeleton;

/// A short dip in size; for ever, or once and then the node goes.
void add_td_scale_action(Node& node, bool repeat);

/// A picture whose middle stands on a place of its parent.
Image& put_td_picture(Node& parent, const std::string& path, Vec2 place, int z = 0);
/// A ring on the ground around a node's place.
Image& put_td_ring(Node& parent, float radius, Color colour);

/// What the map shows of the player's hand: where the finger is, whether that place will do, and where the leader goes.
class TdMarks {
public:
    explicit TdMarks(Node& field);
    void clear();

    /// Under the finger: a ring for what covers an area, else a plain sign.
    void show_safe_rang(Vec2 place, bool allowed, bool ring);
    void hide_safe_rang() { marker_.set_visible(false); }

    void show_touch_flag(TdMark mark, Vec2 place);
    void show_move_target(Vec2 place);
    void remove_move_target();
    void show_grave(Vec2 place);
    void remove_grave();

    /// The soldiers who would come.
    void show_drag_role(Vec2 place, float opacity, int32_t unit);
    void remove_drag_role();

    void show_add_golds_eff(int32_t gold, Vec2 place);

private:
    Node& field_;
    Node& marker_;
    Image &allowed_, &refused_;
    Skeleton& ring_;
    Weak<> touch_flag_, grave_, soldiers_;
    Weak<Skeleton> move_flag_;
};

inline constexpr Vec2 kTdArmyOffsets[] = {{0, 30}, {-30, -30}, {30, -30}};
