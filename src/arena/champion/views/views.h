#pragma once

#include <functional>

#include "app/view.h"
#include "protocol/champion.h"

// The tournament's screens.

void createChampionEnter();
void removeChampionEnter();
void createCHampionMain();
void removeChampionMain();
void createSSEnter();  // between servers

void createSSRule();
void createSSReward();
void createSSRank();
void createSSReport();
void createMyGuess();
void createSSBet(int32_t match, int64_t player);

void show_match_result(const ChampionMatch& match);
void show_bet_result(const GuessContent& bet);
void show_season_result();

/// A tab of the main view, which says when to look at the model.
class ChampionTab : public BaseNode {
public:
    virtual void updateView() = 0;
    virtual void chosen() { updateView(); }
};
Owned<ChampionTab> make_bracket_tab(bool final, std::function<void()> go_betting);
Owned<ChampionTab> make_betting_tab();
Owned<ChampionTab> make_own_battle_tab(std::function<void()> go_betting);
