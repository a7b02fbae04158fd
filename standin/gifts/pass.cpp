// The activity pass: season after season, with points for the tasks that the player claims.

#include "protocol/pass_card.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/item_kinds.h"
#include "tables/purchase/chart.h"
#include "tables/purchase/mall.h"

namespace {

constexpr int32_t kSeasonDays = 30;

struct Pass {
    int32_t season = 1, days_left = kSeasonDays;  // today is one of them
    int32_t points = 0;
    bool advanced = false;
    std::set<int32_t> free_taken, paid_taken;

    const PassRows& rows() const { return get_passCard_data(season); }
    const MallCsvPassCard& row(int32_t level) const { return *rows()[static_cast<size_t>(level - 1)]; }
    int32_t product() const { return rows().empty() ? 0 : rows().front()->mID; }
    int32_t levels() const { return static_cast<int32_t>(rows().size()); }
    int32_t seconds_left() const { return daily_reset_in() + (days_left - 1) * 86'400; }

    int32_t level() const {
        int32_t reached = std::min(levels(), 1);
        while (reached < levels() && points >= row(reached).mPoint) ++reached;
        return reached;
    }

    std::vector<int32_t> marks(const std::set<int32_t>& taken) const {
        std::vector<int32_t> all;
        for (int32_t level = 1; level <= levels(); ++level) all.push_back(taken.contains(level));
        return all;
    }
};

Refusal claim_pass_level(StandIn& servers, Pass& pass, int32_t level) {
    if (level < 1 || level > pass.level()) return NOT_REACHED;
    const MallCsvPassCard& row = pass.row(level);
    std::vector<ItemCount> rewards;
    if (pass.free_taken.insert(level).second) rewards = row.mReward1;
    if (pass.advanced && pass.paid_taken.insert(level).second)
        rewards.insert(rewards.end(), row.mReward2.begin(), row.mReward2.end());
    give(servers, rewards, PASSCARDGIFTCOMMON);
    return rewards.empty() ? ALREADY_TAKEN : GRANTED;
}

Refusal buy_pass_levels(StandIn& servers, Pass& pass, int32_t target) {
    if (target <= pass.level() || target > pass.levels()) return REFUSED;
    if (pass.seconds_left() > PassCardLvTime) return NOT_REACHED;
    int64_t price = 0;
    for (int32_t level = pass.level() + 1; level <= target; ++level) price += pass.row(level).price();
    if (const Refusal why = take_price(servers, {{ITM_MY_GEMS, price}}, PASSCARDLEVELPAID)) return why;
    pass.points = pass.row(target - 1).mPoint;
    return GRANTED;
}

}  // namespace

void answer_pass(StandIn& servers) {
    Pass& pass = servers.account.of<Pass>();

    servers.for_veteran([&] { pass = {.days_left = 3, .points = 540, .free_taken = {1, 2}}; });
    on_new_day(servers, [&] {
        if (--pass.days_left <= 0) pass = {.season = get_passCard_data(pass.season + 1).empty() ? 1 : pass.season + 1};
    });
    on_deed(servers, [&](const Done& done) {
        if (done.deed == Deed::TaskPoints) pass.points += static_cast<int32_t>(done.times);
    });
    sell_only_while(servers, [&](const Payment& paid) -> std::optional<bool> {
        if (!is_product_of_kind(paid.product, PRODUCT_PASS)) return {};
        return paid.product == pass.product();
    });
    sell(servers, [&](const Payment& paid) {
        const bool own = paid.product == pass.product();
        pass.advanced |= own;
        return own;
    });

    servers.on([&](const JexMsgPassCardDataMsg&) {
        return JexMsgPassCardDataMsgAck{.mTimeEnd = pass.seconds_left(),
                                        .mCardLevel = pass.season,
                                        .mActLevel = pass.level(),
                                        .mPoint = pass.points,
                                        .mPaidState = pass.advanced,
                                        .mFreeList = pass.marks(pass.free_taken),
                                        .mPaidList = pass.marks(pass.paid_taken)};
    });
    servers.on([&](const JexMsgPassCardGetRewMsg& ask) {
        return JexMsgPassCardGetRewMsgAck{claim_pass_level(servers, pass, ask.mLevel), ask.mLevel, ask.mType};
    });
    servers.on([&](const JexMsgPassCardPointBuyMsg& ask) {
        return JexMsgPassCardPointBuyMsgAck{buy_pass_levels(servers, pass, ask.mTargetLv), ask.mTargetLv};
    });
}
