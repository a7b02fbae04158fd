#pragma once

#include <string>

/// The name that is proposed for a new role, without asking the player: one of the table's, until some of those were
/// taken, then one with the server's number that hardly anybody else has.
std::string draw_role_name(int attempt);

std::string get_random_char(int count);  // "!" and so many letters and digits
