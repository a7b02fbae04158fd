#include "player/attr_exe.h"

#include "player/bag_hero.h"

double get_atr_rh(const JXAttrExe& operation, const QvBagHERO& unit) {
    if (operation.mMethod == MTHD_REPLACE) return 1;
    switch (operation.mDTfrm) {
        case DTF_tgAttrNow:
        case DTF_tgAttrZS: return unit.get_cur_atr(operation.mPropID);
        case DTF_tgAttrB:
        case DTF_tgAttrG: return unit.get_sys_atr(operation.mPropID);
        case DTF_myAttNow: return unit.get_cur_atr(PROP_Attack);
        case DTF_myCrrMaxHP: return unit.get_cur_atr(PROP_MaxHP);
        case DTF_myCrrArmor: return unit.get_cur_atr(PROP_Armor);
        case DTF_myCrrMaxMP: return unit.get_cur_atr(PROP_MaxMP);
        case DTF_myDmgNow:
        case DTF_myBeDmgNow:
        case DTF_tgCrrMaxHP:
        case DTF_tgCrrMaxMP:
        case DTF_tgCrrAtt:
        case DTF_tgCrrArmor:
        case DTF_countKills:
        case DTF_countWins:
        case DTF_countBtTime:
        case DTF_countOnline:
        case DTF_countCalls:
        case DTF_countItems: return 0;
        default: break;
    }
    const bool counts_heroes = (operation.mDTfrm >= DTF_countRace1 && operation.mDTfrm <= DTF_countRace6) ||
                               (operation.mDTfrm >= DTF_countJob1 && operation.mDTfrm <= DTF_countJob4);
    return counts_heroes ? 0 : 1;
}

void apply_attr_to(const JXAttrExe& operation, QvBagHERO& unit, double factor) {
    const double current = unit.get_cur_atr(operation.mPropID);
    const double value = operation.exe_attr_method(current, get_atr_rh(operation, unit), factor);
    unit.set_cur_atr(operation.mPropID, value);
    if (operation.mPropID == PROP_MaxHP) unit.set_cur_atr(PROP_CrrHP, value);
}

void apply_sub_attr_to(const JXAttrExe& operation, QvBagHERO& unit, double factor) {
    unit.set_cur_atr(operation.mPropID, operation.exe_attr_method(unit.get_cur_atr(operation.mPropID), 1, factor));
}

void apply_all_to(const AttrOperations& operations, QvBagHERO& unit) {
    for (const JXAttrExe& operation : operations.list) apply_attr_to(operation, unit);
}

void apply_text_to(std::string_view text, QvBagHERO& unit) {
    for (const auto& [property, operation] : read_attr_operations(text).by_property()) apply_attr_to(operation, unit);
}
