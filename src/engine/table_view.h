#pragma once

#include <map>

#include "engine/scroll_view.h"

class TableView;

/// How a table looks and where its cells come from. A table has a row for every `cellItemNum` entries.
struct TableParams {
    Size tableSize{800, 400};
    Size tableCellSz{800, 200};
    int cellItemNum = 1;
    int data = 0;      // how many entries there are
    float margin = 0;  // free behind the last row
    Direction direction = Direction::Vertical;

    /// Either gives the whole cell of a row, counted from 0 (take one from `dequeueCell` where there is one) …
    std::function<Owned<Node>(TableView& view, int index)> cellAtIndexCall = {};
    /// … or makes a new cell, and then fills a new or used one.
    std::function<Owned<Node>()> initCellCall = {};
    std::function<void(Node& cell, int index)> updateCellCall = {};
    std::function<void(TableView& view, Node& cell, int index)> cellTouchedCall = {};
};

/// Equal cells below each other, of which only those exist that are seen: what scrolls out is filled anew for what
/// comes in. For lists of thousands; for all others, engine/list.h is handier.
class TableView : public ScrollView {
public:
    explicit TableView(TableParams params);

    /// So many entries now, and every cell filled anew. The offset stays where it can.
    void updateView(int data);
    /// The same entries in the same order, of which some have changed. A finger on one of them stays there.
    void refill();
    Owned<Node> dequeueCell();           // one that scrolled out, or none
    Node* cellAtIndex(int index) const;  // none where it isn't seen
    int rows() const;

    /// Shows a row in the middle, or as near as the ends allow.
    void jumpToIndex(int index, double seconds = 0);
    void setBounceable(bool on) { set_bounce(on); }
    /// How the inner panel lies in the view, counted from its lower-left corner.
    Vec2 getContentOffset() const { return inner().position(); }

    void resized() override;

protected:
    void scrolled() override;

private:
    bool vertical() const { return params_.direction != Direction::Horizontal; }
    float cell_length() const { return vertical() ? params_.tableCellSz.h : params_.tableCellSz.w; }
    void show_seen();
    void add_cell(int index);
    Owned<Node> make_cell(int index);
    void free_cell(Node* cell);

    TableParams params_;
    std::map<int, Weak<Node>> cells_;
    std::vector<Owned<Node>> free_;
    bool showing_ = false;
};

Owned<TableView> create_tableView(TableParams params);
