#include "engine/table_view.h"

#include <cmath>

namespace {

/// Cells pass touches on, so that the table can scroll by them.
struct Cell : Widget {
    Cell() { set_swallow(false); }
};

}  // namespace

TableView::TableView(TableParams params) : ScrollView(params.direction), params_(std::move(params)) {
    showing_ = true;  // no cells before all is known
    set_size(params_.tableSize);
    updateView(params_.data);
}

Owned<TableView> create_tableView(TableParams params) { return make_node<TableView>(std::move(params)); }

int TableView::rows() const {
    const int each = std::max(1, params_.cellItemNum);
    return (std::max(0, params_.data) + each - 1) / each;
}

void TableView::updateView(int data) {
    params_.data = data;
    showing_ = true;
    for (const auto& [index, cell] : std::exchange(cells_, {})) free_cell(cell.get());
    const float length = cell_length() * static_cast<float>(rows()) + (rows() > 0 ? params_.margin : 0);
    set_inner_size(vertical() ? Size{size().w, length} : Size{length, size().h});
    showing_ = false;
    show_seen();
}

void TableView::refill() {
    if (!params_.updateCellCall) return updateView(params_.data);
    for (const auto& [index, cell] : cells_) {
        if (cell) params_.updateCellCall(*cell.get(), index);
    }
}

void TableView::resized() {
    ScrollView::resized();
    show_seen();
}
void TableView::scrolled() { show_seen(); }

// Cells ---------------------------------------------------------------------------------------------------------------

void TableView::show_seen() {
    if (cell_length() <= 0 || std::exchange(showing_, true)) return;
    const float from = vertical() ? offset().y : offset().x, room = vertical() ? size().h : size().w;
    const int first = std::max(0, static_cast<int>(from / cell_length()));
    const int end = std::min(rows(), static_cast<int>(std::ceil((from + room) / cell_length())));
    for (auto cell = cells_.begin(); cell != cells_.end();) {
        if (cell->first >= first && cell->first < end) {
            ++cell;
            continue;
        }
        Node* const unseen = cell->second.get();
        cell = cells_.erase(cell);
        free_cell(unseen);
    }
    for (int index = first; index < end; ++index) {
        if (!cells_.contains(index)) add_cell(index);
    }
    showing_ = false;
}

void TableView::add_cell(int index) {
    Owned<Node> made = make_cell(index);
    if (!made) return;
    const auto place = static_cast<float>(index) * cell_length();
    made->set_anchor({});
    made->set_position(vertical() ? Vec2{0, inner().size().h - place - cell_length()} : Vec2{place, 0});
    cells_[index] = Weak<Node>(&inner().add(std::move(made)));
}

Owned<Node> TableView::make_cell(int index) {
    if (params_.cellAtIndexCall) return params_.cellAtIndexCall(*this, index);
    Owned<Node> cell = dequeueCell();
    if (!cell && params_.initCellCall) cell = params_.initCellCall();
    if (!cell) cell = make_node<Cell>();
    if (params_.updateCellCall) params_.updateCellCall(*cell, index);
    auto* widget = dynamic_cast<Widget*>(cell.get());
    if (widget && params_.cellTouchedCall) {
        widget->on_click([this, widget, index] { params_.cellTouchedCall(*this, *widget, index); });
    }
    return cell;
}

void TableView::free_cell(Node* cell) {
    if (!cell || cell->parent() != &inner()) return;  // somebody removed it
    cell->stop_actions();
    free_.push_back(cell->detach());
}

Owned<Node> TableView::dequeueCell() {
    if (free_.empty()) return {};
    Owned<Node> cell = std::move(free_.back());
    free_.pop_back();
    return cell;
}

Node* TableView::cellAtIndex(int index) const {
    const auto found = cells_.find(index);
    return found == cells_.end() ? nullptr : found->second.get();
}

void TableView::jumpToIndex(int index, double seconds) {
    const float room = vertical() ? size().h : size().w;
    const float half = std::ceil(room / cell_length()) / 2;  // of the rows that are seen: so many follow it
    const auto row = static_cast<float>(index);
    float from = row < half ? 0 : (row + 1 + half) * cell_length() - room;
    const float first = cell_length() - std::fmod(from, cell_length());  // what is seen of the first row
    if (first < cell_length() / 7) from += first;                        // a stray line
    scroll_to(vertical() ? Vec2{0, from} : Vec2{from, 0}, seconds);
}
