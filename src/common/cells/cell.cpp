#include "common/cells/cell.h"

#include <algorithm>

#include "base/random.h"
#include "engine/image.h"
#include "engine/skeleton.h"

namespace {

constexpr float kReadable = 24;  // the smallest letters that can be read on a phone
constexpr float kFramed = 150;   // what runs round a thing is drawn round a square of this size

}  // namespace

void CellMarks::bind(Binder& b) { b("mengban", mask)("stateImg", state)("kuang", frame); }

void Cell::take_marks(const CellMarks& marks) {
    marks_ = marks;
    getTouchNode().set_touch_enabled(false);
    getTouchNode().set_swallow(false);
}

void Cell::isCanClick(bool on) {
    opens_card_ = on;
    if (!on) return;
    getTouchNode().on_click([this] {
        if (opens_card_) open_card();
    });
}

void Cell::showNodeState(NodeState state) {
    state_ = state;
    marks_.mask->set_visible(state != NS_NORMAL);
    marks_.state->set_visible(state != NS_NORMAL);
    if (state != NS_NORMAL) marks_.state->set_picture("common/node/NState_" + std::to_string(state) + ".png");
}

void Cell::showMengBan(bool show) { marks_.mask->set_visible(show); }

void Cell::left_bottom_lock(float scale) {
    marks_.state->set_anchor({0, 0});
    marks_.state->set_position({4, 4});
    marks_.state->set_scale(scale);
}

void Cell::fit_into(Size box) {
    const Size whole = layout().size();
    const float part = std::min(box.w / whole.w, box.h / whole.h);
    set_size({whole.w * part, whole.h * part});
    set_anchor({0.5f, 0.5f});
    set_position({box.w / 2, box.h / 2});
}

void Cell::resized() {
    if (&layout() == this) return;  // it is still being loaded
    const float part = std::min(size().w / layout().size().w, size().h / layout().size().h);
    layout().set_scale(part);
    layout().set_position({size().w / 2, size().h / 2});
    set_least_text(kReadable / part);
}

void Cell::showKuang(bool show) { marks_.frame->set_visible(show); }

void Cell::showAnimKuang(bool show) { play(moving_frame_, "atlres/uiskle/huanrao_kuang", show ? "play" : "", 10); }

void Cell::set_looks_grey(bool grey) { layout().set_grey(grey); }

void Cell::play(Skeleton*& skeleton, const std::string& path, const std::string& animation, int z, Node* around) {
    if (skeleton) skeleton->set_visible(!animation.empty());
    if (animation.empty()) return;
    if (!skeleton) {
        auto made = NtfCreateAtlasOf(path);
        if (!made) return;
        Node& home = around ? *around : layout();
        const Size size = home.size();
        made->set_position({size.w / 2, size.h / 2});
        made->set_speed(static_cast<float>(LCRandAB(85, 115)) / 100);  // a list shouldn't blink in step
        made->set_scale(Vec2{size.w / kFramed, size.h / kFramed});
        skeleton = &home.add(std::move(made), z);
    }
    if (skeleton->playing() != animation) skeleton->setAnimation(0, animation, true);
}
