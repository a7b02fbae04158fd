#include "battle/sim/attributes.h"

#include <algorithm>

#include "battle/sim/rules.h"

void BattleAttributes::set(int32_t property, double value) {
    if (property == PROP_StausImmune) return set_immune(whole_of(value), true);
    if (slot_of(property) == kNone) return;
    const bool vital = property == PROP_MaxHP || property == PROP_MaxMP;
    values_[slot_of(property)] = within(value, vital ? 1 : -BatRule::kMost, BatRule::kMost);
}

void BattleAttributes::apply(const JXAttrExe& operation, double right, double growth) {
    if (operation.mPropID == PROP_StausImmune)
        return set_immune(whole_of(operation.mAttVal), operation.mMethod != MTHD_STA_SUB);
    set(operation.mPropID, operation.exe_attr_method((*this)[operation.mPropID], right, growth));
}

bool BattleAttributes::immune_to(int32_t status) const {
    return status != 0 && std::ranges::find(immunities_, status) != immunities_.end();
}

void BattleAttributes::set_immune(int32_t status, bool on) {
    if (on == immune_to(status)) return;
    const auto place = std::ranges::find(immunities_, on ? 0 : status);
    if (place != immunities_.end()) *place = on ? status : 0;
}
