// The combat power of a unit. A hero's is its growth and all that it wears, plus what runes, source of magic and statue
// give to every hero of the player alike.

#include <cmath>

#include "player/battle_bag.h"
#include "player/power_news.h"
#include "tables/hero_grade.h"
#include "tables/item.h"
#include "tables/power.h"
#include "tables/temple_kinds.h"
#include "tables/unit.h"

double QvBagHERO::growth_power() const { return power_of_base_hero(get_base_level(), mColor, get_hero_cfg()); }

QvBagHERO::PowerBasis QvBagHERO::power_basis() const {
    PowerBasis basis{.level = get_base_level(), .color = mColor, .wake = mLvWake, .unit = mCfgID};
    for (size_t i = 0; i < mEquip.size(); ++i) basis.worn[i] = mEquip[i].mCfgID;
    basis.artifact = mEquip[EP_ARTIFACT - 1].mDbID;
    basis.gem = mEquip[EP_DMDEQUIP - 1].mDbID;
    if (basis.artifact > 0) basis.artifacts = get_battle_bag().artifact_changes();
    if (basis.gem > 0) basis.gems = get_battle_bag().gem_changes();
    return basis;
}

double QvBagHERO::power_by_itself() const {
    const BatOBJBag& bag = get_battle_bag();
    const double growth = growth_power();
    const Wearer wearer{get_hero_cfg(), growth};
    double power = growth;
    if (const QvWakeLv* wake = get_cfg_wake(mLvWake)) power += growth * wake->mPwrWak * 0.01;
    for (int32_t slot = EP_WEAPON; slot <= EP_JEWELTY; ++slot) {
        const int32_t item = mEquip[static_cast<size_t>(slot) - 1].mCfgID;
        if (item > 0) power += power_of_item(item, wearer);
    }
    if (const QvBagArtifact* artifact = bag.get_equip_artifact(mEquip[EP_ARTIFACT - 1].mDbID)) {
        power += artifact->get_my_power(this);
    }
    if (const QvBagDmD* gem = bag.get_bag_dmd(mEquip[EP_DMDEQUIP - 1].mDbID)) power += gem->get_my_power(this);
    return power;
}

double QvBagHERO::get_unit_power() const {
    const JXUnitDT* unit = mbSelf ? get_hero_cfg() : nullptr;
    if (!unit) return mPower;
    if (!unit->is_kind_of(OBJT_HERO)) return cal_unit_power(get_base_level(), unit->mUnitKind, mCfgID, mLeaderLv);
    if (const PowerBasis basis = power_basis(); !(basis == known_for_)) {
        known_power_ = power_by_itself();
        known_for_ = basis;
    }
    return std::floor(known_power_ + get_battle_bag().power_of_every_hero(unit->mUnitRace));
}

void QvBagHERO::settle_power() { mPower = mbSelf || !is_unit_kind(OBJT_HERO) ? get_unit_power() : growth_power(); }

void QvBagHERO::update_hero_power() {
    const double before = mPower;
    settle_power();
    if (mbSelf && before != 0 && before != mPower) PowerNews::tell();
}
