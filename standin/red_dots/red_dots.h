#pragma once

#include <cstdint>
#include <set>

class StandIn;

/// The systems in which something waits that only the server knows of: unread mail, a full mine, a new frame. The
/// client asks for them when it enters, and says when a dot has gone out. A share of the account may add to them.
struct RedNews {
    std::set<int32_t> systems;
};

/// Something of that kind has just happened: the client hears of it at once.
void light_red_dot(StandIn& servers, int32_t system);
