#pragma once

/// The game server's: shut from the player's introduction until its answer, since nobody listens there before.
struct Door {
    static constexpr int kIntroduction = 201;
    bool shut = false;
};
