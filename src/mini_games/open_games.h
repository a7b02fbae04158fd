#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/event.h"

// Which games are open. The hub opens one by SID_MYGAME with its MiniGame as the subject.

std::vector<int32_t> getOpenData();  // in the server's order
bool check_game_is_open(int32_t game);
inline constexpr EventKey<> EVN_SMALL_GAME_STATE{"updateSmallGameState"};

inline constexpr int32_t kAlbumPage = 1;  // of SID_MYGAME: all cards that there are

// By a MiniGame; "" for none.
std::string get_game_name(int32_t game);
std::string get_game_description(int32_t game);
std::string get_cards_title(int32_t type);  // what its cards are filed under
std::string get_cards_banner(int32_t type);
