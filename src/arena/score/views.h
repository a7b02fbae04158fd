#pragma once

/// The score arena: the player's stage, the three leaders, and the button that finds him an opponent.
void createArenaViewSc();
/// Shows the search for an opponent, whom the caller has asked for, and leads into the battle.
void createMatchView();
void createArenaStageAward();
void createArenaHeroScore();
