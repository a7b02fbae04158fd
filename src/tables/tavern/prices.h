#pragma once

#include "base/cells.h"
#include "tables/id_types.h"

// What the tavern takes, out of the game's constants: the client shows it, and the servers take it.

inline constexpr int32_t kEnergyFromVip = 5;  // pays for calls from this level on

/// One kind of draw.
struct DrawCost {
    int32_t free_a_day = 0;  // single ones
    ItemCount ticket;        // for each
    ItemCount gems;          // in its place; nothing where the draw doesn't take them
    double ten_for_gems = 1;

    ItemCount tickets(int32_t draws) const { return {ticket.mCfgID, ticket.mCount * draws}; }
    ItemCount diamonds(int32_t draws) const;
    bool takes_diamonds() const { return gems.mCount > 0; }
};
/// By its system, from SID_PUB_COMM to SID_PUB_WISH.
DrawCost draw_cost(int32_t system);
/// In place of a call's ticket.
ItemCount call_for_energy(int32_t race);

/// How many wishes a day has, for coins and for diamonds.
struct WishLimits {
    int32_t items, gems;
};
WishLimits wish_limits();
int32_t wishes_from_vip();  // before their stage opens them

/// For another hero in place of one of this grade; nothing where none is exchanged.
ItemCount getHeroZHCost(int32_t grade);
