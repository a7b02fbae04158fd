#include "purchase/offers.h"

#include <vector>

#include "base/owner.h"

namespace {

struct Tellers {
    std::vector<std::function<std::optional<std::string>(int32_t)>> all;
};

}  // namespace

void tell_offers(std::function<std::optional<std::string>(int32_t product)> teller) {
    session().get<Tellers>().all.push_back(std::move(teller));
}

std::string offer_now(int32_t product) {
    for (const auto& teller : session().get<Tellers>().all) {
        if (auto offer = teller(product)) return *offer;
    }
    return "always";
}
