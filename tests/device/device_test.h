#pragma once

#include <chrono>
#include <functional>
#include <thread>

#include "device/mailbox.h"
#include "tests/device/test_storage.h"

/// Lets the workers work until this holds.
inline bool let_work_until(const std::function<bool()>& done) {
    for (int i = 0; i < 60'000 && !done(); ++i) {
        poll_device();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
}
