// What a unit wears, and what it brings into battles with it.

#include <algorithm>

#include "base/log.h"
#include "base/text.h"
#include "player/bag_rune.h"
#include "player/battle_bag.h"
#include "player/battle_gear.h"
#include "player/bonds.h"
#include "player/temple_atr.h"
#include "tables/bond.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/item.h"

bool QvBagHERO::get_equip_state(int32_t slot) const {
    switch (slot) {
        case EP_JEWELTY: return mColor >= get_const_value(CID_4701);
        case EP_ARTIFACT: return mColor >= get_const_value(CID_4702);
        case EP_DMDEQUIP: return mColor >= get_const_value(CID_4705);
        default: return slot >= 1 && slot <= EPOS_COMNUM;
    }
}

std::optional<UnitEquipSlot> QvBagHERO::get_hero_equip(int32_t slot) const {
    if (slot < 1 || slot > EPOS_ALLNUM) return {};
    UnitEquipSlot worn = mEquip[static_cast<size_t>(slot) - 1];
    worn.state = worn.state || get_equip_state(slot);
    if (!mbSelf || worn.mDbID < 1) return worn;
    const BatOBJBag& bag = get_battle_bag();
    if (const QvBagArtifact* artifact = slot == EP_ARTIFACT ? bag.get_equip_artifact(worn.mDbID) : nullptr) {
        worn.mArtiLv = artifact->mArtiLv;
        worn.mRelics = artifact->inlaid_relics();
    }
    if (const QvBagDmD* gem = slot == EP_DMDEQUIP ? bag.get_bag_dmd(worn.mDbID) : nullptr) {
        worn.mDmDLv = gem->mDmDLv;
        worn.mGrade = gem->mGrade;
    }
    return worn;
}

const BagObject* QvBagHERO::get_my_equip_obj(int32_t slot) const {
    if (slot < 1 || slot > EPOS_ALLNUM) return nullptr;
    const UnitEquipSlot& worn = mEquip[static_cast<size_t>(slot) - 1];
    const BatOBJBag& bag = get_battle_bag();
    if (slot == EP_ARTIFACT) return bag.get_equip_artifact(worn.mDbID);
    if (slot == EP_DMDEQUIP) return bag.get_bag_dmd(worn.mDbID);
    return bag.get_bag_equip(worn.mCfgID);
}

void QvBagHERO::set_hero_equip(EquipType type, int32_t slot, int32_t item, int64_t db_id) {
    if (type == ETYPE_SPEACIL) slot = EP_JEWELTY;
    if (type == ETYPE_ARTIFACT) slot = EP_ARTIFACT;
    if (type == ETYPE_EQUIPDMD) slot = EP_DMDEQUIP;
    if (type > ETYPE_EQUIPDMD || slot < 1 || slot > EPOS_ALLNUM) return;
    UnitEquipSlot& worn = mEquip[static_cast<size_t>(slot) - 1];
    worn = {.mCfgID = item, .mDbID = db_id, .state = worn.state};
}

bool QvBagHERO::is_equip(int32_t item) const {
    return std::ranges::any_of(mEquip, [&](const UnitEquipSlot& worn) { return worn.mCfgID == item; });
}

bool QvBagHERO::isCanEquipAtPos(int32_t slot) const {
    if (!mbSelf || !get_equip_state(slot) || mEquip[static_cast<size_t>(slot) - 1].mCfgID != 0) return false;
    const auto fits = [this](const auto& piece) { return piece.is_equip_enable(mColor, mHeroUseLv); };
    const BatOBJBag& bag = get_battle_bag();
    if (slot == EP_ARTIFACT) {
        return std::ranges::any_of(bag.get_artifact_by_hero(),
                                   [&](const QvBagArtifact* piece) { return fits(*piece); });
    }
    return bag.get_bag_hero(mDbID) && std::ranges::any_of(bag.mEquip, [&](const auto& entry) {
               const JXItemCsv* row = entry.second.get_item_cfg();
               return row && row->suits(mCfgID, slot) && fits(entry.second);
           });
}

void QvBagHERO::attach_equips_to_cpp(BattleGear& gear) const {
    if (!mbSelf) return;
    auto& bonds = gear.group("AtrFet").texts;
    for (const FetterCsv* level : bond_levels_of(mCfgID)) {
        for (const std::string_view text : string_split(level->get_atr_fet(), '|')) bonds.emplace_back(text);
    }
    for (int32_t slot = 1; slot <= EP_JEWELTY; ++slot) {
        const int32_t item = mEquip[static_cast<size_t>(slot) - 1].mCfgID;
        if (item > 0) gear.equips.push_back({slot, item});
    }
    auto& by_artifact = gear.group("Artif6").texts;
    if (const UnitEquipSlot& worn = mEquip[EP_ARTIFACT - 1]; worn.mCfgID > 0) {
        if (const QvBagArtifact* artifact = get_battle_bag().get_equip_artifact(worn.mDbID)) {
            by_artifact = {artifact->build_artifact_atrs()};
            gear.artifact = worn.mCfgID;
            gear.artifact_level = artifact->mArtiLv;
        } else {
            log_line("lostArtifact", {{"DbIDs", worn.mDbID}});
        }
    }
    gear.db_id = get_db_id();
}

void QvBagHERO::attach_temple_to_cpp(BattleGear& gear, const BonusSource& source) const {
    if (!mbSelf) return;
    const JXUnitDT* unit = get_hero_cfg();
    add_temple_magic_atr(unit, gear, source);
    add_star_temple_atr(unit, gear, source);
    add_wake_atr(mLvWake, gear);
    add_shenx_atr_to_cobj(SHENX_HERO, gear, source);
    const UnitEquipSlot& worn = mEquip[EP_DMDEQUIP - 1];
    for (const char* of_last_gem : {"dmdAtrA", "dmdAtr"}) gear.group(of_last_gem);
    if (const QvBagDmD* gem = worn.mCfgID > 0 ? source.get_bag_dmd(worn.mDbID) : nullptr) gem->hand_over(gear);
}
