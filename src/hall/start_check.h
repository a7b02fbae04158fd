#pragma once

#include <functional>
#include <vector>

#include "net/message_node.h"

/// Waits until the client knows enough of the player to open the hall: his formations, and every unit that can stand in
/// one. Before that nobody may judge a formation, since its members would look as if they were lost.
///
/// What hasn't come after a while is asked for again, for some seconds; then the way into the game has failed.
class StartCheck {
public:
    StartCheck();

    enum class State { Waiting, Ready, Failed };
    State tick(double dt);

private:
    struct Part {
        std::function<void()> ask;
        bool here = false;
    };

    bool ask_again();

    QvMsgNode node_;
    std::vector<Part> parts_;
    double mInitDelay = 0.6;  // seconds until the next look
    int mTryInit = 0;
};
