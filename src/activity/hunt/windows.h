#pragma once

/// The treasure hunt and its special offer join the game.
void add_treasure_hunt();

void createTreasureView();
void createTreasureRewardView();  // the choice of a layer's treasures
void createTreasureTHView();      // the special offer
