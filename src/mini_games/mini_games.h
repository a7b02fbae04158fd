#pragma once

/// Four little games, and the cards that they give. Others find the cards in cards.h and the games in open_games.h.
///
/// Each game is a plain class (`rules`, and `bounce` for the largest) that a view in `play` only draws. A play is told
/// to the server once, at its end; the answer opens the result, and closing that ends the game.
void add_mini_games();
