#pragma once

// Everything that the client wants to know of the player, in the order in which it asks. The server gets the questions
// spread over half a second.

void fetch_all_data();          // as soon as the player is in the game
void msg_after_enter_game();    // the rest, once the hall stands
void fetch_data_after_break();  // what may have changed while the line was down
/// Answers come in the order of their questions: with this one's, all of those are there.
bool is_last_after_break(int request);

void send_init_rune_msg(double slots = 0.22, double lists = 0.22);
