#include "player/spare_hero.h"

#include "base/game_text.h"
#include "player/battle_bag.h"

std::string duties_of(const QvBagHERO& hero) {
    std::string duties;
    const auto add = [&](bool has, const std::string& duty) {
        if (has) duties += (duties.empty() ? "" : "、") + duty;
    };
    add(get_battle_bag().is_in_standing_team(hero.mDbID), get_game_text(1150, "已上阵"));
    add(hero.mTerrAppoint > 0, "正在城中任职");
    add(hero.mTerrtask > 0, "正在执行悬赏任务");
    return duties;
}

bool is_spare_hero(int64_t hero) {
    const QvBagHERO* held = get_battle_bag().get_bag_hero(hero);
    return held && held->IsHeroUnlock() && duties_of(*held).empty();
}
