#include "battle/placement/crowd.h"

#include "base/random.h"
#include "battle/placement/borders.h"
#include "battle/placement/ground.h"

namespace {

constexpr Size kShadow{100, 64};  // of a hero or leader, round its feet
constexpr float kArmyDepth = 60;
constexpr float kPushSpeed = 100;  // units a second

/// Boxes that only touch don't.
bool overlap(const Rect& a, const Rect& b) {
    const Rect both = a.meet(b);
    return both.w > 0 && both.h > 0;
}

bool lies_in(const Rect& box, const Rect& room) {
    return box.x >= room.x && box.y >= room.y && right_of(box) <= right_of(room) && top_of(box) <= top_of(room);
}

Rect moved_to(Rect box, Vec2 corner) { return {corner.x, corner.y, box.w, box.h}; }

}  // namespace

// Boxes ---------------------------------------------------------------------------------------------------------------

Rect PlacementCrowd::Body::hit_box() const {
    const Vec2 middle = is_free_push() ? at + PlacementGround::kFeet : at;
    const Size size = is_free_push() ? kShadow : Size{army_width, kArmyDepth};
    return {middle.x - size.w / 2, middle.y - size.h / 2, size.w, size.h};
}

Rect PlacementCrowd::Body::bound_box(Vec2 place) const {
    const Rect hit = Body{place, army_width}.hit_box();
    const float height = is_free_push() ? PlacementGround::kUnitBox.h + 2 * (place.y - hit.y) : hit.h + 60;
    return {hit.x, hit.y, hit.w, height};
}

void PlacementCrowd::Body::stop_push_move() {
    mMvDir.reset();
    mbLock = false;
}

std::vector<PlacementCrowd::Body*> PlacementCrowd::get_objs_rect(const Rect& box, const Body& skipped) {
    std::vector<Body*> hits;
    for (auto& [who, body] : bodies_) {
        if (&body != &skipped && overlap(box, body.hit_box())) hits.push_back(&body);
    }
    return hits;
}

// The borders ---------------------------------------------------------------------------------------------------------

float PlacementCrowd::get_left_x(const Body& body) const { return room_.x + body.army_width / 2; }

float PlacementCrowd::get_right_x(const Body& body) const {
    return right_of(room_) - (body.is_free_push() ? kShadow.w : body.army_width / 2);
}

float PlacementCrowd::get_bottom_y(const Body& body) const {
    return room_.y + body.bound_box(body.at).h * (body.is_free_push() ? 0.3f : 0.5f);
}

void PlacementCrowd::try_check_bound_position(Body& body) const {
    const Rect box = body.bound_box(body.at);
    if (box.x < room_.x) body.at.x = get_left_x(body);
    if (right_of(box) > right_of(room_)) body.at.x = get_right_x(body);
    if (box.y < room_.y) body.at.y = get_bottom_y(body);
    if (top_of(box) > top_of(room_)) body.at.y = top_of(room_) - box.h;
}

// Coming --------------------------------------------------------------------------------------------------------------

void PlacementCrowd::add(PlacedKey who, Vec2 place, float army_width) { bodies_[who] = {place, army_width}; }

Vec2 PlacementCrowd::rand_place_position() const {
    constexpr float kInside = 90;
    const auto any = [](float from, float length) {
        const auto reach = static_cast<int64_t>(std::max(length / 2 - kInside, 0.f));
        return from + length / 2 + static_cast<float>(LCRandAB(-reach, reach));
    };
    for (int tries = 0;; ++tries) {
        const Vec2 place{any(room_.x, room_.w), any(room_.y, room_.h)};
        const Rect box{place.x, place.y, PlacementGround::kUnitBox.w, PlacementGround::kUnitBox.h};
        const auto in_the_way = [&](const auto& other) {
            return other.second.is_free_push() && overlap(box, other.second.hit_box());
        };
        if (tries == 10 || (lies_in(box, room_) && std::ranges::none_of(bodies_, in_the_way))) return place;
    }
}

bool PlacementCrowd::hides_somebody(const Body& body) {
    constexpr float kHeads = 60;  // above the feet of whoever stands behind
    const Rect box = body.hit_box();
    return !get_objs_rect({box.x, box.y - kHeads, box.w, box.h + 2 * kHeads}, body).empty();
}

void PlacementCrowd::try_check_place_position(PlacedKey who, bool at_ease) {
    Body& body = bodies_.at(who);
    std::optional<Vec2> tight;  // room enough, though not to be seen
    try_check_bound_position(body);
    for (int tries = 0; tries < 20; ++tries) {
        if (get_hit_objs(body).empty()) {
            if (!at_ease || !hides_somebody(body)) return;
            tight = body.at;
        }
        body.at = rand_place_position();
        try_check_bound_position(body);
    }
    if (tight && !get_hit_objs(body).empty()) body.at = *tight;
}

// Shoving -------------------------------------------------------------------------------------------------------------

void PlacementCrowd::grab(PlacedKey who) {
    Body& body = bodies_.at(who);
    body.stop_push_move();
    body.held = true;
    if (body.is_free_push()) reset_push_lock();
}

void PlacementCrowd::release(PlacedKey who, bool dragged) {
    Body& body = bodies_.at(who);
    body.held = false;
    if (!dragged) return;
    try_check_bound_position(body);
    try_check_push_others(true, body);
}

void PlacementCrowd::try_check_push_others(bool lock, Body& body) {
    const std::vector<Body*> hits = get_hit_objs(body);
    if (hits.empty()) return body.stop_push_move();
    body.mbLock |= lock;
    for (Body* hit : hits) {
        if (!hit->mbLock && !hit->held) start_push_move(*hit, make_push_dir(*hit, body));
    }
}

Vec2 PlacementCrowd::make_push_dir(const Body& pushed, const Body& pusher) const {
    constexpr float kNear = 5;
    const Rect box = pushed.bound_box(pushed.at);
    const Vec2 away = pushed.at - pusher.at;
    if (box.x - kNear < room_.x || right_of(box) + kNear > right_of(room_)) return {0, away.y > 0 ? 1.f : -1.f};
    if (box.y - kNear < room_.y || top_of(box) + kNear > top_of(room_)) return {away.x > 0 ? 1.f : -1.f, 0};
    if (pushed.is_free_push() && pusher.is_free_push() && away.length() > 0) return away * (1 / away.length());
    return {0, away.y >= 0 ? 1.f : -1.f};
}

void PlacementCrowd::start_push_move(Body& body, Vec2 direction) {
    const Vec2 nudged = body.at + direction * 3;
    if (lies_in(moved_to(body.bound_box(body.at), nudged), room_) &&
        get_objs_rect(moved_to(body.hit_box(), nudged), body).empty())
        body.at = nudged;
    body.mMvDir = direction;
}

/// Whether somebody overlaps it from behind.
bool PlacementCrowd::is_pressed(const Body& body) {
    return std::ranges::any_of(get_hit_objs(body), [&](const Body* hit) {
        const Vec2 ahead = body.at - hit->at;
        return ahead.x * body.mMvDir->x > 0 || ahead.y * body.mMvDir->y > 0 || ahead == Vec2{};
    });
}

/// At a border it turns towards that border's middle.
void PlacementCrowd::glide(Body& body, Vec2 wanted) const {
    const Vec2 way = *body.mMvDir, middle{room_.x + room_.w / 2, room_.y + room_.h / 2};
    const Rect box = body.bound_box(wanted);
    const auto along_side = [&] { body.mMvDir = Vec2{0, wanted.y > middle.y ? -1.f : 1.f}; };
    const auto along_end = [&] { body.mMvDir = Vec2{wanted.x > middle.x ? -1.f : 1.f, 0}; };
    if (box.x < room_.x) {
        wanted.x = get_left_x(body);
        if (way.x < 0) along_side();
    }
    if (right_of(box) > right_of(room_)) {
        wanted.x = get_right_x(body);
        if (way.x > 0) along_side();
    }
    if (box.y < room_.y) {
        wanted.y = way.y < 0 ? body.at.y : get_bottom_y(body);
        if (way.y < 0) along_end();
    }
    if (top_of(box) > top_of(room_)) {
        wanted.y = body.at.y;
        if (way.y > 0) along_end();
    }
    body.at = wanted;
}

void PlacementCrowd::update_push_move(float seconds) {
    for (auto& [who, body] : bodies_) {
        if (!body.mMvDir) continue;
        if (!is_pressed(body)) {
            body.stop_push_move();
            continue;
        }
        glide(body, body.at + *body.mMvDir * (seconds * kPushSpeed));
        try_check_push_others(false, body);
    }
    if (!is_push_moving()) reset_push_lock();
}

bool PlacementCrowd::is_push_moving() const {
    return std::ranges::any_of(bodies_, [](const auto& entry) { return entry.second.mMvDir.has_value(); });
}

void PlacementCrowd::reset_push_lock() {
    for (auto& [who, body] : bodies_) body.mbLock = false;
}

void PlacementCrowd::stop_all_push_move() {
    for (auto& [who, body] : bodies_) body.stop_push_move();
}
