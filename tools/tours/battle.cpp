// Battles that play by themselves: an early stage, a boss, the idle show.

#include "app/view.h"
#include "battle/world/show.h"
#include "moments.h"

namespace {

struct BattleView : QVBaseUI {
    BattleView(int32_t number, size_t heroes) {
        BattleTeam team = team_for_stage(number, {10101, 10306, 10407, 10104, 10103, 10505});
        team.heroes.resize(heroes);
        if (number > 20) {
            team.leader = {.unit = 2001, .level = 10};
            team.buildings = {{.unit = 8001, .level = 10}, {.unit = 8002, .level = 10}};
            team.armies = {{.unit = 4001, .level = 10}, {.unit = 4002, .level = 10}};
        }
        BattleShow& show = add(make_node<BattleShow>("tour", number, team, power_of_stage(number)));
        show.world()->set_seed(3);
        show.start();
    }
};

bool visit(const char* name, int32_t number, std::vector<double> moments, size_t heroes = 6) {
    return visit_moments(
        name, [=] { return make_node<BattleView>(number, heroes); }, std::move(moments));
}

const bool early = visit("battle_stage12", 12, {16, 24, 40});
const bool boss = visit("battle_boss20", 20, {22, 30, 44});
const bool late = visit("battle_stage57", 57, {3, 25, 45});
const bool burning = visit("battle_burning", 12, {55}, 3);  // too few to hold the wall
const bool idle = visit("battle_idle", 0, {44});

// Each chapter's ground, under its boss.
const bool grounds[] = {visit("battle_ground1", 10, {30}), visit("battle_ground2", 20, {30}),
                        visit("battle_ground3", 30, {30}), visit("battle_ground4", 40, {30}),
                        visit("battle_ground5", 50, {30}), visit("battle_ground6", 60, {30})};

}  // namespace
