#include "tavern/exchange.h"

#include "app/on_message.h"
#include "base/log.h"
#include "device/settings.h"
#include "player/events.h"

namespace {

constexpr const char *kHero = "ExchangedHero", *kOffer = "ExchangeOffer";

}  // namespace

void HeroExchange::ask(HeroSwapOp op) {
    if (asking_.send(JexHeroZHMsg{hero_, op})) asked_for_ = hero_;
}

void HeroExchange::begin_anew(bool hero_is_there) {
    if (!is_frozen() || !hero_is_there) keep(0, 0);
}

void HeroExchange::hear(Node& world) {
    hero_ = LCGetUserCfgInt(kHero);
    offer_ = static_cast<int32_t>(LCGetUserCfgInt(kOffer));
    on_message(world, [this](const JexHeroZHMsgAck& reply) { take(reply); });
}

void HeroExchange::take(const JexHeroZHMsgAck& reply) {
    if (reply.mRet != 0) log_line("on_msg_450", {{"Ret", reply.mRet}});
    if (reply.mRet != 0 && reply.mOp != HERO_SWAP_GIVE_UP) return;
    keep(reply.mOp == HERO_SWAP_ACCEPT ? 0 : asked_for_, reply.mOp == HERO_SWAP_DRAW ? reply.mCfgID : 0);
}

void HeroExchange::keep(int64_t hero, int32_t offer) {
    hero_ = hero;
    offer_ = offer;
    LCSetUserCfgInt(kHero, offer != 0 ? hero : 0);
    LCSetUserCfgInt(kOffer, offer);
    events().raise(HERO_DATA_EVENT);  // who is offered isn't spare
}
