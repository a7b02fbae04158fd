#pragma once

#include <string>

#include "base/json.h"

/// What the web service wants to know of an account that the shop's SDK has logged in. Each SDK has a form of its own.
std::string make_sdk_form(const Json& account);

/// The account that the client makes by itself.
struct OwnParty {
    std::string id;       // its key, the same at every start
    bool is_new = false;  // and lost with this start, unless the settings can be saved
};
OwnParty own_party();
