#pragma once

#include <cstdint>
#include <set>
#include <string_view>

#include "base/subscription.h"
#include "common/guide/chains.h"

/// Remembers how far the player has been led: on this device, and at the server.
class GuideProgress {
public:
    GuideProgress();

    const GuideRecord& record() const { return record_; }
    bool is_known() const { return known_; }  // the server has told its memory, and how far the player has fought
    void load();                              // what this device knows, before anybody else speaks
    /// The server's memory, when the player comes in. True: he goes on elsewhere than this device knew.
    bool update_system_guide_table(int32_t step, std::string_view marks);
    /// A step that the server names later. It is its will, unless it only repeats what it was told: then false.
    bool update_guide_step(int32_t step);

    void reached(int32_t step);  // he goes on there
    void finished(int32_t mark);

    /// The steps behind him in this stretch: whoever comes back to it isn't told again what they say.
    bool has_passed(int32_t step) const { return passed_.contains(step); }
    bool pass(int32_t step);  // false: he had been there

private:
    void keep();
    void tell_server();

    GuideRecord record_;
    bool known_ = false;
    std::set<int32_t> passed_;
    bool untold_ = false;  // the server hasn't repeated it yet
    Subscription reconnected_;
};
