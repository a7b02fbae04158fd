#include "common/cells/item_grid.h"

#include <algorithm>
#include <cmath>

#include "common/cells/free_place.h"
#include "common/cells/item_cell.h"
#include "engine/image.h"
#include "engine/table_view.h"

namespace {

constexpr int kItemsInLine = 5;
constexpr float kItemLineHeight = 180;

}  // namespace

ItemGrid::ItemGrid(Size size) {
    set_size(size);
    table_ = &add(create_tableView({.tableSize = size,
                                    .tableCellSz = {size.w, kItemLineHeight},
                                    .cellItemNum = kItemsInLine,
                                    .initCellCall = [] { return make_node<Node>(); },
                                    .updateCellCall = [this](Node& node, int index) { fill_line(node, index); }}));
    table_->set_bar(false);
}

void ItemGrid::show(std::vector<ItemDT> things) {
    things_ = std::move(things);
    reload();
}

void ItemGrid::reload() {
    const int count = static_cast<int>(things_.size()), lines = static_cast<int>(std::ceil(size().h / kItemLineHeight));
    table_->updateView(free_places_ && count > 0 ? std::max(count, lines * kItemsInLine) : count);
}

void ItemGrid::jump_to_start() { table_->scroll_to({}, 0); }
void ItemGrid::set_scrolling(bool on) { table_->set_scrolling(on); }

void ItemGrid::add_cells(Node& line) {
    const auto middle_of = [this](int column) {
        return Vec2{size().w * (static_cast<float>(column) + 0.5f) / kItemsInLine, kItemLineHeight / 2};
    };
    for (int column = 0; free_places_ && column < kItemsInLine; ++column)
        add_free_place(line, column, middle_of(column), get_item_node_size());
    for (int column = 0; column < kItemsInLine; ++column) {
        ItemNode& cell = line.add(create_empty_node_item(), 0, column + 1);
        cell.set_anchor({0.5f, 0.5f});
        cell.set_position(middle_of(column));
        cell.getTouchNode().on_touch([this, &cell](const Touch& touch) {
            if (touched_) touched_(cell, touch);
        });
        cell.setSwallow(false);
    }
}

void ItemGrid::fill_line(Node& line, int index) {
    constexpr int kLinesAtOnce = 3;  // while the screen is being built; the others follow frame by frame
    line.stop_timer("cells");
    if (line.children().empty() && !running() && index >= kLinesAtOnce) {
        return line.after((index + 1 - kLinesAtOnce) / 60., [this, &line, index] { fill_line(line, index); }, "cells");
    }
    if (line.children().empty()) add_cells(line);
    for (int column = 0; column < kItemsInLine; ++column) {
        auto& cell = static_cast<ItemNode&>(*line.child(column + 1));
        const auto place = static_cast<size_t>(index * kItemsInLine + column);
        show_free_place(line, column, place >= things_.size());
        if (place >= things_.size()) {
            cell.set_name("");
            cell.clear();
            continue;
        }
        cell.set_name("thing_" + std::to_string(things_[place].mCfgID));
        cell.updateView(things_[place], TFRAG_NUM_BAR);
        if (dress_) dress_(cell);
    }
}

StackPicker::StackPicker(Size size, Pace pace, std::function<void()> changed)
    : ItemGrid(size), pace_(pace), changed_(std::move(changed)) {
    on_fill([this](ItemNode& cell) { dress(cell); });
    on_cell([this](ItemNode& cell, const Touch& touch) { touched_cell(cell, touch); });
}

void StackPicker::choose(Chosen chosen) {
    chosen_ = std::move(chosen);
    reload();
    changed_();
}

void StackPicker::offer(std::vector<ItemDT> stacks) {
    const auto same = [](const ItemDT& a, const ItemDT& b) { return a.mCfgID == b.mCfgID && a.mCount == b.mCount; };
    if (std::ranges::equal(stacks, things(), same)) return;
    Chosen left;
    for (const ItemDT& stack : stacks) {
        const int64_t count = std::min(chosen_of(stack.mCfgID), stack.mCount.value_or(0));
        if (count > 0) left[stack.mCfgID] = count;
    }
    show(std::move(stacks));
    choose(std::move(left));
}

int64_t StackPicker::chosen_of(int32_t item) const {
    const auto found = chosen_.find(item);
    return found == chosen_.end() ? 0 : found->second;
}

void StackPicker::dress(ItemNode& cell) {
    const int64_t count = chosen_of(cell.getItemData().mCfgID);
    if (count == 0) return;
    cell.setSelectNum(count);
    if (auto* minus = getWidgetByName<Image>(&cell, "selectTag")) {
        minus->set_picture("kit/minus.png");
        minus->set_size({60, 60});
        minus->on_click([this, &cell] { step(ItemDT(cell.getItemData()), -1); });
    }
}

void StackPicker::touched_cell(ItemNode& cell, const Touch& touch) {
    const ItemDT stack = cell.getItemData();
    if (touch.phase == TouchPhase::Moved) return;
    if (touch.phase == TouchPhase::Began) {
        held_ = false;
        if (pace_.at_once) step(stack, 1);
        const auto go_on = [this, stack] {
            held_ = true;
            set_scrolling(false);
            step(stack, 1);
            every(
                pace_.every, [this, stack](double) { step(stack, 1); }, "autoAdd");
        };
        return after(pace_.after, go_on, "openAuto");
    }
    stop_timer("openAuto");
    stop_timer("autoAdd");
    set_scrolling(true);
    if (held_ || pace_.at_once || touch.phase != TouchPhase::Ended) return;
    if (chosen_of(stack.mCfgID) < stack.mCount) {
        step(stack, 1);
    } else {
        none_left();
    }
}

void StackPicker::step(const ItemDT& stack, int by) {
    const int64_t count = chosen_of(stack.mCfgID) + by;
    if (count < 0 || count > stack.mCount || (by > 0 && !wants_more())) return;
    if ((chosen_[stack.mCfgID] = count) == 0) chosen_.erase(stack.mCfgID);
    // Only the one cell: a reload would take the finger's cell from under it.
    if (auto* cell = getWidgetByName<ItemNode>(this, "thing_" + std::to_string(stack.mCfgID))) {
        cell->updateView(stack);
        dress(*cell);
    }
    changed_();
}
