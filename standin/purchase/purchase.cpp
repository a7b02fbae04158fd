// VIP levels with their gifts, and the money tree.

#include <algorithm>

#include "base/random.h"
#include "protocol/mall.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/purchase/vip.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "standin/web_counter.h"
#include "tables/purchase/mall.h"
#include "tables/purchase/vip.h"

namespace {

constexpr int32_t kCentsAPoint = 10;

struct VipGifts {
    std::set<int32_t> free, paid;  // levels
};

std::vector<int32_t> by_level(const std::set<int32_t>& taken) {
    std::vector<int32_t> times;
    for (int32_t level = 0; level <= max_vip_lv(); ++level) times.push_back(taken.contains(level));
    return times;
}

Refusal take_vip_gift(StandIn& servers, int32_t level, bool paid) {
    VipGifts& gifts = servers.account.of<VipGifts>();
    std::set<int32_t>& taken = paid ? gifts.paid : gifts.free;
    const MallCsvVip* row = get_vip_data(level);
    const ItemGetWay way = paid ? VIPPOINTLEVEL2 : VIPPOINTLEVEL1;
    if (!row || level < 1 || level > vip_level_of(servers.account)) return NOT_REACHED;
    if (taken.contains(level)) return ALREADY_TAKEN;
    if (const Refusal why = take_price(servers, {{ITM_MY_GEMS, paid ? row->price() : 0}}, way)) return why;
    taken.insert(level);
    give(servers, paid ? row->mPaidRew : row->mFreeRew, way);
    return GRANTED;
}

void answer_vip(StandIn& servers) {
    Account& account = servers.account;
    VipGifts& gifts = account.of<VipGifts>();

    servers.for_veteran([&] {
        constexpr int32_t kPaid = 700 * 100, kBalance = 50'000;
        account.of<PaidSoFar>().cents = kPaid;
        account.items[ITEM_VIP_EXP] = kPaid / kCentsAPoint;
        gifts = {.free = {1, 2, 3, 4}, .paid = {1, 2}};
        web_counter_of(account)->set_balance(kBalance);
    });
    servers.for_newcomer([&] { web_counter_of(account)->set_balance(500); });  // a desk has no other way to pay
    on_payment(servers, [&](const Payment& paid) { change_item(servers, ITEM_VIP_EXP, paid.cents / kCentsAPoint); });

    servers.on([&](const JexMsgVipDataMsg&) {
        const auto points = static_cast<int32_t>(count_held(account, ITEM_VIP_EXP));
        return JexMsgVipDataMsgAck{0, vip_level_of(account), points, by_level(gifts.free), by_level(gifts.paid)};
    });
    servers.on([&](const JexMsgVipGetRewMsg& ask) {
        return JexMsgVipGetRewMsgAck{take_vip_gift(servers, ask.mLevel, false), ask.mLevel};
    });
    servers.on([&](const JexMsgVipBuyRewMsg& ask) {
        return JexMsgVipBuyRewMsgAck{take_vip_gift(servers, ask.mLevel, true), ask.mLevel};
    });
}

struct Shakes {
    static constexpr int32_t kKinds = 3;
    std::array<int32_t, kKinds> made{};
    int64_t full_again = 0;
    Random luck{7};
};

/// The player's tree as it is now.
JexMsgCashCowMsgAck look_at_tree(Account& account) {
    Shakes& shakes = account.of<Shakes>();
    if (now_seconds() >= shakes.full_again) {
        shakes.made = {};
        shakes.full_again = std::numeric_limits<int64_t>::max();
        for (const int32_t hour : get_cash_cow_hours())
            shakes.full_again = std::min(shakes.full_again, now_seconds() + seconds_until_hour(hour));
    }
    JexMsgCashCowMsgAck tree{.mParam = 1};
    for (const MallCsvCashCow& row : table_of<MallCsvCashCow>().rows()) {
        if (row.mOpenCdt <= account.main_stage) tree.mTreeID = row.mID;
    }
    for (int32_t kind = 0; kind < Shakes::kKinds; ++kind) {
        const int32_t most = kind == 0 ? 1 : 2 + vip_privilege_of(account, VIP_SHAKES);
        tree.mItemList.push_back({kind, most - shakes.made[static_cast<size_t>(kind)]});
    }
    return tree;
}

JexMsgCashCowMsgAck shake_tree(StandIn& servers, int32_t kind) {
    JexMsgCashCowMsgAck tree = look_at_tree(servers.account);
    const MallCsvCashCow* row = get_cash_cow_data(tree.mTreeID);
    if (!row || kind < 0 || kind >= Shakes::kKinds) return {REFUSED};
    int32_t& left = tree.mItemList[static_cast<size_t>(kind)].mCoinTime;
    if (left <= 0) return {NO_TRIES_LEFT};
    if (const Refusal why = take_price(servers, {{ITM_MY_GEMS, get_shake_price(kind)}}, COINTREE_OPT)) return {why};

    Shakes& shakes = servers.account.of<Shakes>();
    ++shakes.made[static_cast<size_t>(kind)];
    --left;
    tree.mParam = shakes.luck.between(1, 4) == 1 ? 2 : 1;
    change_item(servers, ITM_MY_GOLD, row->gold(kind) * tree.mParam, COINTREE_OPT);  // the window shows it by itself
    did(servers, Deed::CashCowShaken);
    return tree;
}

}  // namespace

int32_t vip_level_of(const Account& account) {
    int32_t level = 0;
    while (level < max_vip_lv() && get_vip_data(level) &&
           count_held(account, ITEM_VIP_EXP) >= get_vip_data(level)->mNextExp)
        ++level;
    return level;
}

int32_t vip_privilege_of(const Account& account, int32_t number) {
    const MallCsvVip* row = get_vip_data(vip_level_of(account));
    return row ? row->get_vip_para(number) : 0;
}

void answer_purchase(StandIn& servers) {
    answer_vip(servers);
    servers.on([&](const JexMsgCashCowMsg& ask) {
        return ask.mOpt == OPT_TAKE ? shake_tree(servers, ask.mCoinType) : look_at_tree(servers.account);
    });
}
