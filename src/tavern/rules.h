#pragma once

#include <vector>

#include "base/cells.h"
#include "tables/tavern/prices.h"
#include "tavern/config.h"

struct ItemPoolsCsv;

// What the tavern's draws cost and whether they can be had. Buttons and red dots ask the same functions.

const PubCommonProp* getPubCommonProp(int32_t draw);  // none for calls and wishing
inline bool checkIsCommonPub(int32_t draw) { return getPubCommonProp(draw); }
inline bool checkIsRacePub(int32_t draw) { return draw >= PUB_RACE_1 && draw <= PUB_RACE_5; }
int32_t getPubSysID(int32_t draw);  // 0 for what is no draw

bool checkPubIsOpen(int32_t system);
inline bool checkIsOpen(int32_t draw) { return checkPubIsOpen(getPubSysID(draw)); }
/// Those of the four that have a card now, in the cards' order.
std::vector<const PubCommonProp*> open_common_draws();

/// What a button says, and what a touch on it may do.
struct DrawPrice {
    ItemCount cost;
    bool free = false;
    bool discounted = false;
    bool can_pay = false;
};
/// A free single draw first, then tickets, then diamonds where the draw takes them.
DrawPrice common_price(const PubCommonProp& draw, int32_t count);
bool isFree(int32_t draw);
bool isCanTenRecruit(int32_t draw);  // with tickets

// The race call
DrawPrice race_price();
int64_t getPubRacePower();  // energy that calls have left behind
bool can_call_for_energy(int32_t race);

// Wishing
const std::vector<const ItemPoolsCsv*>& getPubWishRewardTbl();  // what the well may give
/// Coins, and diamonds where he lacks them or has wished for as many as a day allows.
DrawPrice wish_price(int32_t count);

/// The races whose heroes can be wished for in a draw; for PUB_RACE_1 those that can be exchanged.
std::vector<int32_t> getRaceTblByPubID(int32_t draw);
/// The legends of those races, as units.
std::vector<int32_t> wish_candidates(int32_t draw);

// The exchange
bool is_in_temple(int64_t hero);
/// The player's heroes that can be offered, the best first; those of the temple, who can't, at the end.
std::vector<int64_t> exchange_candidates();
