#pragma once

#include "engine/node.h"
#include "net/message_node.h"

/// A node hears of one kind of message until it is removed; a second handler for it takes the first one's place.
///
///     on_message(*this, [this](const JxGetBagMsgAck& bag) { … });
template <class Handler>
void on_message(Node& node, Handler handler) {
    if (Subscription made = wait_for_message(std::move(handler), &node)) node.hold(std::move(made));
}
