#pragma once

class BattleCourse;

/// Stops the battle, and lets the player leave it, begin it anew or go on. It doesn't outlast the battle.
void create_battle_option(BattleCourse& battle, bool offers_replay = true);

/// False, with a word, while the guide insists on this battle.
bool may_leave_battle();
