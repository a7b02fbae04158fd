#pragma once

#include "engine/check_box.h"

/// A knob on a bar. Percentages keep their fraction, so that also the 137th of 800 can be reached.
class Slider : public Widget {
public:
    Slider();

    float percent() const { return percent_; }
    void set_percent(float percent, Tell tell = Tell::No);
    void on_change(std::function<void(float percent)> callback) { on_change_ = std::move(callback); }
    void on_let_go(std::function<void(float percent)> callback) { on_let_go_ = std::move(callback); }

    void touched(const Touch& touch) override;
    bool takes_over(const Touch& touch) override;
    bool hit(Vec2 world) const override;
    void draw(Canvas& canvas) override;

private:
    Picture bar_, fill_, knob_;
    float percent_ = 0;
    std::function<void(float)> on_change_, on_let_go_;
};
