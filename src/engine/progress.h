#pragma once

#include "engine/picture.h"
#include "engine/widget.h"

/// A bar that fills with its percentage, or a picture that opens like a fan.
class Progress : public Widget {
public:
    explicit Progress(const std::string& fill = {}, const std::string& back = {});

    void set_picture(const std::string& fill) { set_picture(find_picture(fill)); }
    void set_picture(Picture fill);
    void set_edge(float edge) { edge_ = edge; }  // how much of the back the fill leaves free all round

    float percent() const { return percent_; }
    void set_percent(float percent);  // with its fraction, from 0 to 100
    void run_to(float percent, double seconds);

    /// Which way a bar grows: from `midpoint`, by `change` of its size in each direction. {0, 0} and {1, 0} is from the
    /// left, {0, 0} and {0, 1} from the bottom, {0.5, 0.5} and {1, 1} from the middle to all sides.
    void set_bar(Vec2 midpoint, Vec2 change);
    void set_radial() { radial_ = true; }  // a fan about the middle that opens clockwise, from the top

    void draw(Canvas& canvas) override;

private:
    void draw_bar(Canvas& canvas, const Rect& box) const;
    void draw_fan(Canvas& canvas, const Rect& box) const;

    Picture fill_, back_;
    float percent_ = 100, edge_ = 0;
    Vec2 midpoint_, change_{1, 0};
    bool radial_ = false;
};
