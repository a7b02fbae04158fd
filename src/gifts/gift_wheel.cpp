#include "gifts/gift_wheel.h"

#include <algorithm>
#include <cmath>

#include "engine/action.h"

namespace {

constexpr double kTurn = 0.5;

float scale_at(float slot) { return std::clamp(0.7f + 0.05f * slot, 0.7f, 1.f); }

/// Where a slot begins, in heights of a card from the top: all cards above it, each as large as it is there.
float top_of(float slot) {
    float top = std::min(slot, 0.f) * scale_at(0);
    for (float above = 0; above < slot; ++above) top += scale_at(above) * std::min(slot - above, 1.f);
    return top;
}

}  // namespace

GiftWheel::GiftWheel(Size area, const std::function<Owned<Widget>()>& make, std::function<void(Widget&, int)> fill)
    : fill_(std::move(fill)) {
    set_size(area);
    set_touch_enabled(true);
    do {
        item_list.push_back(&add(make()));
    } while (top_of(static_cast<float>(item_list.size()) - 1) * item_list[0]->size().h < area.h);
    place_all(0);
}

void GiftWheel::place(Widget& card, float slot) const {
    const float scale = scale_at(slot);
    card.set_anchor({0.5f, 1});
    card.set_scale(scale);
    card.set_position({size().w / 2, size().h - top_of(slot) * card.size().h});
    card.set_z(static_cast<int>(slot) + 2);
}

/// The last card comes in from below when the others move up, and from above when they move down.
void GiftWheel::place_all(float shift) {
    const int last = static_cast<int>(item_list.size()) - 1;
    for (int i = 0; i < last; ++i) place(*item_list[static_cast<size_t>(i)], static_cast<float>(i) + shift);
    place(*item_list.back(), shift > 0 ? shift - 1 : static_cast<float>(last) + shift);
}

/// The last card holds the entry before the first while the others move down.
void GiftWheel::fill(int slot) {
    const bool enters_above = turns_ < 0 && slot == static_cast<int>(item_list.size()) - 1;
    const int entry = first_idx + (enters_above ? entries_ - 1 : slot);
    if (entries_ > 0) fill_(*item_list[static_cast<size_t>(slot)], entry % entries_);
}
void GiftWheel::fill_all() {
    for (int slot = 0; slot < static_cast<int>(item_list.size()); ++slot) fill(slot);
}

void GiftWheel::set_count(int entries) {
    entries_ = entries;
    first_idx = entries > 0 ? first_idx % entries : 0;
    fill_all();
}
void GiftWheel::to_start() {
    stop_actions();  // it may have been left while it turned
    turns_ = 0;
    place_all(0);
    first_idx = 0;
    fill_all();
}

void GiftWheel::turn(int by) {
    if (turns() || entries_ == 0) return;
    turns_ = by;
    fill(static_cast<int>(item_list.size()) - 1);
    run(sequence(
        {ease_sine_out(change(kTurn, [this, by](Node&, float part) { place_all(-static_cast<float>(by) * part); })),
         call([this, by] {
             turns_ = 0;
             first_idx = entries_ > 0 ? (first_idx + by + entries_) % entries_ : 0;
             if (by > 0) {
                 std::ranges::rotate(item_list, item_list.begin() + 1);
             } else {
                 std::ranges::rotate(item_list, item_list.end() - 1);
             }
             place_all(0);
             fill(static_cast<int>(item_list.size()) - 1);
         })}));
}

void GiftWheel::touched(const Touch& touch) {
    if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) return;
    const float way = from_world(touch.now).y - from_world(touch.start).y;
    if (std::abs(way) >= kSwipe) turn(way > 0 ? 1 : -1);
}
