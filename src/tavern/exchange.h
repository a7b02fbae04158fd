#pragma once

#include <cstdint>

#include "base/owner.h"
#include "common/kit/request_button.h"
#include "protocol/hero.h"

class Node;

/// The way from one of the player's heroes to another one in his place: choose, pay, look, and accept or decline.
/// Between a request and its reply, and while an offer waits, the choice can't change. An offer has been paid for, so
/// it outlasts the page and the client.
class HeroExchange {
public:
    int64_t hero() const { return hero_; }    // 0: nobody is chosen
    int32_t offer() const { return offer_; }  // the unit who would come; 0: none yet
    bool is_frozen() const { return asking_.waits() || offer_ != 0; }

    /// Chooses him, or lets go of him who was chosen.
    void toggle(int64_t hero) {
        if (!is_frozen()) hero_ = hero == hero_ ? 0 : hero;
    }
    /// For another visit. What is paid for stays, as long as the hero is there.
    void begin_anew(bool hero_is_there);

    void ask(HeroSwapOp op);
    void hear(Node& world);

private:
    void take(const JexHeroZHMsgAck& reply);
    void keep(int64_t hero, int32_t offer);

    int64_t hero_ = 0, asked_for_ = 0;
    int32_t offer_ = 0;
    RequestButton asking_{{}};
};
inline HeroExchange& hero_exchange() { return session().get<HeroExchange>(); }
