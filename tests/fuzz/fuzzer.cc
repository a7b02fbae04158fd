// The way in for libFuzzer. FUZZ_TARGET names who gets the inputs.

#include <cstdint>
#include <cstdlib>

#include "fuzz/targets.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
    static const FuzzTarget* const chosen = [] {
        const char* name = std::getenv("FUZZ_TARGET");
        for (const FuzzTarget& target : fuzz_targets()) {
            if (name && target.name == name) return &target;
        }
        std::abort();
    }();
    chosen->read({reinterpret_cast<const char*>(bytes), size});
    return 0;
}
