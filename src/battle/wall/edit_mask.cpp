#include "battle/wall/edit_mask.h"

#include <algorithm>

#include "app/shared_values.h"
#include "common/hub/game_world.h"
#include "engine/canvas.h"

namespace {

constexpr Color kMaskShade = Color::hex(0x0d0716, 150);

void call_at_still_touch(Widget& mask, std::function<void()> close) {
    mask.on_touch([close = std::move(close), moved = std::make_shared<bool>()](const Touch& touch) {
        if (touch.phase == TouchPhase::Ended && !*moved) return close();
        *moved = touch.phase == TouchPhase::Moved;
    });
}

/// The hall's bars lie above all of its tabs, so they have a piece of the mask to themselves. The solid ones are
/// shaded; the menus at the sides, through which the field is seen, fade.
class BarsMask : public Widget {
public:
    explicit BarsMask(const Node& hall) : hall_(hall) { fade_menus(0.3f); }
    void onCleanup() override { fade_menus(1); }

    bool hit(Vec2 world) const override {
        return std::ranges::any_of(hall_.children(), [world](const Owned<Node>& bar) {
            return bar->z() >= Z_HALL_TOP && bar->visible() && bar->holds_world_point(world);
        });
    }

    void draw(Canvas& canvas) override {
        for (const char* name : {"MyInf", "btmBTN"}) {
            if (const Node* bar = hall_.child(name)) canvas.fill(bar->bounding_box(), kMaskShade);
        }
    }

private:
    void fade_menus(float opacity) {
        for (const char* name : {"leftBTN", "rightBTN"}) {
            Node* menu = hall_.child(name);
            if (!menu) continue;
            menu->set_cascade_opacity(true);
            menu->set_opacity(opacity);
        }
    }

    const Node& hall_;
};

}  // namespace

void EditMask::cover_hall(const std::function<void()>& close) {
    call_at_still_touch(*this, close);
    GameWorld* hall = get_battle_world();
    if (!hall) return;
    BarsMask& over_bars = hall->add(make_node<BarsMask>(*hall), Z_HALL_LRBT + 1);
    call_at_still_touch(over_bars, close);
    over_bars_ = &over_bars;
}

void EditMask::onCleanup() {
    if (over_bars_) over_bars_->remove();
}

void EditMask::draw(Canvas& canvas) {
    constexpr float kOverhang = 500;
    const Size seen = screen().whole();
    canvas.fill({-screen().dw / 2 - kOverhang, -kOverhang, seen.w + 2 * kOverhang, seen.h + 2 * kOverhang}, kMaskShade);
}
