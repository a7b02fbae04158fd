#include "battle/wall/archers.h"

#include "app/shared_values.h"
#include "battle/course/recipe.h"
#include "battle/wall/manager.h"
#include "battle/wall/slot.h"
#include "battle/world/world.h"
#include "device/settings.h"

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
    if (!world || !LCGetUserCfgBool("ArchOn", true)) return;
    for (BattleObj* archer : make_own_archers(*world)) {
        const auto i = static_cast<int32_t>(objects_.size());
        objects_.emplace_back(archer);
        archer->show_bars(false);
        archer->setLocalZOrder(HERO_Z_ORDER + 10 + i);
        const ArcherRank& rank = kArcherRanks[i / kArchersAbreast];
        const Vec2 place{rank.left + kArchersApart * static_cast<float>(i % kArchersAbreast),
                         scene.get_wall_y() + rank.y};
        stand_on_wall(*archer, place, scene.get_wall_y() + rank.line, kFirstArcherPlace + i);
    }
}
