#include "app/debug.h"

#include <set>

#include "app/base_config.h"
#include "base/owner.h"
#include "device/settings.h"

namespace {

struct DebugDisplays {
    std::set<int> on;
};

}  // namespace

bool debug_on() { return LCGetUserCfgBool("DebugBTN", is_development_build()); }
bool is_debug() { return LCGetUserCfgBool("DebugOn"); }
bool is_battle_debug() { return is_development_build() || is_debug(); }

void EnableDebugOf(int display, bool on) {
    auto& displays = session().get<DebugDisplays>().on;
    on ? (void)displays.insert(display) : (void)displays.erase(display);
}
bool is_debug_of(int display) { return session().get<DebugDisplays>().on.contains(display); }
