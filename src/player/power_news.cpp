#include "player/power_news.h"

#include "base/owner.h"
#include "player/change_bag.h"
#include "player/events.h"

namespace {

struct Held {
    int depth = 0;
    bool changed = false;
};

Held& held() { return session().get<Held>(); }

}  // namespace

PowerNews::PowerNews() { ++held().depth; }

PowerNews::~PowerNews() {
    if (--held().depth == 0 && held().changed) tell();
}

void PowerNews::tell() {
    held().changed = held().depth > 0;
    if (held().changed) return;
    change_battle_bag().update_team_power();
    events().raise(POWER_UPDATE);
}

void renew_all_powers() {
    const PowerNews news;
    change_battle_bag().update_heros_power();
    PowerNews::tell();
}
