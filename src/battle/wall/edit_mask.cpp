#include "battle/wall/edit_mask.h"

#include "common/hub/game_world.h"
#include "engine/canvas.h"

void EditMask::cover_hall(std::function<void()> close) {
    on_touch([this, close = std::move(close)](const Touch& touch) {
        if (touch.phase == TouchPhase::Ended && !mbTchMv) return close();
        mbTchMv = touch.phase == TouchPhase::Moved;
    });
    GameWorld* hall = get_battle_world();
    if (!hall) return;
    shelf_ = &parent()->add(make_node<Node>(), z() - 10);
    shelf_->set_position(parent()->from_world(hall->to_world({0, 0})));
    for (const char* name : {"leftBTN", "rightBTN", "btmBTN"}) {
        if (Node* bar = hall->child(name)) bars_.emplace_back(&shelf_->add(bar->detach()));
    }
}

void EditMask::onCleanup() {
    GameWorld* hall = bars_.empty() ? nullptr : get_battle_world();
    for (const Weak<Node>& bar : bars_) {
        if (bar && hall) hall->add(bar->detach());
    }
    if (shelf_) shelf_->remove();
}

void EditMask::draw(Canvas& canvas) {
    constexpr float kOverhang = 500;
    const Size seen = screen().whole();
    canvas.fill({-screen().dw / 2 - kOverhang, -kOverhang, seen.w + 2 * kOverhang, seen.h + 2 * kOverhang},
                Color::hex(0x0d0716, 150));
}
