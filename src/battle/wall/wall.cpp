#include "battle/wall/wall.h"

#include "battle/wall/scene.h"

void add_battle_wall() {
    add_battle_scene(BattleSceneUse::Wall,
                     [](BattleOrder order) -> Owned<BattleCourse> { return make_node<QvBatSCN>(std::move(order)); });
}
