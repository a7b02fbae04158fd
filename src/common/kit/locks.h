#pragma once

#include <functional>
#include <string>

/// Waiting for the server: nothing can be touched until somebody ends it or its time is up. There is one at a time, and
/// it closes an open message box. What it shows, it shows only after a moment, so a quick answer leaves no flicker.
struct WaitLock {
    double seconds = 5;
    std::string text;            // shown with the seconds that are left; "": nothing
    std::function<void()> late;  // called only when the time is up
    /// Told every tick how much is left, and at the end that nothing is.
    std::function<void(double left, double full)> progress;
    bool dimmed = true;
};
void RunWaitLock(WaitLock lock);
void EndWaitLock();

/// The same, unseen: for a screen that is just being built.
void lock_world_touch(double seconds = 1, std::function<void()> late = {});

/// Other reasons to keep fingers away. Each holds by itself; a message box frees them all, since it wants an answer.
enum class TouchLock {
    Moment,   // one screen gives way to another: ends by itself
    Channel,  // the shop's window lies over the game
    Battle,   // a battle, its result or a window is on the way; where that takes longer, it says so
};
void lock_global_touch(TouchLock lock = TouchLock::Moment, double seconds = 0.5);  // the seconds are a moment's
void free_global_touch(TouchLock lock = TouchLock::Moment);

/// Something is on its way, or being waited for: no time for a word that can wait.
bool is_touch_locked();
