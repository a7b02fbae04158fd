#include "battle/wall/archers.h"

#include "app/shared_values.h"
#include "battle/course/recipe.h"
#include "battle/wall/manager.h"
#include "battle/wall/slot.h"
#include "battle/world/world.h"
#include "device/settings.h"
#include "player/battle_bag.h"
#include "tables/castle_stage.h"

namespace {

constexpr int32_t kFirstArcherPlace = 20;  // on the wall, after heroes and buildings

/// Five stand side by side. Heights count from the wall.
struct ArcherRank {
    float left, y, line;
};
constexpr ArcherRank kArcherRanks[] = {{118, -178, -60}, {658, -178, -60}, {80, -224, -120}, {696, -224, -120}};
constexpr int32_t kArchersAbreast = 5;
constexpr float kArchersApart = 76;

}  // namespace

void WallArchers::create_cpp_archer(const WallScene& scene) {
    BattleWorld* world = scene.get_cpp_world();
    dismiss(objects_, world);
    const ArcherInfo archers = get_archer_obj_inf();
    QvBagHERO* unit = archers.mArch ? get_battle_bag().get_bag_hero(archers.mArch->get_db_id()) : nullptr;
    if (!world || !unit || !LCGetUserCfgBool("ArchOn", true)) return;
    for (int32_t i = 0; i < std::min<int32_t>(archers.mCount, MAX_ARCHER); ++i) {
        // With each level one more of them gets the next dress.
        const int32_t dress = i < archers.mUpNum ? archers.mDress : archers.mDress - 1;
        BattleObj* archer = make_battle_unit(*world, *unit, {.dress = get_archer_res(dress)});
        if (!archer) return;
        objects_.emplace_back(archer);
        archer->add_temp_prop(PROP_MaxHP, archers.mHpMax);
        archer->add_temp_prop(PROP_Attack, archers.mAttack);
        archer->show_bars(false);
        archer->setLocalZOrder(HERO_Z_ORDER + 10 + i);
        const ArcherRank& rank = kArcherRanks[i / kArchersAbreast];
        const Vec2 place{rank.left + kArchersApart * static_cast<float>(i % kArchersAbreast),
                         scene.get_wall_y() + rank.y};
        stand_on_wall(*archer, place, scene.get_wall_y() + rank.line, kFirstArcherPlace + i);
    }
}
