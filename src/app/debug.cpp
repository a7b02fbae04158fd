#include "app/debug.h"

#include <optional>
#include <set>
#include <utility>

#include "app/base_config.h"
#include "base/owner.h"
#include "device/settings.h"
#include "player/events.h"
#include "player/popups.h"

namespace {

struct DebugDisplays {
    std::set<int> on;
};

struct FirstPlayers {
    std::optional<bool> debug;
};

}  // namespace

bool debug_on() { return LCGetUserCfgBool("DebugBTN", is_development_build()); }
bool is_debug() { return LCGetUserCfgBool("DebugOn"); }

void begin_with_debug(bool on) { app().get<FirstPlayers>().debug = on; }

void prepare_debug_switch() {
    if (!is_development_build()) {
        for (const char* key : {"DebugOn", "DebugBTN"}) LCSetUserCfgBool(key, false);
    } else if (const auto on = std::exchange(app().get<FirstPlayers>().debug, std::nullopt)) {
        LCSetUserCfgBool("DebugOn", *on);
    }
}

bool run_chat_command(std::string_view line) {
    const std::string word = get_base_cfg_value("ChatCmd");
    if (word.empty() || line.size() <= 3 || !line.starts_with('\\') || line.substr(0, line.find(' ')) != word)
        return false;
    const bool on = !debug_on();
    LCSetUserCfgBool("DebugBTN", on);
    if (!on) {
        LCSetUserCfgBool("DebugOn", false);
        events().raise(EVN_DEBUG_OP, false);
    }
    show_tips_pop(on ? "debug button enabled" : "debug button hide");
    return true;
}

void EnableDebugOf(int display, bool on) {
    auto& displays = session().get<DebugDisplays>().on;
    if (on) {
        displays.insert(display);
    } else {
        displays.erase(display);
    }
}
bool is_debug_of(int display) { return session().get<DebugDisplays>().on.contains(display); }
