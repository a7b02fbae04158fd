#include "hero/altar/altar.h"

#include <algorithm>

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "hero/altar/pages.h"
#include "hero/altar/requests.h"
#include "player/events.h"
#include "tables/hero/ids.h"

namespace {

/// They are there before any screen's, so whoever hears of a change of heroes finds the model made anew.
struct AltarListeners {
    std::array<Subscription, 4> held{
        events().on(HERO_ALTAR_INIT, forget_altar_model), events().on(HERO_ALTAR_EVENT, forget_altar_model),
        events().on(HERO_DATA_EVENT, forget_altar_model), events().on(ALTAR_USELV_UPDATE, forget_altar_model)};
};

}  // namespace

void add_altar() {
    session().get<AltarListeners>();
    add_altar_reds();
    on_game_world(hear_altar_replies);
    get_main_ctrl().add(SID_ALTAR, [](const OpenRequest& request) {
        const int32_t page = std::clamp<int32_t>(request.page, AConfig::HeroUp, AConfig::HeroDecom);
        createAltarUI(static_cast<AConfig::Page>(page), request.subject);
    });
}
