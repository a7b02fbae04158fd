#pragma once

#include <functional>
#include <map>
#include <vector>

#include "base/cells.h"
#include "engine/widget.h"
#include "player/things.h"

class ItemNode;
class TableView;

/// Things in rows of five that scroll. Only the cells that are seen exist, so a thousand things cost what twenty do.
/// It fills the widget that it is put into:
///
///     grid_(ui_.place->add(make_node<ItemGrid>(ui_.place->size())))
class ItemGrid : public Widget {
public:
    explicit ItemGrid(Size size);

    void show(std::vector<ItemDT> things);  // stays where it has been scrolled to
    void reload();
    void jump_to_start();
    /// From the next showing on one sees where more would fit, down to the foot of the grid.
    void show_free_places() { free_places_ = true; }
    const std::vector<ItemDT>& things() const { return things_; }

    /// Called for every cell that is filled.
    void on_fill(std::function<void(ItemNode&)> dress) { dress_ = std::move(dress); }
    /// Every phase of a touch on a cell; one that scrolls the grid is cancelled.
    void on_cell(std::function<void(ItemNode&, const Touch&)> touched) { touched_ = std::move(touched); }

protected:
    void set_scrolling(bool on);

private:
    void add_cells(Node& line);
    void fill_line(Node& line, int index);

    std::vector<ItemDT> things_;
    std::function<void(ItemNode&)> dress_;
    std::function<void(ItemNode&, const Touch&)> touched_;
    TableView* table_ = nullptr;
    bool free_places_ = false;
};

/// Stacks of which the player takes some: one with a touch, more while he holds on, one fewer by the cell's minus.
class StackPicker : public ItemGrid {
public:
    struct Pace {
        bool at_once = false;  // the first one is taken when the finger comes down, not when it is lifted
        double after = 0.5;    // seconds of holding until it goes on by itself,
        double every = 0.1;    // and from one to the next
    };
    using Chosen = std::map<int32_t, int64_t>;  // by item; never 0

    StackPicker(Size size, Pace pace, std::function<void()> changed);

    const Chosen& chosen() const { return chosen_; }
    void choose(Chosen chosen);
    /// The player holds these now. What is gone isn't chosen any more; where nothing has changed, a finger stays down.
    void offer(std::vector<ItemDT> stacks);

    std::function<bool()> wants_more = [] { return true; };
    std::function<void()> none_left = [] {};  // a touch on a stack that is chosen whole

private:
    void dress(ItemNode& cell);
    void touched_cell(ItemNode& cell, const Touch& touch);
    void step(const ItemDT& stack, int by);
    int64_t chosen_of(int32_t item) const;

    const Pace pace_;
    std::function<void()> changed_;
    Chosen chosen_;
    bool held_ = false;
};
