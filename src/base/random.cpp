#include "base/random.h"

#include <chrono>

namespace {

Random& dice() {
    static Random random(static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    return random;
}

}  // namespace

int64_t LCRandAB(int64_t a, int64_t b) { return dice().between(a, b); }
void seed_random(uint64_t seed) { dice() = Random(seed); }
