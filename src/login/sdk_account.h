#pragma once

#include <string>

#include "base/json.h"

/// What the web service wants to know of an account that the shop's SDK has logged in. Each SDK has a form of its own.
std::string make_sdk_form(const Json& account);

/// The key of an account that the client makes by itself, the same at every start.
std::string own_party_id();
