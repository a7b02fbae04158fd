#pragma once

/// Four little games, and the cards that they give.
void add_mini_games();
