#pragma once

/// The land around the fortress, with its cities and mines.
void add_territory();
