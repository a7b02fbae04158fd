#pragma once

#include <cstdint>
#include <string>

/// How far the player has been shown around. Both accounts know everything already, unless somebody says otherwise
/// before the account is opened: so nobody else's test meets the guide.
struct GuideBook {
    bool guided = false;  // he is to be shown around
    int32_t step = 1;
    std::string marks;
};
