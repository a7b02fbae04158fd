#pragma once

/// When something that may change an answer left for the game's server, by the steady clock. One a session.
struct LastChange {
    double at = -1;
};
