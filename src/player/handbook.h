#pragma once

#include <cstdint>
#include <map>

#include "base/event.h"
#include "base/owner.h"
#include "player/things.h"
#include "protocol/hero.h"

/// Every hero that the player has ever had. A new one is celebrated once, brings a reward, and lends its face as an
/// avatar.
struct Handbook {
    std::map<int32_t, HandbookHero> heroes;  // by unit
};
inline const std::map<int32_t, HandbookHero>& getHerosRecord() { return session().get<Handbook>().heroes; }

int32_t getHeroAwardState(int32_t unit);  // -1: never had, 0: its reward waits, 1: taken
bool check_new_head_red();                // an avatar waits to be looked at

inline constexpr EventKey<bool> ROLE_REF_RED{"ROLE_RED_REF"};  // follows HEAD_REF_RED, for the player's own card

/// The player has seen this hero step forward. If it is the first of its kind, its reward waits from now on.
void setHeroGotRecord(int32_t unit);
/// Whether this one shall step forward: one never seen before that isn't plain, or a rare one.
bool is_new_or_rare(const HeroDT& hero);
/// The same for one who joins the player: the plain ones are known from then on without a greeting.
bool getNeedShowDetailSt(const HeroDT& hero);
