#pragma once

/// The tournament of this server's best 64, and the gate of the one between servers.
void add_champion();
