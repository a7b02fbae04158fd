#include "activity/kit/highlight_run.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace {

size_t count_steps(const HighlightRun& run) { return run.places == 0 ? 0 : run.laps * run.places + run.target + 1; }

/// Which part of the real time has passed when the curve has got so far; both from 0 to 1.
double time_on_curve(RunCurve curve, double part) {
    using std::numbers::pi;
    switch (curve) {
        case RunCurve::SineIn: return std::acos(1 - part) * 2 / pi;
        case RunCurve::SineOut: return std::asin(part) * 2 / pi;
        default: return std::acos(1 - 2 * part) / pi;
    }
}

}  // namespace

double HighlightRun::duration() const { return static_cast<double>(count_steps(*this)) * step + rest; }

std::vector<HighlightRun::Step> HighlightRun::steps() const {
    const double whole = duration();
    std::vector<Step> all;
    for (size_t k = 0; k < count_steps(*this); ++k) {
        const double part = whole > 0 ? static_cast<double>(k) * step / whole : 0;
        all.push_back({whole * time_on_curve(curve, part), k % places});
    }
    return all;
}

Action HighlightRun::play(std::function<void(size_t)> light, std::function<void()> done) const {
    std::vector<Action> actions;
    double now = 0;
    for (const Step& next : steps()) {
        actions.push_back(wait(next.time - std::exchange(now, next.time)));
        actions.push_back(call([light, place = next.place] { light(place); }));
    }
    actions.push_back(wait(duration() - now));
    if (done) actions.push_back(call(std::move(done)));
    return sequence(std::move(actions));
}
