#pragma once

#include <vector>

#include "engine/cover.h"
#include "engine/widget.h"

/// What the stage does with the tree of nodes, frame by frame. Tests use it without a window.
class NodeTree {
public:
    NodeTree();
    ~NodeTree();

    Node& root() { return *root_; }
    void tick(double dt);           // timers, actions and every node's own tick
    void draw(Canvas& canvas);      // what can be seen
    void draw_all(Canvas& canvas);  // also what lies below a picture that fills the frame
    static void end_frame();        // those who were let go die now

private:
    friend class Node;
    void keep_busy(Node& node);  // has something to do at every tick from now on
    void let_rest(Node& node);

    std::vector<Node*> busy_;  // in the order in which they came, with gaps
    Owned<Node> root_;
    WayToCover way_;  // kept for its memory, like the boards
    std::vector<BoardAhead> boards_;
    std::vector<ReplacedBoard> replaced_;
};

/// A finger has come down somewhere, whoever gets the touch.
inline constexpr EventKey<Vec2> TOUCH_BEGAN{"TOUCH_BEGAN"};

/// Brings fingers to the widgets below them.
class TouchDispatcher {
public:
    explicit TouchDispatcher(Node& root) : root_(root) {}
    ~TouchDispatcher();

    void down(int finger, Vec2 world);
    void move(int finger, Vec2 world);
    void up(int finger, Vec2 world);
    void cancel_all();  // the app went to the background
    void next_frame();  // only then the player sees what a tap has changed

private:
    friend class Widget;
    struct Finger {
        int id = 0;
        Touch touch;
        double pressed = 0;               // when, by the steady clock
        bool moving = false;              // beyond the trembling
        std::vector<Widget*> touched;     // none in place of those who got their end
        std::vector<Weak<Widget>> found;  // where it came down
        bool ignored = false;             // it belongs to the tap before
    };

    bool find_touched(Node& node, Vec2 point, Vec2 world, std::vector<Widget*>& touched) const;
    std::shared_ptr<Finger> finger(int id) const;
    void tell(Finger& finger, size_t index, TouchPhase phase);
    void end(Finger& finger, TouchPhase phase, const Widget* but = nullptr);
    void forget(Widget& widget);
    std::vector<Widget*> find_touched(Vec2 world) const;
    bool is_meant_for_another(Vec2 world) const;

    Node& root_;
    std::vector<std::shared_ptr<Finger>> fingers_;
    struct {
        double first = -1, latest = -1;  // presses of some quick ones
        double seen = -1;                // what the first has changed
        int frames = 0;                  // since then
        Vec2 where;
        std::vector<Weak<Widget>> found;
    } last_tap_;
};
