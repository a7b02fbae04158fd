#pragma once

#include "net/message.h"

/// Adds every message that the client and its servers exchange: `add_bag_messages` of `bag.cpp`, and so on.
void add_all_messages(MessageCatalogue& all);
