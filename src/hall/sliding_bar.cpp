#include "hall/sliding_bar.h"

#include "engine/action.h"

namespace {
constexpr std::string_view kLock = "TchLockUI";
}

void add_move_touch_lock(Node& node, bool locked) {
    Node* lock = node.child(kLock);
    if (!locked && lock) lock->remove();
    if (!locked || lock) return;
    auto& added = node.add(make_node<Widget>(), 99999);
    added.set_name(kLock);
    added.set_size(node.size());
    added.set_touch_enabled(true);
}

bool SlidingBar::at_rest() const { return visible() && !child(kLock); }

void SlidingBar::rest_at(Vec2 place) {
    rest_ = place;
    set_position(place);
}

Vec2 SlidingBar::middle_of(const Node& part) const {
    const Vec2 on_bar = from_world(part.to_world({part.size().w / 2, part.size().h / 2}));
    return transform()(on_bar) - position() + rest_;
}

double SlidingBar::move_self_in(bool move_in, bool shown) {
    constexpr double kSeconds = 0.5;
    constexpr int kSlide = 1;  // one that is under way ends where it is
    set_visible(shown);
    add_move_touch_lock(*this);
    const Vec2 out = rest_ + Vec2{way_out_.x * (size().w + margin_), way_out_.y * (size().h + margin_)};
    run(sequence({move_to(kSeconds, move_in ? rest_ : out), call([this, move_in] {
                      if (!move_in) set_visible(false);
                      add_move_touch_lock(*this, false);
                  })}),
        kSlide);
    return kSeconds;
}
