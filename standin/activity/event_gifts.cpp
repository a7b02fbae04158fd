#include "standin/activity/event_gifts.h"

#include "protocol/turntable.h"
#include "standin/server.h"

namespace {

struct EventGiftSellers {
    std::map<int32_t, std::function<Refusal(int32_t, int32_t)>> by_activity;
};

}  // namespace

void sell_event_gifts(StandIn& servers, int32_t activity, std::function<Refusal(int32_t, int32_t)> deliver) {
    auto& sellers = servers.part<EventGiftSellers>().by_activity;
    sellers[activity] = std::move(deliver);
    servers.on([&sellers](const JexMsgActTurntableBuyMsg& ask) {
        const auto seller = sellers.find(ask.mActID);
        const Refusal why = seller == sellers.end() ? REFUSED : seller->second(ask.mGiftID, ask.mGiftType);
        return JexMsgActTurntableBuyMsgAck{why, ask.mActID, ask.mGiftID, ask.mGiftType};
    });
}
