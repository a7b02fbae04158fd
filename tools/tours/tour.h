#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/node.h"

/// A walk through the client that takes a picture of every screen. A feature joins with a file of its own here, which
/// says how to get to its screens; what a visit opens is closed after it.
///
///     static const bool tavern = tour.visit("tavern", [] { get_main_ctrl().onGoToMoudle(SID_TAVERN); });
class Tour {
public:
    enum class When { Title, Game };  // before the player is in the game, or in it
    struct Visit {
        std::string name;
        std::function<void()> open;
        double seconds;  // until the picture is taken
        When when;
    };

    bool visit(std::string name, std::function<void()> open, double seconds = 1, When when = When::Game) {
        visits_.push_back({std::move(name), std::move(open), seconds, when});
        return true;
    }
    std::vector<Visit> visits(When when) const;  // by name

private:
    std::vector<Visit> visits_;
};
inline Tour tour;

// For what a visit does ----------------------------------------------------------------------------------------------

/// Lets the client go on until this holds. False when it didn't happen in time.
bool wait_until(const std::function<bool()>& holds, double seconds = 10);

/// Touches the middle of a widget, wherever it lies on the screen. False where there is none that is shown.
bool tap(std::string_view name);
