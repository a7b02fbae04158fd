#pragma once

/// The parts of the client that are still on their way, with their progress, and those that are there.
void show_pack_down();
