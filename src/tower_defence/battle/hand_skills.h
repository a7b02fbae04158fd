#pragma once

#include "engine/geometry.h"
#include "tower_defence/battle/rules.h"

class BattleWorld;
class QvTeamTd;

/// Puts the skill's unit on the map, out of the monsters' reach. Where it can't, the skill stays charged.
void apply_td_skill(BattleWorld& world, const QvTeamTd& team, TdSkill& skill, Vec2 place);
