#pragma once

#include <functional>

#include "engine/stage.h"

/// The whole client: its window, and one session after the other in it.
///
/// `begin` starts a session: it says what there is and shows the first view. It is called at the start and whenever
/// somebody has asked for a restart, which ends everything of the session before, also its root node.
class Client {
public:
    Client(const StageOptions& window, std::function<void()> begin);
    ~Client();

    /// Until the player leaves. Returns the program's exit code, or that it shall be started anew.
    int run() { return stage_.run(); }
    static constexpr int kRelaunch = -1;
    Stage& stage() { return stage_; }

private:
    void run_game_app();  // begins a session
    void end_session();
    void tick(double dt);
    void obey_request();

    Stage stage_;
    std::function<void()> begin_;
    Subscription ticks_, background_;
};
