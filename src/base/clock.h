#pragma once

#include <cstdint>

/// The one source of time for logic, stand-in servers and tests.
///
/// It stands still until somebody steps it: the frame loop by the time that has passed, a test by whatever it wants.
/// So nothing in the client ever sleeps or reads the machine's clock.
class Clock {
public:
    /// Seconds since the client started. Never goes back, whatever the player does to the device's clock.
    double steady() const { return steady_; }

    /// The device's own clock, in seconds since 1970. For display and for the server's offset only.
    double device() const { return steady_ + device_offset_; }

    void step(double seconds) { steady_ += seconds; }
    void set_device(double unix_seconds) { device_offset_ = unix_seconds - steady_; }

private:
    double steady_ = 0;
    double device_offset_ = 1'750'000'000;  // some day in 2025, until the frame loop tells better
};

/// The client's clock; lives as long as the app.
Clock& game_clock();
