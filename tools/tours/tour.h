#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// A walk through the client that takes a picture of every screen. A feature joins with a file of its own here, which
/// says how to get to its screens; what a visit opens is closed after it.
///
///     static const bool tavern = tour.visit("tavern", [] { get_main_ctrl().onGoToMoudle(SID_TAVERN); });
class Tour {
public:
    struct Visit {
        std::string name;
        std::function<void()> open;
        double seconds;  // until the picture is taken
    };

    /// A screen inside the game.
    bool visit(std::string name, std::function<void()> open, double seconds = 1) {
        visits.push_back({std::move(name), std::move(open), seconds});
        return true;
    }
    /// The way into the game, with `take_picture` wherever there is something to see. It says whether it got there.
    bool enter_by(std::function<bool()> way) {
        enter = std::move(way);
        return true;
    }

    std::vector<Visit> visits;
    std::function<bool()> enter;
};
inline Tour tour;

// On the way ---------------------------------------------------------------------------------------------------------

/// Lets the client go on until this holds. False when it didn't happen in time.
bool wait_until(const std::function<bool()>& holds, double seconds = 10);

/// Touches the middle of a widget, wherever it lies on the screen. False where there is none that is shown.
bool tap(std::string_view name);

/// Pictures are decoded in real time, which the tour is ahead of. Whether it had to wait.
bool await_pictures();
void take_picture(const std::string& name);
