#pragma once

/// Chapters in which heroes guard a road.
void add_tower_defence();
