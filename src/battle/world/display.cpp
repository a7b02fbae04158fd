#include "battle/world/display.h"

#include "base/owner.h"
#include "device/settings.h"

BattleDisplay::BattleDisplay()
    : life_bars(LCGetUserCfgBool("BarHP", true)),
      numbers(LCGetUserCfgBool("TxtHP", true)),
      every_blow(LCGetUserCfgBool("UnAtkNum", true)),
      shadows(LCGetUserCfgBool("ShadowOn", true)) {}

const BattleDisplay& battle_display() { return session().get<BattleDisplay>(); }
void UpdateBattleSet() { session().get<BattleDisplay>() = {}; }
