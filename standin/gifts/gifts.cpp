// Gifts that pay in steps, and the way to the gift shop's other files.

#include "standin/gifts/gifts.h"

#include "protocol/gift.h"
#include "protocol/recharge.h"
#include "standin/bag.h"
#include "tables/multiple_gift.h"

void answer_packs(StandIn& servers);
void answer_pass(StandIn& servers);

namespace {

struct SmallGifts {
    std::set<int32_t> gift_steps;  // taken
};

constexpr size_t kDays = 3;  // since the player bought one that pays in steps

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
    answer_top_ups(servers);
    answer_gift_plans(servers);
    answer_gift_offers(servers);
    answer_dynamic_gifts(servers);
    answer_packs(servers);
    answer_pass(servers);
}
