#pragma once

#include <cstdint>
#include <vector>

#include "hero/page.h"
#include "player/things.h"

// A hero over the whole screen. There is one such window: another takes its place. When it goes, whoever closes it,
// HERO_BAG_EVENT, HERO_PUB_EVENT and HERO_DETAIL_CLOSE are raised.

/// One of the player's own, on a page. The arrows lead through `list`; without one he is alone.
void createRoleDetailView(int64_t hero, std::vector<int64_t> list = {}, HeroPageTag page = Page_LevelUp);
/// A kind of the collection, at its highest grade and level.
void show_hero_kind(int32_t unit, std::vector<int32_t> list = {});
/// Any hero steps forward, at its grade. A touch closes it, though not before one has seen who it is. False where no
/// table knows the hero.
bool showHeroDetail(const HeroDT& hero);
/// The same for one who joins the player: the first of its kind is greeted as new, and is known from then on.
bool showDetail(const HeroDT& hero, bool isNotNew = false);
/// The same greeting for one who only might join: nothing is remembered.
bool show_hero_offer(const HeroDT& hero);

void removeRoleDetailView();
int64_t getCurrentHeroId();  // the owned hero whose details are open; 0 for none
