#include "relic_run/model/castle.h"

#include <algorithm>

#include "player/battle_bag.h"
#include "tables/battle_copy.h"
#include "tables/growth.h"

RunCastle::RunCastle(int32_t level, double life, double bonus, int32_t revives)
    : mCasleLv(level), mReLifeN(revives), mHPCasle(life <= YJI_HP_FLAG ? get_castle_max_hp() : life), mHpCoef(bonus) {}

double RunCastle::get_castle_max_hp() const {
    return static_cast<double>(get_castle_life_value(mCasleLv)) * (1 + 0.1 * mReLifeN);
}
double RunCastle::get_castle_defense() const { return static_cast<double>(get_castle_defense_Value(mCasleLv)); }
double RunCastle::get_castle_attack() const { return static_cast<double>(get_castle_attack_Value(mCasleLv)); }
double RunCastle::get_castle_ab() const { return static_cast<double>(get_castle_ab_Value(mCasleLv)); }

double RunCastle::run_hp() const {
    if (mHPCasle < 1) return 0;
    const double most = get_castle_max_hp();
    const double life = std::min(mHPCasle + most * mHpCoef, most);
    return mHpCoef < 0 ? std::max(life, 1.0) : life;
}

double RunCastle::share() const {
    const double most = get_castle_max_hp();
    return most > 0 ? run_hp() / most : 0;
}

void RunCastle::set_share_left(double share) {
    mHPCasle = share * get_castle_max_hp();
    if (mHPCasle < 1) mHPCasle = 0;
}

void RunCastle::reset_castle_life(int32_t revives) {
    mReLifeN = revives;
    mHPCasle = get_castle_max_hp();
}

double RunLevels::get_yij_coef() const {
    const MainBatCsv* stages = mCrrTD >= 1 ? get_bat_main_data(mCrrTD) : nullptr;
    const double coef = stages ? stages->get_prop_coef(mCrrTD, get_battle_bag().main_power()).mRndDif : 0;
    return coef > 0 ? coef : 1;
}
