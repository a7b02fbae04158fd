#pragma once

#include <functional>

#include "engine/timer_list.h"
#include "net/packet_mgr.h"

/// What the session wants to happen later, whichever view is open then. It ends with the session, unheard. What belongs
/// to a view is the view's own: `after` and `every` of a node.

/// Calls once, so many seconds from now.
void add_common_timer(double seconds, std::function<void()> callback);

/// Sends a message so many seconds from now. Whatever a screen asks for at its start is spread this way.
template <Message M>
void add_msg_sender_timer(double seconds, M message) {
    add_common_timer(seconds, [message = std::move(message)] { JexSendMsgToS(message); });
}

void remove_all_timers();
void update_all_timers(double dt);  // every tick, by the root node
