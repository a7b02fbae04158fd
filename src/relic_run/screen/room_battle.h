#pragma once

#include <map>

#include "battle/placement/placement.h"
#include "relic_run/model/run.h"

/// The battle of one room. It lends the scene the run's castle and copies of its cards, and brings their wounds home.
/// When a new run begins meanwhile, the battle is fought to its end and reported, and changes nothing.
class RoomBattle final : public PlacementHost {
public:
    explicit RoomBattle(RoomAt at);

    /// False where no scene opened. `back` is called when the battle gives the screen free, before anything is stored.
    bool start(std::function<void()> back);

    void apply_castle_props(BattleWorld& world) override;
    std::optional<std::vector<const QvBagHERO*>> on_pvp_editor_units(int32_t kind) override;
    const QvBagHERO* on_pvp_get_unit(int64_t unit) override;
    std::optional<double> get_per_hp(int64_t unit) override;
    void on_pvp_battle_finish(BattleOutcome result, PlacementScene& scene) override;

private:
    bool is_of_this_run() const { return relic_run().number() == run_.number(); }
    void on_battle_end(BattleOutcome result);

    RoomAt at_;
    RelicRun run_;  // as it was when the battle began, but for the castle
    std::map<int64_t, QvBagHERO> units_;
    std::vector<RelicCardHealth> mOutInf;
};
