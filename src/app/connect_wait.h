#pragma once

/// While the line to the game server is being mended, nothing can be touched, and the player sees why. A battle goes on
/// undisturbed.
void create_connect_wait();
void remove_connect_wait();
bool is_connect_wait_shown();
