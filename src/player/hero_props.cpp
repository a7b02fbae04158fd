// The attributes of a unit outside battles: what its kind grows to at its level, then everything that the player has
// built up around it, one bonus after the other.

#include "player/attr_exe.h"
#include "player/bag_rune.h"
#include "player/battle_bag.h"
#include "player/bonds.h"
#include "player/temple_atr.h"
#include "tables/bond.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/castle/ids.h"
#include "tables/constant.h"
#include "tables/growth.h"
#include "tables/item.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

struct Grown {
    int64_t hp = 0, attack = 0, armor = 0, armor_break = 0;
};

Grown grown_attributes(const QvBagHERO& unit, const JXUnitDT& row) {
    const int32_t level = unit.get_base_level(), id = unit.mCfgID;
    switch (row.mUnitKind) {
        case OBJT_HERO: {
            const int32_t use = unit.mHeroUseLv, grade = unit.mColor;
            return {row.count_hero_hp(use, grade), row.count_hero_atk(use, grade), row.count_hero_df(use, grade),
                    row.count_hero_ArmorB(use, grade)};
        }
        case OBJT_LEAD: {
            const int32_t command = unit.get_leader_cmdlv();
            return {get_lead_life_value(id, command, level), get_lead_att_value(id, command, level),
                    get_lead_defence_value(id, command, level), get_lead_ab_value(id, command, level)};
        }
        case OBJT_YJUN:
            return {get_army_life_value(id, level), get_army_att_value(id, level), get_army_defence_value(id, level),
                    get_army_ab_value(id, level)};
        case OBJT_BUILD:
            return {get_building_life_value(id, level), get_building_att_value(id, level),
                    get_building_defence_value(id, level), get_building_ab_value(id, level)};
        case OBJT_ARCHER: return {get_archer_hp_value(level), get_archer_att_value(level)};
        case OBJT_TOWER:
            return {get_castle_life_value(level), 0, get_castle_defense_Value(level), get_castle_ab_Value(level)};
        default: return {};
    }
}

void apply_bonds(QvBagHERO& hero) {
    for (const FetterCsv* level : bond_levels_of(hero.mCfgID)) apply_all_to(level->mFetList, hero);
}

void apply_talents(QvBagHERO& building) {
    for (const auto& [talent, level] : building.mTechInfoList) {
        const JXTchOBJ* tech = level > 0 ? get_tech_obj(talent) : nullptr;
        if (const JXBldTchCsv* row = tech ? tech->get_tech_data(level) : nullptr)
            apply_text_to(row->mTchAttr, building);
    }
}

}  // namespace

double QvBagHERO::get_sys_atr(int32_t property) const {
    const auto found = mAtrBase.find(property);
    return found == mAtrBase.end() ? 0 : found->second;
}

double QvBagHERO::get_cur_atr(int32_t property) const {
    const auto found = mAtrMY.find(property);
    return found == mAtrMY.end() ? 0 : found->second;
}

void QvBagHERO::rebuild_props(bool active, const BonusSource* source) {
    mAtrMY.clear();
    settle_power();
    const JXUnitDT* row = get_hero_cfg();
    if (!row) return;
    const Grown grown = grown_attributes(*this, *row);
    set_rebuilt(PROP_MaxHP, static_cast<double>(grown.hp));
    set_cur_atr(PROP_CrrHP, static_cast<double>(grown.hp));
    set_rebuilt(PROP_Attack, static_cast<double>(grown.attack));
    set_rebuilt(PROP_Armor, static_cast<double>(grown.armor));
    set_rebuilt(PROP_ArmorB, static_cast<double>(grown.armor_break));

    const BatOBJBag& own = get_battle_bag();
    if (row->mUnitKind == OBJT_HERO) {
        // A copy of one of the player's heroes, made to show what it could become, gets all that the hero gets.
        const bool is_own = own.get_bag_hero(get_db_id()) != nullptr;
        return rebuild_hero_props(active || is_own, is_own || (mbSelf && !source) ? &own : source);
    }
    const bool always = row->mUnitKind == OBJT_ARCHER || row->mUnitKind == OBJT_TOWER;
    if (!active && !always) return;
    apply_temple_to_baghero(*this, source ? *source : own);
    apply_rune_to_baghero(row->mUnitKind, *this);
    if (row->mUnitKind == OBJT_BUILD) apply_talents(*this);
}

void QvBagHERO::rebuild_hero_props(bool active, const BonusSource* given) {
    const BonusSource& source = given ? *given : get_battle_bag();
    apply_equip_main_attr();
    const bool knows_pieces = given == &get_battle_bag();  // an opponent's record has only their ids
    for (int32_t slot = EP_WEAPON; knows_pieces && slot <= EP_JEWELTY; ++slot) {
        const int32_t item = mEquip[static_cast<size_t>(slot) - 1].mCfgID;
        if (item > 0) QvBagEQUIP(item, item).apply_sub_attr(*this);
    }
    if (!active) return;
    apply_bonds(*this);
    apply_magic_to_baghero(*this, source);
    apply_rune_to_baghero(OBJT_HERO, *this);
    apply_wake_to_baghero(*this);
    apply_shenx_atrs(SHENX_HERO, *this, source);
}

void QvBagHERO::apply_equip_main_attr() {
    if (!mbSelf) return;
    const BatOBJBag& bag = get_battle_bag();
    for (int32_t slot = EP_WEAPON; slot <= EPOS_ALLNUM; ++slot) {
        const UnitEquipSlot& worn = mEquip[static_cast<size_t>(slot) - 1];
        if (worn.mCfgID <= 0) continue;
        if (slot == EP_ARTIFACT) {
            if (const QvBagArtifact* artifact = bag.get_equip_artifact(worn.mDbID)) artifact->apply_main_attr(*this);
        } else if (slot == EP_DMDEQUIP) {
            if (const QvBagDmD* gem = bag.get_bag_dmd(worn.mDbID)) gem->apply_main_attr(*this);
        } else {
            QvBagEQUIP(worn.mCfgID, worn.mCfgID).apply_main_attr(*this);
        }
    }
}

QvBagHERO::CastleAddition QvBagHERO::attrAddToCastle() const {
    if (!mbSelf) return {};
    const double rate = get_cur_atr(PROP_DefenseAdd);
    return {get_cur_atr(PROP_MaxHP) * (rate + get_const_value(CASTLE_ADD_RATIO)),
            get_cur_atr(PROP_Armor) * (rate + get_const_value2(CASTLE_ADD_RATIO))};
}
