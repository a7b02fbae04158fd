#pragma once

#include <compare>
#include <map>
#include <optional>
#include <vector>

#include "engine/geometry.h"

/// One of the player's units on the field. In this order they are looked at and saved.
struct PlacedKey {
    int32_t kind = 0;  // OBJT_*
    int64_t unit = 0;
    auto operator<=>(const PlacedKey&) const = default;
};

/// Heroes, leader and armies as boxes in the player's rectangle: they stay inside it, and who is dropped onto others
/// shoves them aside. They glide, turn along the borders and shove their own neighbours until nobody presses.
class PlacementCrowd {
public:
    explicit PlacementCrowd(Rect room) : room_(room) {}

    /// A hero's or leader's place is the lower-left corner of its box, an army's its middle. It is taken as it is.
    void add(PlacedKey who, Vec2 place, float army_width = 0);
    void remove(PlacedKey who) { bodies_.erase(who); }
    bool has(PlacedKey who) const { return bodies_.contains(who); }
    Vec2 position(PlacedKey who) const { return bodies_.at(who).at; }
    Rect get_hit_bbx(PlacedKey who) const { return bodies_.at(who).hit_box(); }

    Vec2 rand_place_position() const;  // free of heroes and leaders, where ten tries find such a place
    /// A newcomer looks for room where he overlaps somebody; with `at_ease` also where one would hide the other.
    void try_check_place_position(PlacedKey who, bool at_ease = false);

    // Under the finger
    void grab(PlacedKey who);  // nobody shoves it while it is held
    void move(PlacedKey who, Vec2 way) { bodies_.at(who).at = position(who) + way; }
    void release(PlacedKey who, bool dragged);

    void update_push_move(float seconds);
    bool is_push_moving() const;
    void stop_all_push_move();

private:
    struct Body {
        Vec2 at;
        float army_width = 0;
        bool held = false, mbLock = false;  // a lock keeps those whom it shoves from shoving back
        std::optional<Vec2> mMvDir;         // while it glides

        bool is_free_push() const { return army_width == 0; }  // armies only go up and down
        Rect hit_box() const;
        Rect bound_box(Vec2 place) const;
        void stop_push_move();
    };

    std::vector<Body*> get_objs_rect(const Rect& box, const Body& skipped);
    std::vector<Body*> get_hit_objs(const Body& body) { return get_objs_rect(body.hit_box(), body); }
    bool hides_somebody(const Body& body);
    void reset_push_lock();

    float get_left_x(const Body& body) const;
    float get_right_x(const Body& body) const;
    float get_bottom_y(const Body& body) const;
    void try_check_bound_position(Body& body) const;

    void try_check_push_others(bool lock, Body& body);
    Vec2 make_push_dir(const Body& pushed, const Body& pusher) const;
    void start_push_move(Body& body, Vec2 direction);
    bool is_pressed(const Body& body);
    void glide(Body& body, Vec2 wanted) const;

    Rect room_;
    std::map<PlacedKey, Body> bodies_;
};
