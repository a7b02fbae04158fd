#pragma once

#include <cstdint>

/// What the player gets for coming, growing and paying: sign-in, level gifts, month cards, the member privilege, and
/// the gifts for his first payment.
void add_welfare();

/// Month cards come by themselves when the player's top-ups have reached their price. The page can sell them too.
enum class CardSale { ByTopUps, Direct };

/// On the page with this system id, also a closed one. 0: the first that is open.
void createFuLiMainView(int32_t page = 0, CardSale cards = CardSale::ByTopUps);

void create_view_first_pay(int32_t offer = 1);  // not while the guide speaks
void close_recharge_view();
