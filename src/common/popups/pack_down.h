#pragma once

/// The parts of the client that are still on their way, with their progress, and those that are there.
/// Who can't do without them shows it so that it stays.
void show_pack_down(bool closable = true);
