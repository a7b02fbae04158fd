#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// A window can outlive what it sells: a season ends, a day begins, another pack takes a place. Whoever sells something
// for a time says here what it is just now, and the purchase road pays for nothing that the player wasn't shown.

/// Asked about any product: none for somebody else's, "" for one that isn't on sale now, and else words that change
/// whenever a purchase would bring something else.
void tell_offers(std::function<std::optional<std::string>(int32_t product)> teller);

/// What nobody speaks for is always on sale, and always the same.
std::string offer_now(int32_t product);
