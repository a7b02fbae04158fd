#pragma once

#include "battle/world/world.h"
#include "player/battle_bag.h"
#include "tests/hands/hands.h"

// The ways through tower defence that its tests and its tour share.
namespace td_hands {

using namespace hands;

inline constexpr int32_t kStone = 8008, kCrossbow = 8001;

inline BattleWorld* world() { return GetBattleWorld("TowerdBAT"); }
inline int number(std::string_view path) { return std::atoi(text(path).c_str()); }

/// From the entry.
inline void open_level(int index, int chapter = 1) {
    tap("tdlsts/#" + std::to_string(chapter - 1));
    pass(1.5);
    tap("level_" + std::to_string(index));
}

/// The strongest of a kind, each unit once.
inline std::vector<const QvBagHERO*> best_of(int32_t kind, size_t count) {
    std::vector<const QvBagHERO*> all = get_battle_bag().get_units_by_kind(kind), best;
    std::ranges::stable_sort(all, [](const QvBagHERO* a, const QvBagHERO* b) { return comp_unit_all(*a, *b); });
    for (const QvBagHERO* unit : all) {
        if (best.size() < count && !std::ranges::count(best, unit->get_cfg_id(), &QvBagHERO::get_cfg_id))
            best.push_back(unit);
    }
    return best;
}

inline void choose(const QvBagHERO* unit) { tap("lst/hero_" + std::to_string(unit->get_db_id())); }

/// On the team's screen: a leader, an army, four heroes, the crossbow and, where the player has it, the stone.
inline void fill_team() {
    tap("place1"), choose(best_of(OBJT_LEAD, 1).at(0));
    tap("place2"), choose(best_of(OBJT_YJUN, 1).at(0));
    tap("place3");
    for (const QvBagHERO* hero : best_of(OBJT_HERO, 4)) choose(hero);
    tap("heroB/@建筑");
    for (const int32_t building : {kCrossbow, kStone}) {
        for (const QvBagHERO* unit : get_battle_bag().get_hero_of(building)) choose(unit);
    }
}

inline void start_battle() {
    tap("btnStart");
    wait_for("btnFast");
    pass(2.5);  // the crossed swords
}

/// `card`: from 0, heroes first.
inline void build(const std::string& point, int card) {
    tap("ScnTdBat/" + point);
    tap("tdCrdPut/cards/#" + std::to_string(card));
}

/// Many seconds of the battle in few frames.
inline void hurry(double seconds) {
    if (!world()) return;
    world()->set_fast_mode(14);
    pass(seconds / 14);
    if (world()) world()->set_fast_mode(1);
}

}  // namespace td_hands
