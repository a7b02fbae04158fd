#pragma once

/// Where players fight each other: two arenas and the tournament.
void add_arena();
