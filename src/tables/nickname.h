#pragma once

#include <string>

/// A name proposed to a new player, put together from the word parts of the nickname table. Loads it on first use;
/// "" where there are no parts.
std::string get_random_nickStr();
