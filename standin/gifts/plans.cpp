// What is bought once and pays for long: the fund, the investments, the three privileges.

#include "tables/gifts/plans.h"

#include "protocol/gift.h"
#include "protocol/investment.h"
#include "protocol/small_activities.h"
#include "standin/bag.h"
#include "standin/gifts/gifts.h"
#include "standin/resets.h"

namespace {

constexpr int32_t kSuperPrivilege = 260010;

struct InvestedPlan {
    int32_t stage = 1;
    bool bought = false;
    size_t days_due = 1, days_taken = 0;  // the first day waits for the purchase
};

struct PlanBook {
    JexMsgFundDataMsgAck fund;
    std::map<int32_t, InvestedPlan> investments;
    std::map<int32_t, int32_t> privileges;  // by product: the days that it has run
    int32_t super_boxes = 0;
};

Refusal take_milestone(StandIn& servers, JexMsgFundDataMsgAck& fund, int32_t id) {
    const GiftCsvFund* milestone = table_of<GiftCsvFund>().find(id);
    if (!milestone || fund.mPaidTime == 0) return REFUSED;
    const Account& account = servers.account;
    if ((milestone->mType == GIFT_BY_LEVEL ? account.level : account.main_stage) < milestone->mParam)
        return NOT_REACHED;
    if (!fund.mGiftList.emplace(id, 1).second) return ALREADY_TAKEN;
    give(servers, milestone->mReward, NEWAREAGIFTFUND);
    return GRANTED;
}

JexMsgTouZiDataMsgAck tell_investment(int32_t type, const InvestedPlan& plan) {
    JexMsgTouZiDataMsgAck reply{.mType = type, .mStage = plan.stage, .mPaidState = plan.bought};
    const size_t days = get_touzi_days(type, plan.stage).size();
    for (size_t day = 0; day < days; ++day)
        reply.mStateList.push_back(day < plan.days_taken ? REWARD_TAKEN
                                   : day < plan.days_due ? REWARD_READY
                                                         : REWARD_NOT_YET);
    return reply;
}

Refusal take_investment_days(StandIn& servers, int32_t type, InvestedPlan& plan) {
    if (!plan.bought) return REFUSED;
    const auto days = get_touzi_days(type, plan.stage);
    std::vector<ItemCount> rewards;
    for (; plan.days_taken < std::min(plan.days_due, days.size()); ++plan.days_taken)
        rewards.push_back({days[plan.days_taken]->mCfgID, days[plan.days_taken]->mCount});
    give(servers, rewards, INVESTMENT);
    return rewards.empty() ? ALREADY_TAKEN : GRANTED;
}

bool deliver_plan(StandIn& servers, PlanBook& book, int32_t product) {
    if (product == get_fund_product()) {
        book.fund.mPaidTime = static_cast<int32_t>(now_seconds());
        servers.push(JexMsgFundMsgAck{});
        return true;
    }
    for (const int32_t plan : kInvestmentPlans) {
        if (product == get_touzi_product(plan)) return book.investments[plan].bought = true;
    }
    const PrivilegeGiftCsv* privilege = get_privilege_gift(product);
    if (!privilege) return false;
    book.privileges[product] = 0;
    book.super_boxes += product == kSuperPrivilege;
    give(servers, privilege->mReward, TASK_GIFTMALL_PAID);
    return true;
}

/// A plan that is all taken goes on to its next stage, which is bought anew.
void begin_plans_day(StandIn& servers, PlanBook& book) {
    for (auto& [type, plan] : book.investments) {
        plan.days_due += plan.bought;
        if (plan.days_taken >= get_touzi_days(type, plan.stage).size()) plan = {.stage = plan.stage + 1};
    }
    for (auto& [product, days] : book.privileges) {
        ++days;
        if (product == kSuperPrivilege) {
            ++book.super_boxes;
            continue;
        }
        for (const auto& [item, count] : get_privilege_gift(product)->mDaily)
            change_item(servers, item, static_cast<int32_t>(count), TASK_GIFTMALL_PAID);
    }
    std::erase_if(book.privileges,
                  [](const auto& held) { return held.second == get_privilege_gift(held.first)->mDays; });
}

Refusal take_super_boxes(StandIn& servers, PlanBook& book) {
    if (book.super_boxes == 0) return ALREADY_TAKEN;
    std::vector<ItemCount> rewards = get_privilege_gift(kSuperPrivilege)->mDaily;
    for (ItemCount& reward : rewards) reward.mCount *= book.super_boxes;
    book.super_boxes = 0;
    give(servers, rewards, TASK_GIFTMALL_PAID);
    return GRANTED;
}

}  // namespace

bool has_super_privilege(Account& account) { return account.of<PlanBook>().privileges.contains(kSuperPrivilege); }

void answer_gift_plans(StandIn& servers) {
    PlanBook& book = servers.account.of<PlanBook>();

    sell(servers, [&](const Payment& paid) { return deliver_plan(servers, book, static_cast<int32_t>(paid.product)); });
    on_new_day(servers, [&] { begin_plans_day(servers, book); });

    servers.on([&](const JexMsgFundDataMsg&) { return book.fund; });
    servers.on(
        [&](const JexMsgFundGetMsg& ask) { return JexMsgFundGetMsgAck{take_milestone(servers, book.fund, ask.mID)}; });
    servers.on([&](const JexMsgTouZiDataMsg& ask) { return tell_investment(ask.mType, book.investments[ask.mType]); });
    servers.on([&](const JexMsgTouZiGetMsg& ask) {
        return JexMsgTouZiGetMsgAck{take_investment_days(servers, ask.mType, book.investments[ask.mType]), ask.mType};
    });
    servers.on([&](const CSYJiuCrd&) {
        SCYJiuCrd reply;
        for (const int32_t product : {kSubscriptionGift, kLifetimeGift})
            reply.mGiftSt[product] = book.privileges.contains(product);
        return reply;
    });
    servers.on([&](const CSSuperTQ& ask) {
        const Refusal why = ask.mCurOpt == OPT_TAKE ? take_super_boxes(servers, book) : GRANTED;
        return SCSuperTQ{why, ask.mCurOpt, book.privileges.contains(kSuperPrivilege), book.super_boxes};
    });
}
