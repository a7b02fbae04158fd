#pragma once

#include <string>

#include "stall.h"

/// Finds every touch that costs something there, also far down in lists and behind further windows, and makes it too
/// late: after a new day, week or round, with an empty purse, after an answer that was slow or lost, in a window that
/// was opened again, at a price that the server has raised without a word. Whatever is taken then must be on sale, and
/// the screen must have said the price. Where the line breaks before the answer, that also holds for what was free. The
/// answer names the touches of which that isn't true; "" for none. All is tried in processes of their own, so nothing
/// here runs beside the main thread.
std::string pay_too_late(const Stall& stall);
