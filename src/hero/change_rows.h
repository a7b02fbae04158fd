#pragma once

#include <span>
#include <string>
#include <vector>

#include "app/view.h"
#include "hero/preview.h"

/// Rows of "before → after", one below the other: what a level, a grade, a link or an awakening brings. A layout
/// leaves a panel of 760 × 64 for each row, and code puts them into it:
///
///     auto& rows = ui.changes->add(make_node<ChangeRows>(getUpTipAttrShow(hero, UP_GRADE, true)));
///     rows.fly_in(0.5);
class ChangeRows : public BaseNode {
public:
    struct Line {
        std::string name, before, after;
    };
    enum class Look {
        Result,   // every row on a ground, its new value green
        Preview,  // every second one bare, and only the power is green
    };
    explicit ChangeRows(std::span<const HeroChangeRow> changes, Look look = Look::Result);
    explicit ChangeRows(const std::vector<Line>& lines, Look look = Look::Result);

    void hide_rows();
    /// They come in from the left: the first after `delay` seconds, the others so far `apart`.
    void fly_in(double delay, double apart = 0.5);

private:
    std::vector<Node*> rows_;
};
