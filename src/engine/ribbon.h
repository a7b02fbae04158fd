#pragma once

#include <deque>

#include "engine/node.h"
#include "engine/picture.h"

/// The trail behind something that moves: an arrow, a flying coin. It hangs beside what it follows, in the node that
/// both move in, and fades behind it.
class Ribbon : public Node {
public:
    /// The picture lies along the trail, its right edge at the head.
    Ribbon(Node& follows, float width, double seconds, Picture picture);

    /// Removes itself when the followed node has gone and the trail has faded.
    void tick(double dt) override;
    void draw(Canvas& canvas) override;

private:
    struct Point {
        Vec2 at;
        double age = 0;
    };

    Weak<Node> follows_;
    float width_;
    double seconds_;
    Picture picture_;
    std::deque<Point> points_;  // the newest first
};
