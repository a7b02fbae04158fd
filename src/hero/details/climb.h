#pragma once

#include <cmath>
#include <functional>

#include "engine/action.h"
#include "engine/node.h"

/// A number that climbs to its new value instead of jumping there, so that every rise is seen.
class Climb {
public:
    /// `write` puts a value on the screen; the climbing ends with the node.
    Climb(Node& node, std::function<void(double)> write) : node_(node), write_(std::move(write)) {}

    /// Of another hero: there is nothing to climb from.
    void set(double value) {
        node_.stop_action(kClimbing);
        write_(goal_ = shown_ = value);
    }

    void climb_to(double value) {
        if (value == goal_) return;
        goal_ = value;
        node_.run(ease_sine_out(change(kSeconds,
                                       [this, from = shown_](Node&, float part) {
                                           write_(shown_ = part < 1 ? std::round(from + (goal_ - from) * part) : goal_);
                                       })),
                  kClimbing);
    }

private:
    static constexpr int kClimbing = 4101;
    static constexpr double kSeconds = 0.25;

    Node& node_;
    std::function<void(double)> write_;
    double shown_ = 0, goal_ = 0;
};
