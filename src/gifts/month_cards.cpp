#include "gifts/month_cards.h"

#include <map>

#include "app/on_message.h"
#include "base/owner.h"
#include "base/times.h"
#include "common/hub/named_ends.h"
#include "common/kit/toast.h"
#include "player/events.h"
#include "tables/gifts/ids.h"
#include "tables/purchase/chart.h"

namespace {

using MonthCardStates = std::map<MonthCardType, MonthCardState>;
MonthCardStates& month_card_data() { return session().get<MonthCardStates>(); }

void tell_of_cards() {
    events().raise(EVN_MONTH_CARDS);
    update_red_dot(RID_FULI_601003);
}

void setMonthCardData(const std::vector<MonthCard>& cards) {
    month_card_data().clear();
    for (const MonthCard& card : cards)
        month_card_data()[card.mType] = {card.mTime > 0 ? get_local_time() + card.mTime : 0, card.mState == 1,
                                         card.mMonLv};
    tell_of_cards();
}

int64_t next_card_end() {
    std::vector<int64_t> ends;
    for (const auto& [type, card] : month_card_data()) ends.push_back(card.end);
    return end_to_watch(ends);
}

}  // namespace

bool MonthCardState::runs() const { return end > get_local_time(); }

const MonthCardState* getMonthCardData(MonthCardType type) {
    const auto known = month_card_data().find(type);
    return known == month_card_data().end() ? nullptr : &known->second;
}

void sendMonthCardDataMsg() { JexSendMsgToS(JexMsgMonthCardDataMsg{}); }

void hear_month_cards(Node& world) {
    on_message(world, [](const JexMsgMonthCardDataMsgAck& cards) {
        if (cards.mRet == 0) setMonthCardData(cards.mItemList);
    });
    on_message(world, [](const JexMsgMCardRewardGetMsgAck& taken) {
        if (taken.mRet != 0 || !getMonthCardData(taken.mType)) return;
        month_card_data()[taken.mType].taken_today = true;
        tell_of_cards();
    });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) {
        if (!is_product_of_kind(paid.mGiftId, PRODUCT_MONTH_CARD)) return;
        sendMonthCardDataMsg();
        show_tips_pop(1428, "月卡开通成功");
    });
    ask_past_end(next_card_end, sendMonthCardDataMsg);  // a card's dot ends with it, also while nobody looks
}
