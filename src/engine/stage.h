#pragma once

#include <functional>
#include <string>

#include "engine/node.h"

struct StageOptions {
    int width = 540, height = 960;  // of the window, in points; its shape is kept for good
    std::string title;
    bool blind = false;  // no window and no graphics chip: for tests, which step it by hand
};

/// The window, what hangs in it, and the loop that keeps it alive.
///
/// Logic ticks at a fixed 60 a second and drawing follows. After a slow frame a few ticks are made up for; after the
/// background none are. Whatever must not happen inside a callback is asked for with `later`.
class Stage {
public:
    explicit Stage(const StageOptions& options);
    ~Stage();

    /// The root of everything that is seen, in frame pixels: layers scale design units to it.
    Node& root();
    Size frame() const;

    /// Runs until somebody quits. Returns the exit code.
    int run();
    void quit(int code = 0);

    /// One step by hand, for tests and pictures: logic for so many seconds in ticks, then the end of the frame.
    void step(double seconds);
    void draw();
    void rehearse();  // all of drawing but the graphics chip's share: lists learn what is seen, the cost is counted
    bool save_picture(const std::string& png);  // of what was drawn last

    /// What the last frame cost, for those who look at the speed.
    struct Cost {
        int batches = 0, quads = 0;  // calls to the graphics chip, and all that they drew
        double seconds = 0;          // from one frame to the next
    };
    Cost cost() const;

    void set_background(Color color);  // behind everything

    /// Called at every tick, before the nodes: connections and downloads hand over their news here.
    Subscription on_tick(std::function<void(double dt)> callback);

    /// A finger goes down, moves, goes up: from the window, or from a test. Points are frame pixels, y up.
    void finger_down(int finger, Vec2 point);
    void finger_move(int finger, Vec2 point);
    void finger_up(int finger, Vec2 point);
    void press_back();                  // the phone's back key
    void set_in_background(bool gone);  // as the system says it

    /// What the player writes, while somebody listens: the keyboard of a phone shows for as long. `box` is where it is
    /// written, in frame pixels, so that input methods keep off it.
    struct Writing {
        enum Kind { Text, Composing, Backspace, Done } kind = Text;
        std::string text;  // of Composing: what stands there until the input method has made up its mind
    };
    Subscription on_writing(const Rect& box, std::function<void(const Writing&)> callback);
    void write(const Writing& writing);

    Subscription on_back(std::function<void()> callback);
    Subscription on_background(std::function<void(bool in_background)> callback);

private:
    struct Inside;
    std::unique_ptr<Inside> inside_;
};

Stage& stage();  // the app's; made in main, or by a test
