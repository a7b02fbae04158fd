#include "gifts/records/top_ups.h"

#include <algorithm>

#include "app/on_message.h"
#include "base/owner.h"
#include "base/times.h"
#include "common/hub/questions.h"
#include "common/hub/server_day.h"
#include "gifts/gift_rules.h"
#include "player/events.h"
#include "protocol/mall.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/top_up.h"

namespace {

struct TopUps {
    std::optional<TopUpDays> lchlGiftData;
    std::optional<Carnival> kfkhGiftData;
    std::map<RechargeType, DailyTopUp> daily;
};
TopUps& top_ups() { return session().get<TopUps>(); }

void setDailyRechargeData(const JexMsgDailyRechargeDataMsgAck& data) {
    if (data.mType < RECH_TYPE_DAILY || data.mType > RECH_TYPE_PAYFAN) return;
    top_ups().daily[data.mType] = {.count = data.mCount / 100,
                                   .giftList = data.mGiftList,
                                   .mRebate = data.mRebate,
                                   .mEndTM = data.mEndTime > get_local_time() ? data.mEndTime : 0};
    events().raise(EVN_TOP_UPS);
}

/// At once, so that the button doesn't offer it again until the new list is here.
void mark_daily_tier_taken(RechargeType kind, int32_t id) {
    const auto known = top_ups().daily.find(kind);
    if (known == top_ups().daily.end()) return;
    const auto tier = std::ranges::find(known->second.giftList, id, &RechargeGift::mID);
    if (tier == known->second.giftList.end()) return;
    tier->mState = REWARD_TAKEN;
    events().raise(EVN_TOP_UPS);
}

void hear_top_up_days(Node& world) {
    on_message(world, [](const JexMsgLCHLDataMsgAck& data) {
        if (data.mRet != 0) return;
        top_ups().lchlGiftData = {data.mLoopNum, data.mDayNum, data.mLastTime, data.mLastGetTime, data.mGiftList};
        events().raise(EVN_TOP_UPS);
    });
    on_message(world, [](const JexMsgLCHLGetMsgAck& taken) {
        auto& days = top_ups().lchlGiftData;
        if (taken.mRet != 0 || !days) return;
        if (taken.mID == 0) {
            days->lastGetTime = get_local_time();
        } else {
            days->giftList[taken.mID] = 1;
        }
        events().raise(EVN_TOP_UP_TAKEN, taken.mID);
    });
    on_message(world,
               [](const JexMsgLCHLMsgAck&) { sendLCHLDataMsg(); });  // only the server knows which payment counts
}

void hear_carnival(Node& world) {
    on_message(world, [](const JexMsgKFKHDataMsgAck& data) {
        if (data.mRet != 0) return;
        top_ups().kfkhGiftData = {data.mStage, data.mSum / 100, data.mGiftList};
        events().raise(EVN_TOP_UPS);
    });
    on_message(world, [](const JexMsgKFKHGetMsgAck& taken) {
        if (taken.mRet == 0) sendKFKHDataMsg();
    });
    on_message(world, [](const JexMsgKFKHMsgAck&) { sendKFKHDataMsg(); });
}

void hear_daily_top_ups(Node& world) {
    on_message(world, [](const JexMsgDailyRechargeDataMsgAck& data) {
        if (data.mRet == 0) setDailyRechargeData(data);
    });
    on_message(world, [](const JexMsgDailyRechargeGetMsgAck& taken) {
        if (taken.mRet != 0) return;
        mark_daily_tier_taken(taken.mType, taken.mPick);
        if (taken.mType == RECH_TYPE_DAILY) sendDailyRechargeDataMsg();
    });
    on_message(world, [](const JexMsgDailyRechargeMsgAck& notice) { sendDailyRechargeDataMsg(notice.mType); });
}

}  // namespace

RewardState TopUpDays::state_of(int32_t day) const {
    return day > dayNum ? REWARD_NOT_YET : is_marked(giftList, day) ? REWARD_TAKEN : REWARD_READY;
}

bool TopUpDays::box_waits() const { return getLastUpdateTime() > lastGetTime; }
bool TopUpDays::counts_next(int32_t day) const { return day == dayNum + 1 && getLastUpdateTime() > lastTime; }

bool TopUpDays::something_waits() const {
    const auto waits = [this](const GiftCsvLCHL* row) { return state_of(row->mDay) == REWARD_READY; };
    return box_waits() || std::ranges::any_of(get_lchl_stage_gift(stage), waits);
}

RewardState Carnival::state_of(int32_t tier, int32_t yuan) const {
    return yuan > count ? REWARD_NOT_YET : is_marked(giftList, tier) ? REWARD_TAKEN : REWARD_READY;
}

bool Carnival::something_waits() const {
    const auto waits = [this](const GiftCsvKFKH* row) { return state_of(row->mIdx, row->mCount) == REWARD_READY; };
    return std::ranges::any_of(get_kfkh_stage_gift(stage), waits);
}

bool DailyTopUp::something_waits() const {
    return std::ranges::count(giftList, REWARD_READY, &RechargeGift::mState) > 0;
}

const std::optional<TopUpDays>& getLCHLGiftData() { return top_ups().lchlGiftData; }
const std::optional<Carnival>& getKFKHGiftData() { return top_ups().kfkhGiftData; }

int64_t get_carnival_end() {
    constexpr int32_t kCycle = 7;
    return server_day_start((get_server_day() + kCycle - 1) / kCycle * kCycle + 1);
}

const DailyTopUp* getDailyRechargeData(RechargeType kind) {
    const auto known = top_ups().daily.find(kind);
    return known == top_ups().daily.end() ? nullptr : &known->second;
}

int32_t get_today_pay() {
    const DailyTopUp* today = getDailyRechargeData(RECH_TYPE_DDPAY);
    return today ? today->count : 0;
}

RewardState get_daily_pay_st(int32_t tier) {
    const DailyTopUp* today = getDailyRechargeData(RECH_TYPE_DDPAY);
    if (!today) return REWARD_NOT_YET;
    const auto found = std::ranges::find(today->giftList, tier, &RechargeGift::mID);
    return found == today->giftList.end() ? REWARD_NOT_YET : found->mState;
}

int32_t get_daily_pay_pick() {
    const DailyTopUp* today = getDailyRechargeData(RECH_TYPE_DDPAY);
    if (!today) return 0;
    const auto waiting = std::ranges::find(today->giftList, REWARD_READY, &RechargeGift::mState);
    return waiting == today->giftList.end() ? 0 : waiting->mID;
}

int64_t getPayFanEndTime() {
    const DailyTopUp* rebate = getDailyRechargeData(RECH_TYPE_PAYFAN);
    return rebate ? rebate->mEndTM : 0;
}

void sendLCHLDataMsg() { JexSendMsgToS(JexMsgLCHLDataMsg{}); }
void sendKFKHDataMsg() { JexSendMsgToS(JexMsgKFKHDataMsg{}); }
void sendDailyRechargeDataMsg(RechargeType kind) { JexSendMsgToS(JexMsgDailyRechargeDataMsg{kind}); }

void hear_top_ups(Node& world) {
    hear_top_up_days(world);
    hear_carnival(world);
    hear_daily_top_ups(world);
    keep_known(JexMsgDailyRechargeDataMsg{RECH_TYPE_PAYFAN}, {.at_start = 0.13, .on_new_day = true});
    keep_known(JexMsgKFKHDataMsg{}, {.at_start = 0.34, .on_new_day = true});
    keep_known(JexMsgDailyRechargeDataMsg{RECH_TYPE_DDPAY}, {.at_start = 0.38, .on_new_day = true});
    const auto is_daily_open = [] { return check_gift_opening(G_MRCZ_SYS_ID) == GiftOpening::Open; };
    keep_known(JexMsgDailyRechargeDataMsg{RECH_TYPE_DAILY}, once_known(is_daily_open));
    keep_known(JexMsgLCHLDataMsg{}, once_known([] { return top_ups().lchlGiftData.has_value(); }));
}
