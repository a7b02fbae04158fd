#include <chrono>

#include "base/clock.h"
#include "base/owner.h"
#include "base/random.h"

namespace {

Random& dice() {
    static Random random(static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    return random;
}

}  // namespace

Clock& game_clock() { return app().get<Clock>(); }

int64_t LCRandAB(int64_t a, int64_t b) { return dice().between(a, b); }
void seed_random(uint64_t seed) { dice() = Random(seed); }
