#include "player/temple_atr.h"

#include "base/text.h"
#include "player/attr_exe.h"
#include "player/bag_hero.h"
#include "player/battle_gear.h"
#include "player/bonus_source.h"
#include "tables/hero_grade.h"
#include "tables/temple.h"
#include "tables/unit.h"

namespace {

std::vector<std::string> pieces(std::string_view text) {
    const auto found = string_split(text, '|');
    return {found.begin(), found.end()};
}

}  // namespace

void add_star_temple_atr(const JXUnitDT* unit, BattleGear& gear, const BonusSource& source) {
    const int32_t kind = unit ? unit->get_temple_star_kind() : 0;
    if (kind != 0) gear.group("templeStar").texts = pieces(source.get_temple_star_atrs(kind));
}

void add_shenx_atr_to_cobj(StatueKind statue, BattleGear& gear, const BonusSource& source) {
    auto& texts = gear.group("shenxAtr").texts;
    if (const ShenXLvUpCsv* row = source.get_shenx_cfg(statue)) texts = pieces(row->mAtrShen);
}

void add_temple_magic_atr(const JXUnitDT* unit, BattleGear& gear, const BonusSource& source) {
    if (!unit || unit->mUnitRace == URACE_NONE) return;
    auto& texts = gear.group("templeMagic").texts;
    if (const BuildCsvMagic* row = source.get_temple_data_magic(unit->mUnitRace)) texts = pieces(row->mAtrRelic);
}

void add_wake_atr(int32_t wake_level, BattleGear& gear) {
    auto& texts = gear.group("wakeAtr").texts;
    if (const QvWakeLv* row = get_cfg_wake(wake_level)) texts = pieces(row->mAtrWak);
}

void apply_temple_to_baghero(QvBagHERO& unit, const BonusSource& source) {
    const JXUnitDT* row = unit.get_hero_cfg();
    const int32_t kind = row ? row->get_temple_star_kind() : 0;
    if (kind != 0) apply_text_to(source.get_temple_star_atrs(kind), unit);
}

void apply_magic_to_baghero(QvBagHERO& unit, const BonusSource& source) {
    const int32_t race = unit.get_unit_race();
    const BuildCsvMagic* row = race != URACE_NONE ? source.get_temple_data_magic(race) : nullptr;
    if (!row) return;
    for (const auto& [property, operation] : row->mRelicAttr.by_property()) apply_attr_to(operation, unit);
}

void apply_shenx_atrs(StatueKind statue, QvBagHERO& unit, const BonusSource& source) {
    if (const ShenXLvUpCsv* row = source.get_shenx_cfg(statue)) apply_all_to(row->mAtrsAry, unit);
}

void apply_wake_to_baghero(QvBagHERO& unit) {
    if (const QvWakeLv* row = get_cfg_wake(unit.mLvWake)) apply_all_to(row->mAtrAry, unit);
}
