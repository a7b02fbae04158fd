#include "player/spare_hero.h"

#include "base/game_text.h"
#include "player/battle_bag.h"
#include "player/hand_downs.h"

namespace {

/// In a cell, or as a priest whose level it lends: one who was never raised lends nothing.
bool serves_in_temple(const QvBagHERO& hero) {
    return hero.mIsValHero || (hero.mHeroLv > 1 && get_battle_bag().isValhaFateHeroId(hero.mDbID));
}

}  // namespace

std::string duties_of(const QvBagHERO& hero) {
    std::string duties;
    const auto add = [&](bool has, const std::string& duty) {
        if (has) duties += (duties.empty() ? "" : "、") + duty;
    };
    add(get_battle_bag().is_in_standing_team(hero.mDbID), get_game_text(1150, "已上阵"));
    add(hero.mTerrAppoint > 0, "正在城中任职");
    add(hero.mTerrtask > 0, "正在执行悬赏任务");
    add(serves_in_temple(hero), "正在神殿中");
    add(hero.mSoulConnID > 0, "正在灵魂共鸣");
    add(IS_OFFERED_FOR_ANOTHER.ask(hero.mDbID), "正在等待置换");
    return duties;
}

bool is_spare_hero(int64_t hero) {
    const QvBagHERO* held = get_battle_bag().get_bag_hero(hero);
    return held && held->IsHeroUnlock() && duties_of(*held).empty();
}
