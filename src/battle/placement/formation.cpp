#include "battle/placement/formation.h"

#include "battle/placement/placed_team.h"
#include "player/battle_bag.h"

void PlacedFormation::find(int32_t purpose, int32_t battle_kind) {
    const QvBatTeam* saved = get_battle_bag().get_team_by_type(purpose, battle_kind);
    team_ = saved ? *saved : create_new_team(purpose, battle_kind);
    team_.clear_limit_soul();
}

void PlacedFormation::set_up(PlacedTeam& placed) {
    if (get_battle_bag().get_team_by_type(team_.mType, team_.mKindID)) return placed.load_members(team_);
    add_bat_team(team_);
    placed.pvp_copy_from_battle_main();
    save(placed);
}

QvBatTeam PlacedFormation::with(const PlacedTeam* placed) const {
    QvBatTeam team = team_;
    if (placed) placed->write_to(team);
    return team;
}

void PlacedFormation::save(PlacedTeam& placed) {
    placed.stop_all_push_move();
    if (!std::exchange(placed.mbDirty, false)) return;
    const bool unnamed = team_.take_team_dirty(TEAM_TYPE_NAME);
    placed.write_to(team_);
    if (unnamed) team_.set_team_dirty(TEAM_TYPE_NAME);
    team_.send_team_to_server();
    set_bat_team(team_);
}

void PlacedFormation::save_as_defence() const {
    if (get_battle_bag().get_defence_team(team_.mKindID)) return;
    QvBatTeam defence = create_new_team(TEAM_FOR_DEFEN, team_.mKindID);
    for (const auto& [group, kind] : kPlacedKinds) *defence.get_team_members(group) = *team_.get_team_members(group);
    defence.set_all_dirty();
    if (!add_bat_team(std::move(defence))) return;
    change_bat_team(TEAM_FOR_DEFEN, team_.mKindID, [](QvBatTeam& stored) { stored.send_team_to_server(); });
}
