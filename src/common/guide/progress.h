#pragma once

#include <cstdint>
#include <string_view>

#include "base/subscription.h"
#include "common/guide/chains.h"

/// Remembers how far the player has been led: on this device, and at the server.
class GuideProgress {
public:
    GuideProgress();

    const GuideRecord& record() const { return record_; }
    bool is_known() const { return known_; }  // the server has told its memory, and how far the player has fought
    void load();  // what this device knows, before anybody else speaks
    /// The server's memory, when the player comes in.
    void update_system_guide_table(int32_t step, std::string_view marks);
    /// A step that the server names later. It is its will, unless it only repeats what it was told: then false.
    bool update_guide_step(int32_t step);

    void reached(int32_t step);  // he goes on there
    void finished(int32_t mark);

private:
    void keep();
    void tell_server();

    GuideRecord record_;
    bool known_ = false;
    bool untold_ = false;  // the server hasn't repeated it yet
    Subscription reconnected_;
};
