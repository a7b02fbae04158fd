#include "player/attr_exe.h"

#include "player/bag_hero.h"

double get_atr_rh(const JXAttrExe& operation, const QvBagHERO& unit) {
    const auto [of, property] = operation.second_value();
    switch (of) {
        case ValueOf::Nobody: return 1;
        case ValueOf::Target:
        case ValueOf::TargetReady:
        case ValueOf::Giver: return unit.get_cur_atr(property);
        case ValueOf::TargetGrown: return unit.get_sys_atr(property);
        default: return 0;
    }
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
