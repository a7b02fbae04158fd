#include "gifts/records/plans.h"

#include <algorithm>
#include <set>

#include "app/on_message.h"
#include "base/owner.h"
#include "common/hub/questions.h"
#include "gifts/gift_rules.h"
#include "player/events.h"
#include "protocol/gift.h"
#include "protocol/investment.h"
#include "protocol/mall.h"
#include "protocol/small_activities.h"
#include "purchase/privileges.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/plans.h"

namespace {

struct Plans {
    std::optional<Fund> fundGiftData;
    std::map<int32_t, Investment> touziGiftData;
    bool is_first_fund = true;
    std::set<int32_t> seen_investments;
};
Plans& plans() { return session().get<Plans>(); }

void ask_for_privileges() {
    JexSendMsgToS(CSYJiuCrd{});
    JexSendMsgToS(CSSuperTQ{});
}

/// It counts as bought at once, so that it isn't offered again while the server's word is on its way.
void count_paid_plan(int32_t product) {
    if (product <= 0) return;
    if (product == get_fund_product()) {
        if (plans().fundGiftData) plans().fundGiftData->bought = true;
        events().raise(EVN_FUND);
        sendFundDataMsg();
    }
    for (const int32_t plan : kInvestmentPlans) {
        if (product != get_touzi_product(plan)) continue;
        if (plans().touziGiftData.contains(plan)) plans().touziGiftData[plan].bought = true;
        events().raise(EVN_INVESTMENT, plan);
        sendTouZiDataMsg(plan);
    }
    if (get_privilege_gift(product)) {
        close_tq_gift_buy(product);
        events().raise(EVN_MALL_RED);
        ask_for_privileges();
    }
}

bool does_fund_wait() {
    const auto& fund = getFundGiftData();
    const auto waits = [&](const GiftCsvFund& milestone) { return fund->state_of(milestone) == REWARD_READY; };
    return fund && std::ranges::any_of(cfg_gift_fund(), waits);
}

}  // namespace

RewardState Fund::state_of(const GiftCsvFund& milestone) const {
    if (const auto mark = giftList.find(milestone.mIdx); mark != giftList.end() && mark->second != 0)
        return REWARD_TAKEN;
    return checkFundTaskIsCompleted(milestone) ? REWARD_READY : REWARD_NOT_YET;
}

const std::optional<Fund>& getFundGiftData() { return plans().fundGiftData; }

bool checkFundTaskIsCompleted(const GiftCsvFund& milestone) {
    const bool known = milestone.mType == GIFT_BY_STAGE || milestone.mType == GIFT_BY_LEVEL;
    return known && gift_progress(milestone.mType) >= milestone.mParam;
}

bool Investment::day_waits() const { return std::ranges::count(stateList, REWARD_READY) > 0; }

const Investment* getTouZiGiftData(int32_t plan) {
    const auto known = plans().touziGiftData.find(plan);
    return known == plans().touziGiftData.end() ? nullptr : &known->second;
}

bool is_fund_calling() { return does_fund_wait() && (getFundGiftData()->bought || plans().is_first_fund); }

bool is_investment_calling(int32_t plan) {
    const Investment* investment = getTouZiGiftData(plan);
    return investment && investment->day_waits() && (investment->bought || !plans().seen_investments.contains(plan));
}

bool has_paid_reward_waiting() {
    const auto pays = [](const auto& plan) { return plan.second.bought && plan.second.day_waits(); };
    return (does_fund_wait() && getFundGiftData()->bought) || std::ranges::any_of(plans().touziGiftData, pays);
}

void see_fund() {
    plans().is_first_fund = false;
    update_red_dot(RID_GIFT_604800);
}

void see_investment(int32_t plan) {
    if (plans().seen_investments.insert(plan).second) update_red_dot(RID_GIFT_604701);
}

void sendFundDataMsg() { JexSendMsgToS(JexMsgFundDataMsg{}); }
void sendTouZiDataMsg(int32_t plan) { JexSendMsgToS(JexMsgTouZiDataMsg{plan}); }

void hear_plans(Node& world) {
    on_message(world, [](const JexMsgFundDataMsgAck& data) {
        if (data.mRet != 0) return;
        plans().fundGiftData = {data.mPaidTime > 0, data.mGiftList};
        events().raise(EVN_FUND);
    });
    on_message(world, [](const JexMsgFundGetMsgAck& taken) {
        if (taken.mRet == 0) sendFundDataMsg();
    });
    on_message(world, [](const JexMsgFundMsgAck&) { sendFundDataMsg(); });
    on_message(world, [](const JexMsgTouZiDataMsgAck& data) {
        if (data.mRet != 0) return;
        plans().touziGiftData[data.mType] = {data.mStage, data.mPaidState > 0, data.mStateList};
        events().raise(EVN_INVESTMENT, data.mType);
    });
    on_message(world, [](const JexMsgTouZiGetMsgAck& taken) {
        if (taken.mRet == 0) sendTouZiDataMsg(taken.mType);
    });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) { count_paid_plan(static_cast<int32_t>(paid.mGiftId)); });
    keep_known(JexMsgFundDataMsg{}, {.in_hall = 0.22, .on_new_day = true});
    for (const int32_t plan : kInvestmentPlans)
        keep_known(JexMsgTouZiDataMsg{plan}, {.in_hall = 0.22, .on_new_day = true});
    keep_known(CSYJiuCrd{}, {.in_hall = 0.15, .on_new_day = true});
    keep_known(CSSuperTQ{}, {.in_hall = 0.18, .on_new_day = true});
}
