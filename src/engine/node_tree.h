#pragma once

#include <vector>

#include "engine/widget.h"

/// What the stage does with the tree of nodes, frame by frame. Tests use it without a window.
class NodeTree {
public:
    NodeTree();
    ~NodeTree();

    Node& root() { return *root_; }
    void tick(double dt);  // timers, actions and every node's own tick
    void draw(Canvas& canvas);
    static void end_frame();  // those who were let go die now

private:
    Owned<Node> root_;
};

/// Brings fingers to the widgets below them.
class TouchDispatcher {
public:
    explicit TouchDispatcher(Node& root) : root_(root) {}

    void down(int finger, Vec2 world);
    void move(int finger, Vec2 world);
    void up(int finger, Vec2 world);
    void cancel_all();  // the app went to the background

    /// A list takes a finger over for itself: whoever had it gets "cancelled".
    static void take_over(Widget& list, int finger);

private:
    struct Finger {
        int id = 0;
        Touch touch;
        bool moving = false;  // beyond the jitter
        std::vector<Weak<Widget>> hit;
    };

    Node& root_;
    std::vector<Finger> fingers_;
};
