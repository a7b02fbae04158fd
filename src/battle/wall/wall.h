#pragma once

/// The battle in which the player holds his castle's wall.
void add_battle_wall();
