#pragma once

#include <vector>

#include "engine/touch_catcher.h"

/// Lies over everything and sees every touch without keeping it: each leaves a small glow. It also does what has to be
/// done for as long as the app runs, whatever is open: tells the web service now and then that the player is online,
/// keeps the screen lit, looks for news on every return to the app, takes in the parts of the client that come later,
/// and asks before the back key leaves the game.
class QvUIScreen : public TouchCatcher {
public:
    QvUIScreen();
    void tick(double dt) override;

private:
    void show_touch(Vec2 point);
    void report_online() const;
    void take_parts();

    std::vector<const char*> mAnimas;  // the glows in turn, the next one last
    size_t missing_parts_ = 0;
};

void add_screen_saver();  // to the root node
