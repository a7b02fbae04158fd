#pragma once

#include <cstdint>

#include "base/owner.h"

/// What decides whether a feature of the game is open, shown or over for this player.
struct ModuleFacts {
    bool debug = false;       // developers enter everything
    int64_t server_time = 0;  // of the server's clock now, in seconds since 1970
    int32_t server_day = 0;   // 1 on the day on which the server opened
    int32_t stage = 0;        // main stages cleared
    int32_t player_level = 0;
    int32_t cities = 0;        // castle cities held in the territory
    int32_t spirit_level = 0;  // of the hall of valour
};

struct StrongestHero {
    int32_t unit = 0;  // 0: the player has no hero
    int32_t grade = 0;
    int32_t level = 0;
};

/// What the tables' rules ask about the player. The player's store answers; before there is one, nobody owns anything.
class PlayerFacts {
public:
    virtual ~PlayerFacts() = default;

    /// How many of a thing the player has, whichever bag it lies in.
    virtual int64_t get_my_unique_item(int32_t item) const { return static_cast<void>(item), 0; }
    virtual int64_t get_bag_relic(int32_t relic) const { return static_cast<void>(relic), 0; }
    virtual ModuleFacts module_facts() const { return {}; }

    // Growth and combat power
    virtual int32_t getVahaHeroLv() const { return 1; }  // the shared level of the hall of valour
    virtual StrongestHero getMaxHeroObj() const { return {}; }
    virtual int32_t get_castle_level() const { return 1; }
    virtual int32_t get_archer_level() const { return 0; }  // 0: no archers yet
    virtual double get_temple_star_power(int32_t star_kind) const { return static_cast<void>(star_kind), 0; }
    virtual double get_unit_slot_rune_power(int32_t unit_kind) const { return static_cast<void>(unit_kind), 0; }
    virtual double get_shenx_power(int32_t statue_kind) const { return static_cast<void>(statue_kind), 0; }
};

/// Plugged in by `session().put<PlayerFacts>(…)`.
inline const PlayerFacts& player_facts() { return session().get<PlayerFacts>(); }
