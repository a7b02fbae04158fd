#include "common/cells/box_node.h"

#include "common/cells/things_panel.h"
#include "engine/label.h"
#include "engine/skeleton.h"

struct BoxNodeLayout {
    static constexpr auto kLayout = "common/BoxNode";
    Node* numbers;
    Label* number;
    Skeleton* chest;
    void bind(Binder& b) { b("nums", numbers)("num", number)("BxMY", chest); }
};

QvBoxNd::QvBoxNd() : ui_(std::make_unique<BoxNodeLayout>(load<BoxNodeLayout>(Fit::Own))) { change_box_number(0); }
QvBoxNd::~QvBoxNd() = default;

void QvBoxNd::change_box_number(int64_t count) {
    ui_->numbers->set_visible(count > 0);
    ui_->number->set_text(std::to_string(count));
}

void QvBoxNd::change_box_anima(int state) {
    ui_->chest->setAnimation(0, state == Full ? "kelingqu" : state == Empty ? "lingquwan" : "baoxiang", true);
}

void QvBoxNd::show_box_contents(const std::vector<ItemDT>& items) { show_things_beside(*this, items); }
