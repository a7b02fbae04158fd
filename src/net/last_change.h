#pragma once

#include "base/event.h"

/// When something that may change an answer left for the game's server, by the steady clock. One a session.
struct LastChange {
    double at = -1;
};

/// It leaves now: the id of its request.
inline constexpr EventKey<int> EVN_CHANGE{"Change"};
