#include "activity/events/patrol_state.h"

#include <algorithm>

#include "activity/kit/news.h"
#include "app/on_message.h"
#include "common/hub/calendar.h"
#include "common/hub/red_rule.h"
#include "player/battle_bag.h"
#include "player/profile.h"
#include "protocol/mall.h"
#include "tables/activity/ids.h"

RewardState PatrolState::Offers::state_of(const ActCsvXunShiTH& tier) const {
    if (mCount < tier.mCount) return REWARD_NOT_YET;
    return entry_or_empty(mStates, tier.mID) > 0 ? REWARD_TAKEN : REWARD_READY;
}

void PatrolState::hear(Node& world) {
    on_message(world, [this](const JexMsgActXunShiDataMsgAck& all) {
        if (all.mRet != 0 || all.mID != ACT_XUNS_ID) return;
        known_ = true;
        prog_ = std::clamp(all.mProg, 0, MAX_PROG - 1);
        count_ = std::max(all.mCount, 0);
        exchanged_ = all.mItemList;
        gifts_ = all.mGiftList;
        tell_of_activity(ACT_XUNS_ID, {RID_ACT_602251, RID_ACT_602252});
    });
    on_message(world, [this](const JexMsgActXunShiOpMsgAck& walked) {
        if (walked.mRet != 0 || walked.mID != ACT_XUNS_ID) return;
        known_ = true;
        prog_ = std::clamp(walked.mProg, 0, MAX_PROG - 1);
        count_ += std::max(walked.mNum, 0);
    });
    on_message(world, [this](const JexMsgActXunShiBuyMsgAck& traded) {
        if (traded.mRet != 0 || traded.mID != ACT_XUNS_ID) return;
        if (known_) exchanged_[traded.mItemID] += traded.mNum;
        tell_of_activity(ACT_XUNS_ID);
    });
    on_message(world, [this](const JexMsgActXunShiZBuyMsgAck& bought) {
        if (bought.mRet == 0) count_gift(bought.mGiftID);
    });
    on_message(world, [this](const JexMsgMallBuyMsgAck& paid) {
        if (const auto* gift = get_act_xunshi_gift(static_cast<int32_t>(paid.mGiftId))) count_gift(gift->mGiftID);
    });
    on_message(world, [this](const JexMsgActXunShiTHDataMsgAck& offers) {
        if (offers.mRet != 0) return;
        offers_ = Offers{offers.mCount / 100.0, offers.mStates};
        set_all_pay(offers_->mCount);
        tell_of_activity(ACT_XSTH_ID, {RID_ACT_602260});
    });
    on_message(world, [](const JexMsgActXunShiTHGetMsgAck& taken) {
        if (taken.mRet == 0) JexSendMsgToS(JexMsgActXunShiTHDataMsg{});
    });
    on_message(world, [](const JexMsgActXunShiTHNotifyMsgAck&) {});  // only the offer's window cares
}

void PatrolState::count_gift(int32_t gift) {
    if (known_) ++gifts_[gift];
    tell_of_activity(ACT_XUNS_ID);
}

bool PatrolState::getXunShiRedState() const {
    return isFirstXunShi && get_battle_bag().get_my_unique_item(get_patrol_token()) > 0;
}

bool PatrolState::getXunShiGiftRedState() const {
    const auto& gifts = cfg_xun_shi_gift();
    return isFirstXunShiGift && !gifts.empty() && gifts[0].mLimitTime > entry_or_empty(gifts_, gifts[0].mGiftID);
}

void PatrolState::see_patrol() {
    isFirstXunShi = false;
    add_dirty_red(RID_ACT_602251);
}

void PatrolState::see_gifts() {
    isFirstXunShiGift = false;
    add_dirty_red(RID_ACT_602252);
}

int32_t get_patrol_token() {
    const ActCsvXunShi* row = get_act_xunshi_data(ACT_XUNS_ID);
    return row ? row->mCoinID : 0;
}

std::vector<const ActCsvXunShiReward*> getActXunShiRewardTbl() {
    auto pool = get_act_xunshi_reward(get_battle_bag().mTitleId);
    std::ranges::sort(pool, {}, [](const ActCsvXunShiReward* row) { return std::pair{row->mProb, row->mIdx}; });
    return pool;
}

std::vector<ItemDT> getActXunShiKeyProp(int32_t chest) {
    const ActCsvXunShi* row = get_act_xunshi_data(ACT_XUNS_ID);
    if (!row || row->mCoinID <= 0 || !is_in_its_time(ACT_XUNS_ID)) return {};
    const int64_t tokens = entry_or_empty(row->mKeyNum, chest);
    if (tokens <= 0) return {};
    return {{row->mCoinID, tokens}};
}
