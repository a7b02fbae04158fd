#include <algorithm>

#include "player/battle_bag.h"
#include "tables/growth.h"
#include "tables/power.h"
#include "tables/temple_kinds.h"

// Combat power

double cal_top_powers(int32_t unit_kind, int32_t count) {
    std::vector<double> powers;
    for (const QvBagHERO* unit : get_battle_bag().get_units_by_kind(unit_kind))
        powers.push_back(unit->get_unit_power());
    std::ranges::sort(powers, std::greater());
    double sum = 0;
    for (size_t i = 0; i < std::min(powers.size(), static_cast<size_t>(count)); ++i) sum += powers[i];
    return sum;
}

double BatOBJBag::power_of_every_hero(int32_t race) const {
    return slot_rune_power(OBJT_HERO) + get_build_magic_power(race) + statue_power(SHENX_HERO);
}

double BatOBJBag::main_power() const {
    const QvBatTeam* team = get_main_bat_team();
    return team ? team->cal_team_real_power() : mToldPower;
}

double BatOBJBag::get_lord_power() const {
    return cal_top_powers(OBJT_HERO, 6) + cal_top_powers(OBJT_YJUN, 3) + cal_top_powers(OBJT_LEAD, 1) +
           cal_top_powers(OBJT_BUILD, 4) + cal_my_castle_battle_power() + cal_my_arch_battle_power();
}

int64_t get_team_battle_power(int32_t battle_kind, int32_t purpose) {
    const QvBatTeam* team = get_battle_bag().get_team_by_type(purpose, battle_kind);
    const double units = team ? team->cal_my_team_power() : 0;
    return static_cast<int64_t>(units + cal_my_castle_battle_power() + cal_my_arch_battle_power());
}

// Archers and armies

int32_t get_my_archer_lv() { return std::max(get_battle_bag().get_archer_level(), 1); }

int32_t get_all_army_level() {
    int32_t levels = 0;
    for (const QvBagHERO* army : get_battle_bag().get_units_by_kind(OBJT_YJUN)) levels += army->mHeroLv;
    return levels;
}

int32_t check_city_palace(int64_t hero, int32_t wanted_race) {
    const QvBagHERO* unit = get_battle_bag().get_bag_hero(hero);
    if (!unit) return 0;
    return unit->get_unit_race() == wanted_race ? 2 : 1;
}

ArcherInfo get_archer_obj_inf() {
    constexpr int32_t kOnWall = 20, kDresses = 72;
    ArcherInfo info;
    info.mArch = get_battle_bag().get_unit_by_kind(OBJT_ARCHER);
    if (!info.mArch) return info;
    const int32_t level = info.mCurLv = info.mArch->mHeroLv;
    info.mCount = std::min(level, kOnWall);
    info.mUpNum = level % kOnWall == 0 ? info.mCount : level % kOnWall;
    info.mDress = std::min((level + kOnWall - 1) / kOnWall, kDresses);
    info.mAttack = static_cast<double>(get_archer_att_value(level));
    info.mHpMax = static_cast<double>(get_archer_hp_value(level));
    return info;
}
