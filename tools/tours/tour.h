#pragma once

#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <vector>

#include "tests/hands/need.h"

using namespace hands;  // tap, pass, wait_until and the others, as in tests

class StandIn;

/// A walk through the client that looks at every screen: for faults, and to take its picture. A feature joins with a
/// file of its own here, which says how to get to its screens. Each file has a new account to itself. Every visit
/// begins in the hall, at the campaign's tab; what it opens is closed after it. It must not count on another visit,
/// since ONLY= leaves those out, and it ends at the first widget that isn't there. One that seems to leave something
/// behind is walked again, to see whether that piles up.
///
///     const bool tavern_visits[] = {
///         tour.visit("tavern", [] { open_system(SID_PUB); }),
///         tour.visit("tavern_ten", [] { open_system(SID_PUB); tap("btn_ten"); }, 3),
///     };
class Tour {
public:
    struct Visit {
        std::string name;
        std::function<void()> open;
        double seconds;  // until the picture is taken
        std::string file;
        bool newcomer = false;
        std::function<void(StandIn&)> prepare = {};  // his account, before he enters
    };
    using Place = std::source_location;

    /// A screen inside the game, as the veteran sees it.
    bool visit(std::string name, std::function<void()> open, double seconds = 1, Place place = Place::current()) {
        visits.push_back({std::move(name), std::move(open), seconds, place.file_name()});
        return true;
    }
    /// One that only a new player gets to. Each has a newcomer of its own, who has just come into the hall.
    bool visit_as_newcomer(std::string name, std::function<void()> open, double seconds = 1,
                           Place place = Place::current()) {
        visits.push_back({std::move(name), std::move(open), seconds, place.file_name(), true});
        return true;
    }
    /// The same for a newcomer whose account has come to some point.
    bool visit_prepared(std::string name, std::function<void(StandIn&)> prepare, std::function<void()> open,
                        double seconds = 1, Place place = Place::current()) {
        visits.push_back({std::move(name), std::move(open), seconds, place.file_name(), true, std::move(prepare)});
        return true;
    }
    /// The way into the game, with `take_picture` wherever there is something to see. It says whether it got there.
    bool enter_by(std::function<bool()> way, Place place = Place::current()) {
        enter = std::move(way);
        login_file = place.file_name();
        return true;
    }

    std::vector<Visit> visits;
    std::function<bool()> enter;
    std::string login_file;  // only its visits come that way
};
inline Tour tour;

// On the way ---------------------------------------------------------------------------------------------------------

/// The servers with their account (standin/server.h). What a visit changes there stays for the file's later ones.
StandIn& stand_in();

/// By its system id, as a button would, and half a second for the server's answers.
void open_system(int32_t system, int64_t subject = 0);

/// Something else to see on the way: it is searched for faults too.
void take_picture(const std::string& name);

/// Pictures are decoded in real time, which the tour is ahead of. Whether it had to wait.
bool await_pictures();

/// Ends the visit where there is nobody: a wrong server may have sent them all away.
template <class All>
auto first_of(const All& all) {
    if (all.empty()) lack("anybody to choose");
    return all.front();
}
