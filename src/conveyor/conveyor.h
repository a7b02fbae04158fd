#pragma once

/// The mode from which the relic run grew: the same floors of rooms, with cards that are dealt during a battle. Its
/// tables, messages and battle events stand here as differences from the run's. It has no screen, and its messages have
/// the run's ids, so the client registers and loads nothing of it.
void add_conveyor();
