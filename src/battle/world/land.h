#pragma once

#include "engine/node.h"

struct ScnBatCsv;

/// What a battle is fought on: the ground up to the screen's edges, its scenery, what drifts over it, the wall.
struct BattleLand {
    const ScnBatCsv* scene = nullptr;  // none: the usual meadow
    int32_t kind = 0;                  // with another one its scenery stands in other places
    float wall = 530;                  // where the castle is attacked
    Size seen = kDesignSize;           // by the player; the field lies in the middle of it
    float far_wall = 0;                // where the enemy's castle is attacked; 0: it has none
};
void add_battle_land(Node& field, const BattleLand& land);  // in place of the field's earlier one
/// One side's wall lies in ruins with its castle. A replay finds it whole again.
void show_wall(Node& field, bool own, bool stands);
void expect_ruins(bool own);  // soon
