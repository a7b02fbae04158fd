#pragma once

/// What the player builds up behind his wall. The institute has the castle itself, its defence buildings and the
/// runes; the training ground has leaders, archers and expedition armies. Both open by their system ids.
///
/// Other houses of the town may be built like these two: see tab_window.h and upgrade_panel.h.
void add_castle();
