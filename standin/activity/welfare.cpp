// Sign-in, gifts for levels, for the first seven days and for the first payment.

#include "tables/activity/welfare.h"

#include "protocol/opening_week.h"
#include "protocol/recharge.h"
#include "protocol/welfare.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/tasks/task_book.h"
#include "standin/till.h"
#include "tables/gifts/level_gift.h"

namespace {

struct WelfareBook {
    int32_t month = 1, day = 1;  // of the sign-in, which waits for the player
    int32_t signed_today = 0;
    bool paid_today = false;
    std::set<int32_t> level_gifts;
    int32_t login_day = 1;
    std::set<int32_t> seven_days;
    std::map<int64_t, int32_t> recharge_days;  // by product: the day since it was bought, from 1
    std::set<int32_t> recharge_taken;
};

void begin_welfare_day(WelfareBook& book) {
    if (std::exchange(book.signed_today, 0) > 0 && ++book.day > count_sign_in_days(book.month)) {
        book.day = 1;
        book.month = count_sign_in_days(book.month + 1) > 0 ? book.month + 1 : 1;
    }
    book.paid_today = false;
    ++book.login_day;
    for (auto& [product, day] : book.recharge_days) ++day;
}

Refusal take_welfare(RewardState state, std::set<int32_t>& taken, int32_t id) {
    if (state != REWARD_READY) return state == REWARD_TAKEN ? ALREADY_TAKEN : NOT_REACHED;
    taken.insert(id);
    return GRANTED;
}

void answer_sign_in(StandIn& servers, WelfareBook& book) {
    const auto most = [&book] { return book.paid_today ? 2 : 1; };
    on_payment(servers, [&](const Payment&) { book.paid_today = true; });
    servers.on([&, most](const JexMsgActSignInDataMsg&) {
        return JexMsgActSignInDataMsgAck{0, book.month, book.day, book.signed_today, most()};
    });
    servers.on([&, most](const JexMsgActSignInGetMsg&) {
        const ActCsvSignIn* row = get_sign_in_data(book.month, book.day);
        if (!row || book.signed_today >= most()) return JexMsgActSignInGetMsgAck{ALREADY_TAKEN};
        give(servers, row->mReward, DAILY_CHECK);
        if (++book.signed_today == 1) did(servers, Deed::SignedIn);
        return JexMsgActSignInGetMsgAck{};
    });
}

void answer_level_gifts(StandIn& servers, WelfareBook& book) {
    const auto state = [&](int32_t level) {
        return reward_state(servers.account.level >= level, book.level_gifts.contains(level));
    };
    on_deed(servers, [&](const Done& done) {
        const auto level = static_cast<int32_t>(done.what);
        if (done.deed == Deed::LevelGained && table_of<GiftCsvLevel>().find(level) && !book.level_gifts.contains(level))
            servers.push(JexMsgLevelGiftNotifyMsgAck{level});
    });
    servers.on([state](const JexMsgLevelGiftDataMsg&) {
        JexMsgLevelGiftDataMsgAck all;
        for (const GiftCsvLevel& row : cfg_level_gift_data()) all.mStateList[row.mLevel] = state(row.mLevel);
        return all;
    });
    servers.on([&, state](const JexMsgLevelGiftGetMsg& ask) {
        const GiftCsvLevel* row = table_of<GiftCsvLevel>().find(ask.mLevel);
        const Refusal why = row ? take_welfare(state(ask.mLevel), book.level_gifts, ask.mLevel) : REFUSED;
        if (why == GRANTED) give(servers, row->mReward, LEVELGIFT);
        return JexMsgLevelGiftGetMsgAck{why, ask.mLevel};
    });
}

void answer_seven_days(StandIn& servers, WelfareBook& book) {
    const auto state = [&](int32_t day) { return reward_state(day <= book.login_day, book.seven_days.contains(day)); };
    servers.on([&, state](const JexMsgActSevenDayGiftMsg&) {
        JexMsgActSevenDayGiftMsgAck all{.mLoginDay = book.login_day};
        for (const ActCsvSevenDayGift& row : cfg_seven_day_gift_list()) all.mStateList.push_back(state(row.mID));
        return all;
    });
    servers.on([&, state](const JexMsgActSevenDayGiftGetMsg& ask) {
        const ActCsvSevenDayGift* row = get_seven_day_gift_data(ask.mDayIndex);
        const Refusal why = row ? take_welfare(state(row->mID), book.seven_days, row->mID) : REFUSED;
        if (why == GRANTED) give(servers, row->mReward, STHDAYGIFT);
        return JexMsgActSevenDayGiftGetMsgAck{why, ask.mDayIndex};
    });
}

void give_recharge_day(StandIn& servers, const ActCsvFirstRecharge& row) {
    std::vector<FuncItemGain> gains;
    for (const auto& [id, value, is_hero] : row.mReward)
        gains.push_back(is_hero ? FuncItemGain{1, id, 1, value} : FuncItemGain{0, id, value});
    hand_out(servers, gains, RECHARGEGIFT);
}

void answer_first_recharge(StandIn& servers, WelfareBook& book) {
    const auto state = [&](const ActCsvFirstRecharge& row) {
        const auto bought = book.recharge_days.find(row.mGiftID);
        return reward_state(bought != book.recharge_days.end() && row.mDay <= bought->second,
                            book.recharge_taken.contains(row.mID));
    };
    sell(servers, [&](const Payment& paid) {
        const bool ours =
            std::ranges::count(get_first_recharge_prop(), paid.product, &ActCsvFirstRecharge::mGiftID) > 0;
        if (ours) book.recharge_days.emplace(paid.product, 1);
        return ours;
    });
    servers.on([&, state](const JexMsgRechargeGiftDataMsg&) {
        JexMsgRechargeGiftDataMsgAck all{.mAmount = servers.account.of<PaidSoFar>().cents};
        for (const ActCsvFirstRecharge& row : get_first_recharge_prop()) all.mGiftList[row.mID] = state(row);
        return all;
    });
    servers.on([&, state](const JexMsgRechargeGiftGetMsg& ask) {
        const ActCsvFirstRecharge* row = get_first_recharge_data(ask.mID);
        const Refusal why = row ? take_welfare(state(*row), book.recharge_taken, ask.mID) : REFUSED;
        if (why == GRANTED) give_recharge_day(servers, *row);
        return JexMsgRechargeGiftGetMsgAck{why, ask.mID};
    });
}

}  // namespace

void answer_welfare(StandIn& servers) {
    WelfareBook& book = servers.account.of<WelfareBook>();
    servers.for_veteran([&] {
        book.day = 9;
        book.login_day = 2;
        book.seven_days = {1};
        for (const GiftCsvLevel& row : cfg_level_gift_data()) {
            if (row.mLevel <= servers.account.level / 2) book.level_gifts.insert(row.mLevel);
        }
    });
    on_new_day(servers, [&] { begin_welfare_day(book); });
    answer_sign_in(servers, book);
    answer_level_gifts(servers, book);
    answer_seven_days(servers, book);
    answer_first_recharge(servers, book);
}
