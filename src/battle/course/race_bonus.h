#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/view.h"
#include "player/battle_team.h"

class BattleWorld;
class Image;
struct AtrTeamCsv;

/// Heroes of one race stand by each other: the rows of the line-up table that a side's heroes have earned.
using RaceBonus = std::vector<const AtrTeamCsv*>;

RaceBonus race_bonus_of(const std::vector<int32_t>& races);  // one for each hero

/// Gives a side the bonus of these heroes in place of its last one. `find_unit`: where they aren't the player's own.
RaceBonus push_team_expend_atrs(bool own, const TeamGroup& members, BattleWorld& world,
                                const std::function<const QvBagHERO*(int64_t)>& find_unit = {});

/// The panel that lists every bonus and lights the active ones. `EVN_TEAM_ATR` closes it.
void create_bat_team_atr(const RaceBonus& active);

/// A side's round button that shows its bonus and opens that panel. 96 wide.
class RaceBonusButton : public BaseNode {
public:
    RaceBonusButton();
    void show(RaceBonus active);

private:
    Image* icon_;
    RaceBonus active_;
};
