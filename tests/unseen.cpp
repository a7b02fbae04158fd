#include "tests/unseen.h"

#include <cstdlib>

void work_unseen() {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    setenv("TZ", "UTC0", 0);  // pictures show the same hours on every desk
}

/// A sanitized program asks here at its start. The fonts' library keeps some memory until the end. Where a
/// piece of memory came from is told by ten callers; thirty would take a twentieth of all tests' time.
extern "C" const char* __asan_default_options() { return "detect_leaks=0:malloc_context_size=10"; }
