#pragma once

/// A run through floors of rooms, with cards found on the way.
void add_relic_run();
