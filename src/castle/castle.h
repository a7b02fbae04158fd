#pragma once

/// The castle with its buildings, the training ground and the runes.
void add_castle();
