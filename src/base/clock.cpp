#include "base/clock.h"

#include "base/owner.h"

Clock& game_clock() { return app().get<Clock>(); }
