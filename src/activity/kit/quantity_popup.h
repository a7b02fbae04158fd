#pragma once

#include <functional>
#include <optional>

#include "base/cells.h"
#include "common/cells/thing_cell.h"

struct ActCsvExItemPool;

/// Asks how many of something the player wants for his coins.
struct QuantityRequest {
    Thing reward;                                // of one exchange
    ItemCount price;                             // the same
    std::function<int64_t()> left;               // how many there are
    std::function<void(int64_t quantity)> func;  // the pop-up closes after it

    int64_t most() const;  // what he can pay of those; at a price of 0, all
};
/// False, and nothing opens, where he can't have a single one.
bool createExchangeItemView(QuantityRequest request);

/// What an entry of an exchange pool gives.
Thing get_exchange_thing(const ActCsvExItemPool& entry);
std::string name_of_thing(const Thing& thing);
