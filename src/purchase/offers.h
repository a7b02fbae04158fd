#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

class Node;

// A window can outlive what it sells: a season ends, a day begins, another pack takes a place. Whoever sells something
// for a time says here what it is just now, and the purchase road pays for nothing that the player wasn't shown.

struct Seller {
    /// Asked about any product: none for somebody else's, "" for one that isn't on sale now, and else words that change
    /// whenever a purchase would bring something else.
    std::function<std::optional<std::string>(int32_t product)> offer;
    /// Has the server say anew what is on sale.
    std::function<void()> ask;
    /// When what it has said is over, by `get_local_time`; 0: never. Then it is asked until it names a later time: a
    /// server may begin its day a little late, and each offer at an hour of its own.
    std::function<int64_t()> end = {};
};
void tell_offers(Seller seller);

/// The end of an offer that has `seconds` left. With none left, the server hasn't begun the next one: what it had named
/// before still holds.
int64_t end_of_offer(int64_t seconds, int64_t before);
/// Of several, for `Seller::end`: the latest that is over, or else the next; 0 without any.
int64_t end_to_watch(const std::vector<int64_t>& ends);

/// What nobody speaks for is always on sale, and always the same.
std::string offer_now(int32_t product);
/// For who was refused what he had been shown: its seller asks, and he sees what there is instead.
void renew_offer(int32_t product);
void renew_ended_offers(Node& world);
