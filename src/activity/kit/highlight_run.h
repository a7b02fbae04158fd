#pragma once

#include <cstddef>
#include <functional>
#include <vector>

#include "engine/action.h"

/// How a run's own time is bent: with SineInOut its first and last steps come slower than the middle ones.
enum class RunCurve { SineIn, SineOut, SineInOut };

/// A light that goes round some places and stops on the one that the server has drawn.
///
///     run(HighlightRun{.places = 10, .laps = 3, .target = 3}.play([this](size_t place) { … }, [this] { … }));
struct HighlightRun {
    size_t places = 0, laps = 0;
    size_t target = 0;   // from 0
    double step = 0.15;  // seconds, were they all alike
    double rest = 0.15;  // after the last step has had its time
    RunCurve curve = RunCurve::SineInOut;

    struct Step {
        double time;  // since the start
        size_t place;
    };
    std::vector<Step> steps() const;  // none without places
    double duration() const;

    Action play(std::function<void(size_t place)> light, std::function<void()> done) const;
};
