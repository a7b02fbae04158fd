#include "common/box_node.h"

#include "common/arrange.h"
#include "common/beside.h"
#include "common/item_cell.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"

struct BoxNodeLayout {
    static constexpr auto kLayout = "BoxNode";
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

void QvBoxNd::show_box_contents(const std::vector<ItemDT>& items) {
    constexpr float kEdge = 24;
    std::vector<Owned<Cell>> cells;
    for (const ItemDT& item : items) cells.push_back(create_click_node_item(item));
    auto grid = make_cell_grid(std::move(cells), {130, 130});
    auto panel = make_node<Image>("kit/tip.png");
    panel->set_name("items");
    panel->set_size({grid->size().w + 2 * kEdge, grid->size().h + 2 * kEdge});
    grid->set_position({kEdge, kEdge});
    panel->add(std::move(grid));
    show_beside(*this, std::move(panel), Side::Above);
}
