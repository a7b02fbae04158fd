#pragma once

/// The arena's three opponents, with the week's chests.
void createArenaViewN();
