#pragma once

#include <functional>
#include <mutex>
#include <vector>

/// Where workers leave what the main thread must hear. The main loop empties it between two frames, in order.
class Mailbox {
public:
    void post(std::function<void()> news);  // from any thread
    void deliver();

private:
    std::mutex mutex_;
    std::vector<std::function<void()>> waiting_;
};

Mailbox& mailbox();

/// Everything of this folder that happens between two frames: replies, downloads, changed settings. Called every tick.
void poll_device();
