#pragma once

/// The battle in which units are placed freely.
void add_placement_battle();
