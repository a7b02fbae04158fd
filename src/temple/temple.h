#pragma once

/// The temple: statues, the crystal, the source of magic and the stars.
void add_temple();
