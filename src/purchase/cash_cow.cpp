#include "purchase/cash_cow.h"

#include <algorithm>

#include "app/on_message.h"
#include "common/hub/new_day.h"
#include "common/hub/questions.h"
#include "common/kit/request_button.h"
#include "player/events.h"
#include "purchase/unlock.h"
#include "tables/module_rules.h"
#include "tables/purchase/ids.h"
#include "tables/purchase/mall.h"

int32_t CashCow::shakes_left(int32_t kind) const {
    if (!data_) return 0;
    const auto shakes = std::ranges::find(data_->coinData, kind, &CashCowShakes::mCoinType);
    return shakes == data_->coinData.end() ? 0 : shakes->mCoinTime;
}

int64_t CashCow::gold_of(int32_t kind) const {
    const MallCsvCashCow* tree = data_ ? get_cash_cow_data(data_->treeID) : nullptr;
    return tree ? tree->gold(kind) : 0;
}

void CashCow::ask() {
    asks_next_ = get_packet_mgr().is_under_way(JexMsgCashCowMsg::kId);
    if (asks_next_) return;
    shaken_.reset();
    JexSendMsgToS(JexMsgCashCowMsg{});
}

void CashCow::shake(int32_t kind) {
    if (!data_ || !begin_for_all(JexMsgCashCowMsg::kId)) return;
    JexSendMsgToS(JexMsgCashCowMsg{OPT_TAKE, data_->treeID, kind});
    shaken_ = kind;
}

void CashCow::hear(Node& world) {
    const auto ask_if_open = [this] {
        if (get_modoule_openSt(SID_CASH_COW)) ask();
    };
    on_message(world, [this](const JexMsgCashCowMsgAck& reply) { take(reply); });
    when_stage_opens(world, SID_CASH_COW, ask_if_open);
    on_hours_passed(world, get_cash_cow_hours(), ask_if_open);
    keep_known(JexMsgCashCowMsg{}, {.only_if = [] { return get_modoule_openSt(SID_CASH_COW); }});
}

void CashCow::take(const JexMsgCashCowMsgAck& reply) {
    if (reply.mRet == 0) {
        const int32_t before = shakes_left(shaken_.value_or(kFreeShake));
        data_ = Data{reply.mTreeID, reply.mItemList};
        events().raise(EVN_CASH_COW);
        // A reply that leaves the count as it was answers an older question, which had been given up.
        if (shaken_ && shakes_left(*shaken_) != before)
            events().raise(EVN_CASH_COW_GOLD, gold_of(*std::exchange(shaken_, {})) * std::max(reply.mParam, 1));
    } else {
        shaken_.reset();
    }
    if (asks_next_) ask();
}
