#include "player/wake_preview.h"

#include "player/bag_hero.h"

std::vector<WakeUpChange> GetWakeUpAtrChange(const QvBagHERO& hero) {
    QvBagHERO copy = hero;
    return GetWakeUpAtrChange(hero.get_hero_cfg(), hero.mHeroLv, hero.mColor, hero.mLvWake, [&](int32_t wake_level) {
        copy.mLvWake = wake_level;
        return copy.get_unit_power();
    });
}
