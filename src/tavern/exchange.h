#pragma once

#include <cstdint>
#include <optional>

#include "protocol/hero.h"

/// The way from one of the player's heroes to another one in his place: choose, pay, look, and accept or decline.
/// Between a request and its reply, and while an offer waits, the choice can't change.
class HeroExchange {
public:
    int64_t hero() const { return hero_; }    // 0: nobody is chosen
    int32_t offer() const { return offer_; }  // the unit who would come; 0: none yet
    bool is_frozen() const { return asking_ || offer_ != 0; }

    /// Chooses him, or lets go of him who was chosen.
    void toggle(int64_t hero) {
        if (!is_frozen()) hero_ = hero == hero_ ? 0 : hero;
    }

    JexHeroZHMsg ask(HeroSwapOp op) {
        asking_ = true;
        return {hero_, op};
    }
    void stop_asking() { asking_ = false; }  // no reply came

    void take(const JexHeroZHMsgAck& reply) {
        asking_ = false;
        if (reply.mRet != 0) return;
        hero_ = reply.mOp == HERO_SWAP_ACCEPT ? 0 : reply.mDbID;
        offer_ = reply.mOp == HERO_SWAP_DRAW ? reply.mCfgID : 0;
    }

private:
    int64_t hero_ = 0;
    int32_t offer_ = 0;
    bool asking_ = false;
};
