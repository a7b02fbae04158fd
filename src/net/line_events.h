#pragma once

#include "base/event.h"
#include "net/packet.h"

// What becomes of requests, for whoever waits for one without caring what its reply says.

/// So many seconds a request may wait for its answer. Then it counts as lost and may go out again; any sooner, a slow
/// server would be paid twice.
inline constexpr double kLongestAnswer = 10;

/// A reply has come, by the id of its request; also one that couldn't be read. Its handlers run after this.
inline constexpr EventKey<int> EVN_ANSWERED{"Answered"};

/// The line to the game server has ended: what had left on it will never be answered.
inline constexpr EventKey<> EVN_LINE_LOST{"LineLost"};

/// Somebody asks the game server a question, whether it can leave now or not.
inline constexpr EventKey<Packet> EVN_ASKED{"Asked"};

/// What lost answers would have said is known by now: no change is in doubt any more (packet_mgr.h).
inline constexpr EventKey<> EVN_CERTAIN{"Certain"};
