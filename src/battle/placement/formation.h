#pragma once

#include "player/battle_team.h"

class PlacedTeam;

/// The formation as which the player's placed team is saved. It is a copy: the store's own are replaced whenever the
/// server lists them.
class PlacedFormation {
public:
    void find(int32_t purpose, int32_t battle_kind);  // or a new one
    QvBatTeam& team() { return team_; }
    const QvBatTeam& team() const { return team_; }

    void set_up(PlacedTeam& placed);  // as they stood; who comes for the first time brings his main stage's team
    QvBatTeam with(const PlacedTeam* placed) const;  // and what he has changed since
    void save(PlacedTeam& placed);
    /// Whoever attacks for the first time is defended by the same team from then on.
    void save_as_defence() const;

private:
    QvBatTeam team_;
};
