#pragma once

#include <optional>
#include <vector>

#include "engine/node.h"

/// Flies a node along curves, one after the other, and tells which way it goes, so that it can be turned. All points
/// are offsets from where the node is when a curve begins; whatever else moves the node carries the curve along.
///
///     path.add_bezier2_path(4, {200, 300}, {400, 0});
///     if (const auto way = path.update_bezier_path(dt, missile)) turn(missile, *way); else explode();
class JxBezierPath {
public:
    void add_bezier1_path(double seconds, Vec2 end) {
        add_bezier3_path(seconds, end * (1 / 3.f), end * (2 / 3.f), end);
    }
    void add_bezier2_path(double seconds, Vec2 control, Vec2 end) {
        add_bezier3_path(seconds, control * (2 / 3.f), end * (1 / 3.f) + control * (2 / 3.f), end);
    }
    void add_bezier3_path(double seconds, Vec2 first, Vec2 second, Vec2 end) {
        curves_.push_back({seconds, first, second, end});
    }

    /// One step on: its direction, of length 1 (or 0 where the node stood still). None when it has arrived.
    std::optional<Vec2> update_bezier_path(double dt, Node& node);

private:
    /// Simpler curves are cubic ones too.
    struct Curve {
        double seconds;
        Vec2 first, second, end;
        Vec2 at(float t) const;
    };

    std::vector<Curve> curves_;
    size_t current_ = 0;
    double run_ = 0;  // seconds on the current curve
    Vec2 origin_, last_;
    bool started_ = false;
};
