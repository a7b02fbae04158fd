#pragma once

#include <string_view>

/// Plays some seconds of a battle out of made-up files. The input holds them one after the other, between lines of
/// "--": the rules as letters, units, skills, statuses, waves, born points, a boss's table, a tower-defence map, an
/// entry, and the cells of a logic map.
void play_battles(std::string_view input);
