#include "engine/action.h"

#include <cmath>
#include <limits>

#include "engine/ease.h"
#include "engine/node.h"

bool Action::Subject::goes_on() const { return !stopped && node.running(); }

namespace {

using Run = Action::Run;
using Subject = Action::Subject;

constexpr double kRounding = 1e-6;  // of times that were added up

struct Change : Run {
    Change(const Subject& subject, double seconds, std::function<void(Node&, float)> apply)
        : on(subject), seconds(seconds), apply(std::move(apply)) {}
    void go_to(double time) override {
        if (std::exchange(now, time) == time) return;  // it waits for others at its end: don't fight what comes after
        apply(on.node, seconds > 0 ? static_cast<float>(time / seconds) : 1.f);
    }

    Subject on;
    double seconds;
    double now = std::numeric_limits<double>::quiet_NaN();
    std::function<void(Node&, float)> apply;
};

struct Call : Run {
    Call(const Subject& subject, std::function<void(Node&)> callback) : on(subject), callback(std::move(callback)) {}
    void go_to(double) override {
        if (!std::exchange(called, true)) callback(on.node);
    }

    Subject on;
    std::function<void(Node&)> callback;
    bool called = false;
};

/// Steps one after the other, the whole row several times.
struct Row : Run {
    Row(const Subject& subject, std::shared_ptr<const std::vector<Action>> steps, double times)
        : on(subject), steps(std::move(steps)), left(times) {}

    void go_to(double time) override {
        while (left > 0 && on.goes_on()) {
            const double duration = (*steps)[next].duration();
            const bool reached = duration <= 0 || time - begin >= duration - kRounding;
            if (!current) current = (*steps)[next].start(on);
            current->go_to(reached ? duration : time - begin);
            if (!reached) return;
            finish_step(duration);
            const bool took_time = next != 0 || std::exchange(row_begin, begin) != begin;
            if (!took_time && std::isinf(left)) return;  // once a tick is enough
        }
        if (last && on.goes_on()) last->go_to(time - last_begin);
    }

private:
    void finish_step(double duration) {
        if (duration > 0) last = std::move(current), last_begin = begin;
        current.reset();
        begin += duration;
        if (++next < steps->size()) return;
        next = 0;
        --left;
    }

    Subject on;
    std::shared_ptr<const std::vector<Action>> steps;
    double left;  // rows
    size_t next = 0;
    double begin = 0, row_begin = 0, last_begin = 0;
    std::unique_ptr<Run> current, last;  // the last that took time: what swings beyond the end
};

struct Together : Run {
    Together(const Subject& subject, const std::vector<Action>& actions) : on(subject) {
        for (const Action& action : actions) {
            longest = std::max(longest, action.duration());
            runs.push_back({action.duration(), action.start(subject)});
        }
    }
    void go_to(double time) override {
        for (const auto& [duration, run] : runs) {
            if (!on.goes_on()) return;
            run->go_to(duration < longest ? std::min(time, duration) : time);
        }
    }

    Subject on;
    double longest = 0;
    std::vector<std::pair<double, std::unique_ptr<Run>>> runs;
};

struct Eased : Run {
    Eased(std::unique_ptr<Run> run, double seconds, double (*bend)(double))
        : run(std::move(run)), seconds(seconds), bend(bend) {}
    void go_to(double time) override {
        const bool done = seconds <= 0 || time >= seconds;
        run->go_to(done ? seconds : bend(time / seconds) * seconds);
    }

    std::unique_ptr<Run> run;
    double seconds;
    double (*bend)(double);
};

Action row_of(std::vector<Action> steps, double times) {
    double duration = 0;
    for (const Action& step : steps) duration += step.duration();
    if (steps.empty()) times = 0;
    if (times <= 0 || std::isinf(times)) {
        duration = times;
    } else {
        duration *= times;
    }
    const auto shared = std::make_shared<const std::vector<Action>>(std::move(steps));
    return {duration, [=](const Subject& on) { return std::make_unique<Row>(on, shared, times); }};
}

Action bent(Action action, double (*bend)(double)) {
    const double seconds = action.duration();
    if (std::isinf(seconds)) return action;
    return {seconds, [action = std::move(action), seconds, bend](const Subject& on) {
                return std::make_unique<Eased>(action.start(on), seconds, bend);
            }};
}

/// From what the node has when the action's turn comes.
template <class Value>
Action tween(double seconds, Value to, Value (Node::*get)() const, void (Node::*set)(Value)) {
    return {seconds, [=](const Subject& on) {
                const Value from = (on.node.*get)();
                return std::make_unique<Change>(on, seconds, [=](Node& node, float part) {
                    (node.*set)(part == 1 ? to : from + (to - from) * part);
                });
            }};
}

/// Adds to what others do to the node meanwhile.
template <class Value>
Action add_up(double seconds, Value way, Value (Node::*get)() const, void (Node::*set)(Value)) {
    return {seconds, [=](const Subject& on) {
                return std::make_unique<Change>(on, seconds, [=, done = 0.f](Node& node, float part) mutable {
                    (node.*set)((node.*get)() + way * (part - done));
                    done = part;
                });
            }};
}

}  // namespace

Action wait(double seconds) {
    return change(seconds, [](Node&, float) {});
}
Action move_to(double seconds, Vec2 position) { return tween(seconds, position, &Node::position, &Node::set_position); }
Action move_by(double seconds, Vec2 way) { return add_up(seconds, way, &Node::position, &Node::set_position); }
Action scale_to(double seconds, float scale) { return scale_to(seconds, Vec2{scale, scale}); }
Action scale_to(double seconds, Vec2 scale) { return tween<Vec2>(seconds, scale, &Node::scale, &Node::set_scale); }
Action rotate_to(double seconds, float degrees) {
    return tween(seconds, degrees, &Node::rotation, &Node::set_rotation);
}
Action rotate_by(double seconds, float degrees) {
    return add_up(seconds, degrees, &Node::rotation, &Node::set_rotation);
}

Action fade_to(double seconds, float opacity) {
    return {seconds, [=](const Subject& on) {
                on.node.set_cascade_opacity(true);
                return tween(seconds, opacity, &Node::opacity, &Node::set_opacity).start(on);
            }};
}

Action blink(double seconds, int times) {
    return {seconds, [=](const Subject& on) {
                return std::make_unique<Change>(on, seconds, [=, before = on.node.visible()](Node& node, float part) {
                    node.set_visible(part >= 1 ? before : std::fmod(part * static_cast<float>(times), 1.f) >= 0.5f);
                });
            }};
}

Action call(std::function<void(Node&)> callback) {
    return {0, [callback = std::move(callback)](const Subject& on) { return std::make_unique<Call>(on, callback); }};
}
Action call(std::function<void()> callback) {
    return call([callback = std::move(callback)](Node&) { callback(); });
}
Action show(bool visible) {
    return call([=](Node& node) { node.set_visible(visible); });
}
Action remove_self() {
    return call([](Node& node) { node.remove(); });
}

Action change(double seconds, std::function<void(Node&, float part)> apply) {
    return {seconds, [seconds, apply = std::move(apply)](const Subject& on) {
                return std::make_unique<Change>(on, seconds, apply);
            }};
}

Action sequence(std::vector<Action> steps) { return row_of(std::move(steps), 1); }
Action repeat(Action action, int times) { return row_of({std::move(action)}, times); }
Action repeat_forever(Action action) { return row_of({std::move(action)}, std::numeric_limits<double>::infinity()); }

Action parallel(std::vector<Action> together) {
    double duration = 0;
    for (const Action& action : together) duration = std::max(duration, action.duration());
    const auto shared = std::make_shared<const std::vector<Action>>(std::move(together));
    return {duration, [=](const Subject& on) { return std::make_unique<Together>(on, *shared); }};
}

Action ease_sine_out(Action action) { return bent(std::move(action), ease::sine_out); }
Action ease_elastic_out(Action action) { return bent(std::move(action), ease::elastic_out); }
Action ease_back_in(Action action) { return bent(std::move(action), ease::back_in); }
Action ease_back_out(Action action) { return bent(std::move(action), ease::back_out); }
