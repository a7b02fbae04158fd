#pragma once

#include <vector>

#include "engine/node.h"

class BattleObj;
class BattleWorld;

/// Takes these out of the battle, with all whom they have called.
void dismiss(std::vector<Weak<BattleObj>>& objects, BattleWorld* world);

/// Who stands on the wall can't be hurt: the castle takes the blows. It is seen at `place` and fights from `line`, a
/// height near the battlements. `number` tells its place on the wall from all others.
void stand_on_wall(BattleObj& object, Vec2 place, float line, int32_t number);
