#include "purchase/unlock.h"

#include <utility>

#include "base/log.h"
#include "engine/node.h"
#include "player/events.h"
#include "tables/module_rules.h"
#include "tables/system.h"

void when_stage_opens(Node& world, int32_t system, std::function<void()> ask) {
    if (!get_system_cfg(system)) return log_line("init_mall_ctrl()", {{"sysID", system}}, "lost");
    world.hold(events().on(MAIN_STATE_UPDATE, [system, ask = std::move(ask), was_open = false]() mutable {
        const bool open = get_modoule_openSt(system);
        if (!std::exchange(was_open, open) && open) ask();
    }));
}
