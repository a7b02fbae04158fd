#pragma once

#include "standin/server.h"

struct WearLimit;

/// None where the player has no such hero.
HeroBagRecord* find_hero(Account& account, int64_t hero);

/// A hero of level 1 joins the player.
void add_hero(StandIn& servers, int32_t unit, int32_t grade);

/// What a hero wears, by type and by place within it, from 0. Places that aren't there are made.
HeroEquip& worn_by(HeroBagRecord& hero, EquipType type, int32_t place);

/// By his grade and the level that he fights with.
bool may_wear(const Account& account, const HeroBagRecord& hero, const WearLimit& limit);

/// They leave the player, his formations, the temple, their cities and their soul links; what they wore goes back into
/// the bags. That they are gone, the caller tells the client. Pointers to heroes don't outlast it.
void use_up(StandIn& servers, const std::vector<int64_t>& heroes);

/// The six best heroes serve in the temple; the client hears of it when they are others, or have other levels.
std::vector<int64_t> priests_of(const Account& account);
void tell_priests(StandIn& servers);
/// The temple's own level, or until it has one that of its weakest priest.
int32_t shared_level_of(const Account& account);
