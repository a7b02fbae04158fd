#pragma once

#include <string>

#include "stall.h"

/// Finds what a window goes on showing though it is no longer true. Something changes while it stands open: the clock,
/// what the player owns, what others do, the line. Then it has to say the same as one that is opened only afterwards.
/// The answer names the texts in which the two differ; "" for none.
std::string stays_true(const Stall& stall);
