#include "common/cells/box_node.h"

#include "common/cells/things_panel.h"
#include "common/kit/beside.h"
#include "common/kit/top_panel.h"
#include "engine/label.h"
#include "engine/skeleton.h"

struct BoxNodeLayout {
    static constexpr auto kLayout = "common/BoxNode";
    Node* numbers;
    Label* number;
    Skeleton* chest;
    float size = 1;  // of the chest, as the layout has it
    void bind(Binder& b) { b("nums", numbers)("num", number)("BxMY", chest); }
};

QvBoxNd::QvBoxNd() : ui_(std::make_unique<BoxNodeLayout>(load<BoxNodeLayout>(Fit::Own))) {
    ui_->size = ui_->chest->scale().x;
    change_box_number(0);
}
QvBoxNd::~QvBoxNd() = default;

void QvBoxNd::change_box_number(int64_t count) {
    ui_->numbers->set_visible(count > 0);
    ui_->number->set_text(std::to_string(count));
}

void QvBoxNd::change_box_anima(int state) {
    ui_->chest->setAnimation(0, state == Full ? "kelingqu" : state == Empty ? "lingquwan" : "baoxiang", true);
}

void QvBoxNd::change_number_y(float higher) { ui_->numbers->set_position(ui_->numbers->position() + Vec2{0, higher}); }
void QvBoxNd::scale_box_anima(float scale) { ui_->chest->set_scale(ui_->size * scale); }

void QvBoxNd::show_box_contents(const std::vector<ItemDT>& items, bool mask) {
    DORoruSCN* root = get_dororu_scene();
    if (!root) return;
    auto panel = make_things_panel(items, true);
    const Node& layer = root->layer(Layer::Tip);
    panel->set_position(layer.to_world(place_beside(*this, panel->size(), Side::Above, layer)));
    panel->set_touch_enabled(true);  // a touch on it closes nothing
    show_top_panel({}, std::move(panel), mask);
}
void QvBoxNd::hide_box_contents() { remove_top_panel(); }
