#pragma once

#include "net/message.h"

/// Adds every message that the client and its servers exchange. A new feature's file joins the list in catalogue.cpp.
void add_all_messages(MessageCatalogue& all);
