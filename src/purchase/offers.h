#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// A window can outlive what it sells: a season ends, a day begins, another pack takes a place. Whoever sells something
// for a time says here what it is just now, and the purchase road pays for nothing that the player wasn't shown.

struct Seller {
    /// Asked about any product: none for somebody else's, "" for one that isn't on sale now, and else words that change
    /// whenever a purchase would bring something else.
    std::function<std::optional<std::string>(int32_t product)> offer;
    /// Has the server say anew what is on sale.
    std::function<void()> ask;
    /// When what it has said is over (`ask_past_end`).
    std::function<int64_t()> end = {};
};
void tell_offers(Seller seller);

/// What nobody speaks for is always on sale, and always the same.
std::string offer_now(int32_t product);
/// For who was refused what he had been shown: its seller asks, and he sees what there is instead.
void renew_offer(int32_t product);
