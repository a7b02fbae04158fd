#pragma once

#include <string>

#include "app/shared_values.h"
#include "app/view.h"

class Image;
class Skeleton;

/// The widgets with which a screen says something about the thing in a cell. Every cell's layout has them.
struct CellMarks {
    Image *mask, *state, *frame;
    void bind(Binder& b);
};

/// What the cells of items and of heroes have in common: the touch, and what a screen says about the thing in it.
///
/// Given a size, a cell shows all of itself in it, and its numbers stay readable. Touches pass on to the list that it
/// lies in, unless it is told to swallow them. What a screen has set (state, mask, frames, grey) stays when the cell is
/// filled anew.
class Cell : public BaseNode {
public:
    /// Takes the touches. There is one handler: a caller's own replaces the one that opens the thing's card.
    Widget& getTouchNode() { return static_cast<Widget&>(layout()); }
    void setSwallow(bool swallow = false) { getTouchNode().set_swallow(swallow); }
    /// Whether a touch opens the card of the thing.
    void isCanClick(bool on);

    /// Chosen, locked, sold out, taken: dims the cell and puts a mark on it.
    void showNodeState(NodeState state = NS_NORMAL);
    void showGou(bool show) { showNodeState(show ? NS_SELELCT : NS_NORMAL); }
    void showSuo(bool show) { showNodeState(show ? NS_LOCK : NS_NORMAL); }
    bool getIsSelect() const { return state_ == NS_SELELCT; }
    bool is_locked() const { return state_ == NS_LOCK; }
    void showMengBan(bool show = false);     // the dimming alone
    void left_bottom_lock(float scale = 1);  // the state's mark is a small one in the lower left corner

    /// As large as a box allows, in its middle.
    void fit_into(Size box);

    void showKuang(bool show);      // framed: the one that is looked at
    void showAnimKuang(bool show);  // the same, and it moves: something waits to be taken

    void setGray() { set_looks_grey(true); }  // out of reach
    void setNormal() { set_looks_grey(false); }
    bool is_gray() { return layout().grey(); }

    void resized() override;

protected:
    template <class Widgets>
    Widgets load_cell() {
        const auto widgets = load<Widgets>(Fit::Own);
        take_marks(widgets.marks);
        return widgets;
    }

    virtual void open_card() = 0;
    virtual void set_looks_grey(bool grey);
    virtual void set_least_text(float size) = 0;  // for all that is to be read

    /// Moving pictures are made when first needed and only switched from then on; without an animation they hide. They
    /// run round the cell, or round another node in it.
    void play(Skeleton*& skeleton, const std::string& path, const std::string& animation, int z = -1,
              Node* around = nullptr);

private:
    void take_marks(const CellMarks& marks);

    CellMarks marks_{};
    NodeState state_ = NS_NORMAL;
    bool opens_card_ = false;
    Skeleton* moving_frame_ = nullptr;
};
