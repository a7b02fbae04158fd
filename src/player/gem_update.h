#pragma once

#include "protocol/gem.h"

/// Does to the player's gems what an operation has achieved, and tells the gem views. The result says all that is
/// needed; nobody has to remember what was asked for.
void apply_1210_opt(const SCDmdOpt& result);
