#include "engine/check_box.h"

#include "engine/canvas.h"

CheckBox::CheckBox() : box_(find_picture("kit/check.png")), mark_(find_picture("kit/tick.png")) {
    set_anchor({0.5, 0.5});
    set_size(box_.size);
    set_touch_enabled(true);
}

void CheckBox::set_selected(bool selected, Tell tell) {
    if (std::exchange(selected_, selected) == selected || tell == Tell::No) return;
    if (const auto callback = on_change_) callback(selected);
}

void CheckBox::touched(const Touch& touch) {
    if (touch.phase == TouchPhase::Ended) set_selected(!selected_, Tell::Yes);
}

void CheckBox::draw(Canvas& canvas) {
    const Rect box{0, 0, size().w, size().h};
    canvas.picture(box_, box, color());
    if (selected_) canvas.picture(mark_, box, color());
}
