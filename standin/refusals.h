#pragma once

#include <cstdint>

/// The result of most requests. The client has a text for each refusal, in its table of errors.
enum Refusal : int32_t {
    GRANTED = 0,
    REFUSED = 2,  // for no reason that a player could mend
    TOO_LITTLE_GOLD = 10,
    TOO_FEW_GEMS = 11,
    TOO_FEW_ITEMS = 12,
    BAG_IS_FULL = 13,
    HERO_BAG_IS_FULL = 14,
    LEVEL_TOO_LOW = 15,
    NOT_REACHED = 16,  // a condition isn't met
    NO_TRIES_LEFT = 17,
    ALREADY_TAKEN = 18,
    EVENT_IS_OVER = 19,
    PLAYER_IS_AWAY = 20,
    NAME_IS_TAKEN = 21,
    NAME_IS_UNFIT = 22,
    GUILD_IS_FULL = 23,
    NO_RIGHT = 4001,  // by the position in a guild
    PRESIDENT_MUST_STAY = 4002,
    GUILD_IS_CLOSED = 4003,
    TOO_LITTLE_CONTRIBUTION = 4004,
    POSITION_IS_FULL = 4005,
    TOO_MANY_FRIENDS = 24,
    OPPONENT_IS_BUSY = 25,
    PRICE_HAS_CHANGED = 26,
};
