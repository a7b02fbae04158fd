#include "purchase/offers.h"

#include <utility>
#include <vector>

#include "base/owner.h"
#include "common/hub/named_ends.h"

namespace {

std::vector<Seller>& sellers() { return session().get<std::vector<Seller>>(); }

}  // namespace

void tell_offers(Seller seller) {
    if (seller.end) ask_past_end(seller.end, seller.ask);
    sellers().push_back(std::move(seller));
}

std::string offer_now(int32_t product) {
    for (const Seller& seller : sellers()) {
        if (auto offer = seller.offer(product)) return *offer;
    }
    return "always";
}

void renew_offer(int32_t product) {
    for (const Seller& seller : sellers()) {
        if (seller.offer(product)) return seller.ask();
    }
}
