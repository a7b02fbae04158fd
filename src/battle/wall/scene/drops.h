#pragma once

#include <string_view>

#include "engine/node.h"

/// What the enemies of a copy leave on the field: coins that glitter and go, and a boss's chest, which bursts open and
/// stays.
class BattleDrops : public Node {
public:
    BattleDrops();

    void on_drop_item(int32_t kind, std::string_view places);  // as BEID_DROP_ITEM tells them
    void clear_drop_box() { remove_children(); }

private:
    void show_gold_drop_atlas(Vec2 place, int coins);
};
