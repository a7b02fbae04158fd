#pragma once

struct QvBagHERO;

/// Sums up the level that a hero has just reached, and shows the skill that came or grew with it.
void openLevelTip(const QvBagHERO& hero);
