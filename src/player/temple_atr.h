#pragma once

#include <cstdint>

#include "tables/temple_kinds.h"

class BonusSource;
struct BattleGear;
struct JXUnitDT;
struct QvBagHERO;

// What temple and statues give to whole families of units: constellations to all but heroes, the source of magic to the
// heroes of each race, statues to everybody but archers and the castle, and waking up to a hero by itself.

// For battles, as groups of operations
void add_star_temple_atr(const JXUnitDT* unit, BattleGear& gear, const BonusSource& source);
void add_shenx_atr_to_cobj(StatueKind statue, BattleGear& gear, const BonusSource& source);
void add_temple_magic_atr(const JXUnitDT* unit, BattleGear& gear, const BonusSource& source);
void add_wake_atr(int32_t wake_level, BattleGear& gear);

// For units outside battles
void apply_temple_to_baghero(QvBagHERO& unit, const BonusSource& source);
void apply_magic_to_baghero(QvBagHERO& unit, const BonusSource& source);
void apply_shenx_atrs(StatueKind statue, QvBagHERO& unit, const BonusSource& source);
void apply_wake_to_baghero(QvBagHERO& unit);
