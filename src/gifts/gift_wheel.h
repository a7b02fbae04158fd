#pragma once

#include <functional>
#include <vector>

#include "engine/widget.h"

/// Cards one below the other, the nearer the larger, that turn like a wheel: a swipe brings the next one. It has just
/// as many cards as are seen; who wants more to show fills them anew as they come round.
class GiftWheel : public Widget {
public:
    static constexpr float kSwipe = 25;  // units up or down; less is a click

    /// `make` gives an empty card, `fill` shows an entry of the caller's list in one, by its number from 0.
    GiftWheel(Size area, const std::function<Owned<Widget>()>& make, std::function<void(Widget&, int)> fill);

    void set_count(int entries);  // shows all of them anew
    void turn(int by);            // 1: everything moves up, -1: down
    void to_start();
    bool turns() const { return turns_ != 0; }

    void touched(const Touch& touch) override;

private:
    void place(Widget& card, float slot) const;
    void place_all(float shift);
    void fill_all();
    void fill(int slot);

    std::function<void(Widget&, int)> fill_;
    std::vector<Widget*> item_list;  // from the top; the last one waits behind the edge
    int first_idx = 0, entries_ = 0;
    int turns_ = 0;  // where to: 1 up, -1 down
};
