// Offers and small rewards that have a button in the hall, and gifts that pay in steps.

#include "protocol/dynamic_gift.h"
#include "protocol/gift.h"
#include "protocol/opening_week.h"
#include "protocol/recharge.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "tables/multiple_gift.h"

namespace {

struct SmallGifts {
    std::set<int32_t> gift_steps;  // taken
    int32_t online_steps = 0;
    int64_t online_since = -1;
};

constexpr size_t kDays = 3;  // since the player bought one that pays in steps

constexpr int32_t kOnlineSteps = 6;

/// Counted from the first time that somebody wants to know.
int32_t seconds_online(Account& account) {
    if (account.of<SmallGifts>().online_since < 0) account.of<SmallGifts>().online_since = now_seconds();
    return static_cast<int32_t>(now_seconds() - account.of<SmallGifts>().online_since);
}

std::vector<MulItemRow> steps_of(const Account& account, int32_t gift) {
    std::vector<MulItemRow> steps;
    for (const GiftCsvMulItem& row : table_of<GiftCsvMulItem>().rows()) {
        if (row.mSystemID != gift) continue;
        const bool due = steps.size() < kDays, taken = account.of<SmallGifts>().gift_steps.contains(row.mIdx);
        steps.push_back({row.mIdx, 0, taken ? REWARD_TAKEN : due ? REWARD_READY : REWARD_NOT_YET});
    }
    return steps;
}

}  // namespace

void answer_gifts(StandIn& servers) {
    Account& account = servers.account;

    servers.on([](const JexMsgRechargeGiftDataMsg&) {
        return JexMsgRechargeGiftDataMsgAck{.mGiftList = {{1, REWARD_NOT_YET}, {2, REWARD_NOT_YET}}};
    });
    servers.on([&](const JexMsgLimitGiftDataMsg&) {
        constexpr int32_t kShort = 2 * 3600, kLong = 7 * 3600;  // each comes again when it has ended
        const int32_t online = seconds_online(account);
        return JexMsgLimitGiftDataMsgAck{.mItemList = {{1, kShort - online % kShort}, {2, kLong - online % kLong}}};
    });
    servers.on([](const JexMsgActSevenDayGiftMsg&) {
        return JexMsgActSevenDayGiftMsgAck{.mLoginDay = 2, .mStateList = {REWARD_TAKEN, REWARD_READY}};
    });
    servers.on([&](const JexMsgOnlineDataMsg&) {
        JexMsgOnlineDataMsgAck rewards{.mOnlineTime = seconds_online(account)};
        for (int32_t step = 1; step <= account.of<SmallGifts>().online_steps; ++step) rewards.mGotList.push_back(step);
        return rewards;
    });
    servers.on([&](const JexMsgOnlineGetMsg& ask) {
        int32_t& taken = account.of<SmallGifts>().online_steps;
        taken = ask.mIdx == 1 ? kOnlineSteps : std::min(taken + 1, kOnlineSteps);
        return JexMsgOnlineGetMsgAck{.mID = taken};
    });
    servers.on([](const JexMsgDTGiftListMsg&) {
        const auto now = static_cast<int32_t>(now_seconds());
        return JexMsgDTGiftListMsgAck{
            .mActList = {{1, "工匠的存货", 1, DYNAMIC_GIFT_MATERIAL, 1, now - 3600, now + daily_reset_in()}}};
    });
    servers.on([&](const JexMsgMulItemDataMsg& ask) {
        return JexMsgMulItemDataMsgAct{.mID = ask.mID, .mData = steps_of(account, ask.mID)};
    });
    servers.on([&](const JexMsgMulItemGetMsg& ask) {
        JexMsgMulItemGetMsgAct done{.mID = ask.mID};
        std::vector<ItemCount> rewards;
        int32_t place = 0;
        for (const MulItemRow& step : steps_of(account, ask.mID)) {
            ++place;
            if (step.mState != REWARD_READY) continue;
            account.of<SmallGifts>().gift_steps.insert(step.mIdx);
            done.mList.push_back(place);
            rewards.push_back(table_of<GiftCsvMulItem>().find(step.mIdx)->mReward);
        }
        give(servers, rewards, 0);
        return done;
    });
}
