#pragma once

#include "battle/world/news.h"
#include "engine/node.h"

/// What the enemies of a copy leave on the field: coins that glitter and go, and a boss's chest, which bursts open and
/// stays.
class BattleDrops : public Node {
public:
    BattleDrops();

    void on_drop_item(const DropNews& drop);
    void clear_drop_box() { remove_children(); }

private:
    void show_gold_drop_atlas(Vec2 place, int coins);
};
