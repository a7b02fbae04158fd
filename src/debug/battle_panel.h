#pragma once

class BattleWorld;

/// Stops a battle and covers it with the developers' switches, and a box for the stage. There is one at most; it goes
/// with its battle.
void create_debug_layout(BattleWorld& world);
