#include <chrono>

#include "base/clock.h"
#include "base/owner.h"
#include "base/random.h"

Clock& game_clock() { return app().get<Clock>(); }

int64_t LCRandAB(int64_t a, int64_t b) {
    static Random random(static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    return random.between(a, b);
}
