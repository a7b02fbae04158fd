#include "purchase/privileges.h"

#include <map>

#include "base/owner.h"
#include "net/message_node.h"
#include "player/events.h"
#include "protocol/small_activities.h"

namespace {

struct Privileges {
    std::map<int32_t, int32_t> gifts;  // other than 0 is bought
    int32_t super_boxes = 0;
};
Privileges& privileges() { return session().get<Privileges>(); }

}  // namespace

bool can_buy_tq_gift(int32_t gift) {
    const auto found = privileges().gifts.find(gift);
    return found == privileges().gifts.end() || found->second == 0;
}

void close_tq_gift_buy(int32_t gift) { privileges().gifts[gift] = 1; }

int32_t get_super_boxs() { return privileges().super_boxes; }

void hear_privileges(QvMsgNode& world) {
    world.on([](const SCYJiuCrd& reply) {
        if (reply.mCodes != 0) return;
        for (const auto& [gift, state] : reply.mGiftSt) privileges().gifts[gift] = state;
        events().raise(EVN_MALL_RED);
    });
    world.on([](const SCSuperTQ& reply) {
        if (reply.mCodes != 0) return;
        privileges().super_boxes = reply.mRwnCnt;
        privileges().gifts[prisup_crd_gift_id] = reply.mPaySta;
        events().raise(EVN_MALL_RED);
    });
}
