#pragma once

#include <string>
#include <vector>

#include "net/message.h"

/// One field of a message as it goes over the wire. A body is its fields' bytes, one after the other.
struct WireField {
    enum Kind {
        Number,
        Real,
        Count,  // of the list that follows
        Text,   // with its length in front
        Sealed,
    };
    Kind kind = Number;
    std::string bytes;
};

/// Takes a message apart, for whoever works on messages without knowing their structs.
std::vector<WireField> fields_of(const MessageType& type, void* message);
