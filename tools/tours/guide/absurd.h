#pragma once

#include "base/random.h"
#include "net/message.h"
#include "net/packet.h"

// Messages that can be read, and make no sense. Nothing here knows any message's struct.

/// The same with some numbers and texts that no server would send, or with a list that is empty or very long.
Packet make_absurd(const MessageType& type, const Packet& packet, Random& dice);

/// One of its kind out of nothing.
Packet invent(const MessageType& type, Random& dice);
