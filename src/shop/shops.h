#pragma once

/// The shops in which the game's currencies are spent.
void add_shops();
