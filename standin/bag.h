#pragma once

#include "base/cells.h"
#include "protocol/bag.h"
#include "protocol/gained_items.h"
#include "protocol/item_get_way.h"
#include "standin/refusals.h"
#include "standin/server.h"
#include "tables/special_items.h"

/// The player gains items, or pays with them when the count is negative; the client hears of it.
void change_item(StandIn& servers, int32_t item, int32_t by, int32_t way = 0);

int64_t count_held(const Account& account, int32_t item);

/// Takes all this from the player. Where he has less of anything, nothing is taken and the code says what he lacks.
///
///     if (const Refusal why = take_price(servers, row->mCost, TRAIN_OPT)) return Trained{.mRet = why};
[[nodiscard]] Refusal take_price(StandIn& servers, const std::vector<ItemCount>& price, int32_t way = 0);
/// What `take_price` would say.
Refusal check_price(const Account& account, const std::vector<ItemCount>& price);
/// Whether `take_price` took it, for a reply that has no room for the reason.
bool pay(StandIn& servers, const std::vector<ItemCount>& price, int32_t way = 0);

/// The player receives this; what to show him of it.
GainedItemRecord hand_over(StandIn& servers, const ItemCount& item, int32_t way);
/// The player receives all this at once, and is shown what it was, each thing with its sum.
void give(StandIn& servers, const std::vector<ItemCount>& items, int32_t way);
/// The same where heroes may be among it.
void hand_out(StandIn& servers, const std::vector<FuncItemGain>& gains, int32_t way);
