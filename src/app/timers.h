#pragma once

#include <functional>
#include <vector>

#include "engine/timer_list.h"
#include "net/packet_mgr.h"

/// What the session wants to happen later, whichever view is open then. It ends with the session, unheard. What belongs
/// to a view is the view's own: `after` and `every` of a node.

/// Calls once, so many seconds from now.
void add_common_timer(double seconds, std::function<void()> callback);

/// A message, so many seconds from now: neither the server nor a frame gets all at once.
///
///     send_staged({{0.10, JexMagicDetailMsg{}}, {0.14, JexMsgPlayerInfo{role}}});
struct StagedMessage {
    template <Message M>
    StagedMessage(double after, M message)
        : seconds(after), send([message = std::move(message)] { JexSendMsgToS(message); }) {}

    double seconds;
    std::function<void()> send;
};
void send_staged(const std::vector<StagedMessage>& messages);

void remove_all_timers();
void update_all_timers(double dt);  // every tick, by the root node
