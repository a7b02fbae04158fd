#pragma once

#include "engine/picture.h"
#include "engine/widget.h"

enum class Tell { No, Yes };

/// A box with a mark that a click puts in or takes away.
class CheckBox : public Widget {
public:
    CheckBox();

    bool selected() const { return selected_; }
    void set_selected(bool selected, Tell tell = Tell::No);
    void on_change(std::function<void(bool selected)> callback) { on_change_ = std::move(callback); }

    void touched(const Touch& touch) override;
    void draw(Canvas& canvas) override;

private:
    Picture box_, mark_;
    std::function<void(bool)> on_change_;
    bool selected_ = false;
};
