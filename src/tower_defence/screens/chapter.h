#pragma once

class TdEntry;
struct QvTdChapCFG;

/// One chapter over the entry: a map of levels for each difficulty, and the boxes that its stars open.
void create_td_model_level_map(const QvTdChapCFG& chapter, TdEntry& entry);
