#pragma once

#include <functional>
#include <optional>
#include <set>
#include <vector>

#include "net/message_node.h"

inline constexpr int32_t kRuneKinds = 5;

/// What can stand in a formation, and then the formations: they are looked at together with the units in them.
void keep_units_known();

/// Waits until the client knows enough of the player to open the hall: his formations, and every unit that can stand in
/// one. Before that nobody may judge a formation, since its members would look as if they were lost.
///
/// What hasn't come after a while is asked for again, for some seconds. Then the main formation alone must do: without
/// it the way into the game has failed. Units are awaited for as long as it takes.
class StartCheck {
public:
    StartCheck();

    enum class State { Waiting, Partly, Ready, Failed };
    State tick(double dt);
    /// The hall doesn't wait for runes: they stand in no formation that it shows.
    bool lacks_runes() const { return std::ssize(rune_lists_) < kRuneKinds; }
    static void ask_for_runes();  // once more

private:
    struct Part {
        std::function<void()> ask;
        bool here = false;
    };

    void hear_buildings();
    void ask_again();

    QvMsgNode node_;
    std::vector<Part> parts_;
    std::optional<std::set<int32_t>> buildings_;  // whose levels haven't come; none before their list
    std::set<int32_t> rune_lists_;                // kinds that have come
    double mInitDelay = 0.6;                      // seconds until the next look
    int mTryInit = 0;
};
