#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/geometry.h"

class Node;

/// Something that a node does over time:
///
///     node.run(sequence({move_to(0.3, {540, 960}), ease_back_in(scale_to(0.2, 0)), remove_self()}));
///
/// Every callback in it fires once and in order, also when a slow frame jumps over several steps.
class Action {
public:
    /// Whom it moves, and whether that is still wanted: a callback on the way may have stopped it or removed the node.
    struct Subject {
        Node& node;
        const bool& stopped;
        bool goes_on() const;
    };
    /// One action under way on one node.
    struct Run {
        virtual ~Run() = default;
        /// Goes on to `seconds` since its start, calling the callbacks that lie on the way. An ease may swing a little
        /// before the start, beyond the end or back; nothing is called twice for it.
        virtual void go_to(double seconds) = 0;
    };
    using Start = std::function<std::unique_ptr<Run>(const Subject&)>;

    Action(double duration, Start start) : duration_(duration), start_(std::move(start)) {}

    double duration() const { return duration_; }  // infinite for what repeats for ever
    std::unique_ptr<Run> start(const Subject& subject) const { return start_(subject); }

private:
    double duration_;
    Start start_;
};

Action wait(double seconds);
Action move_to(double seconds, Vec2 position);
Action move_by(double seconds, Vec2 way);
Action scale_to(double seconds, float scale);
Action scale_to(double seconds, Vec2 scale);
Action rotate_to(double seconds, float degrees);
Action rotate_by(double seconds, float degrees);
Action fade_to(double seconds, float opacity);  // from now on the opacity reaches all descendants
Action blink(double seconds, int times);
Action call(std::function<void(Node&)> callback);
Action call(std::function<void()> callback);
Action show(bool visible);
Action remove_self();
/// Any other change: called with how much of the time has passed, from 0 to 1.
Action change(double seconds, std::function<void(Node&, float part)> apply);

Action sequence(std::vector<Action> steps);
Action parallel(std::vector<Action> together);
Action repeat(Action action, int times);
Action repeat_forever(Action action);

// Eases bend the time of what they wrap, also of a whole sequence.
Action ease_sine_out(Action action);
Action ease_elastic_out(Action action);
Action ease_back_in(Action action);
Action ease_back_out(Action action);
