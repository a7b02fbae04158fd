#include "gifts/records/dynamic_gifts.h"

#include <algorithm>
#include <map>

#include "app/on_message.h"
#include "base/cells.h"
#include "base/owner.h"
#include "base/times.h"
#include "common/hub/named_ends.h"
#include "common/hub/questions.h"
#include "common/hub/red_dot.h"
#include "gifts/gift_list.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/handbook.h"
#include "protocol/mall.h"
#include "tables/gifts/ids.h"

namespace {

struct DynamicGifts {
    std::optional<std::vector<DynamicActivity>> dynamicGiftList;
    int64_t ended = 0;  // when one did that no other has followed yet
    std::map<int32_t, std::vector<DynamicGift>> dynamicGiftData, arriving;  // by action
};
DynamicGifts& dynamic_gifts() { return session().get<DynamicGifts>(); }

bool is_hero_unknown(const DynamicActivity& action) {
    const auto* gifts = getDynamicGiftDataByActID(action.mActID);
    return action.mActType == DYNAMIC_GIFT_HERO && gifts && !gifts->empty() &&
           getHeroAwardState(hero_of_action(action.mActID)) == -1;
}

bool is_hero_grown(const DynamicGift& gift) {
    if (gift.mCdType != GIFT_FOR_GRADE && gift.mCdType != GIFT_FOR_LEVEL) return true;
    const HeroGrowth best = getHeroInfo(number_at(gift.mCdParams, 0));
    return (gift.mCdType == GIFT_FOR_GRADE ? best.mColor : best.mHeroLv) >= number_at(gift.mCdParams, 1);
}

void setDynamicGiftData(const JexMsgDTGiftDataMsgAck& part) {
    std::vector<DynamicGift>& arriving = dynamic_gifts().arriving[part.mActID];
    if (part.mState == LIST_FIRST) arriving.clear();
    arriving.insert(arriving.end(), part.mGiftList.begin(), part.mGiftList.end());
    if (!part.isLast()) return;
    const bool shown = checkIsShowDTGift(DYNAMIC_GIFT_HERO);
    dynamic_gifts().dynamicGiftData[part.mActID] = std::exchange(arriving, {});
    events().raise(EVN_DYNAMIC_GIFTS, part.mActID);
    if (shown != checkIsShowDTGift(DYNAMIC_GIFT_HERO)) updateAllGiftData();
}

bool count_dynamic_gift(int32_t action, int64_t id, int32_t DynamicGift::*times) {
    const auto known = dynamic_gifts().dynamicGiftData.find(action);
    if (known == dynamic_gifts().dynamicGiftData.end()) return false;
    const auto gift = std::ranges::find(known->second, id, &DynamicGift::mGiftID);
    if (gift == known->second.end()) return false;
    ++((*gift).*times);
    events().raise(EVN_DYNAMIC_GIFTS, action);
    return true;
}

/// Its gifts are kept behind the end of an action, and the next one may sell them again.
bool is_action_open(int32_t id) {
    const DynamicActivity* action = getDynamicGiftByID(id);
    return action && checkIsOpenDTGift(*action);
}

void resetDynamicGiftTimes(int64_t product) {
    for (const auto& [action, gifts] : dynamic_gifts().dynamicGiftData) {
        if (is_action_open(action) && count_dynamic_gift(action, product, &DynamicGift::mPaidTimes))
            JexSendMsgToS(JexMsgDTGiftDataMsg{action});  // where several sell it, the server knows best
    }
}

}  // namespace

std::vector<DynamicActivity> getDynamicGiftList(DynamicGiftType type) {
    auto actions = dynamic_gifts().dynamicGiftList.value_or(std::vector<DynamicActivity>());
    std::erase_if(actions, [type](const auto& action) { return action.mActType != type || is_hero_unknown(action); });
    return actions;
}

const DynamicActivity* getDynamicGiftByID(int32_t action) {
    const auto& all = dynamic_gifts().dynamicGiftList;
    if (!all) return nullptr;
    const auto found = std::ranges::find(*all, action, &DynamicActivity::mActID);
    return found == all->end() ? nullptr : &*found;
}

bool checkIsOpenDTGift(const DynamicActivity& action) {
    const int64_t now = get_local_time();
    return action.mState != 0 && action.mStartTime <= now && now <= action.mEndTime;
}

bool checkIsShowDTGift(int32_t type) {
    return std::ranges::any_of(getDynamicGiftList(static_cast<DynamicGiftType>(type)), checkIsOpenDTGift);
}

const std::vector<DynamicGift>* getDynamicGiftDataByActID(int32_t action) {
    const auto known = dynamic_gifts().dynamicGiftData.find(action);
    return known == dynamic_gifts().dynamicGiftData.end() ? nullptr : &known->second;
}

int32_t hero_of_action(int32_t action) {
    const auto* gifts = getDynamicGiftDataByActID(action);
    return gifts && !gifts->empty() ? number_at(gifts->front().mCdParams, 0) : 0;
}

HeroGrowth getHeroInfo(int32_t hero) {
    HeroGrowth best;
    for (const QvBagHERO* copy : get_battle_bag().get_hero_of(hero))
        best = {std::max(best.mColor, copy->mColor), std::max(best.mHeroLv, copy->mHeroLv)};
    return best;
}

DynamicGiftState::DynamicGiftState(const DynamicGift& gift)
    : price(gift.mRealPrice / 100),
      free_left(std::max(gift.mMaxFreeTimes() - gift.mFreeTimes, 0)),
      paid_left(price > 0 ? std::max(gift.mMaxTimes - gift.mPaidTimes, 0) : 0),
      unlocked(is_hero_grown(gift)) {}

bool has_free_dynamic_gift(const DynamicActivity& action) {
    const auto* gifts = getDynamicGiftDataByActID(action.mActID);
    return gifts && checkIsOpenDTGift(action) && std::ranges::any_of(*gifts, [](const DynamicGift& gift) {
               const DynamicGiftState state(gift);
               return state.unlocked && state.free_left > 0;
           });
}

std::optional<std::string> get_dynamic_offer(int32_t product) {
    std::optional<std::string> offer;
    for (const auto& [action, gifts] : dynamic_gifts().dynamicGiftData) {
        const auto gift = std::ranges::find(gifts, product, &DynamicGift::mGiftID);
        if (gift == gifts.end()) continue;
        if (is_action_open(action)) return "for " + std::to_string(gift->mRealPrice);
        offer = "";
    }
    return offer;
}

int64_t get_dynamic_end() {
    std::vector<int64_t> ends{dynamic_gifts().ended};
    for (const DynamicActivity& action : dynamic_gifts().dynamicGiftList.value_or(std::vector<DynamicActivity>()))
        ends.push_back(action.mEndTime);
    return end_to_watch(ends);
}

void sendDynamicGiftListMsg() { JexSendMsgToS(JexMsgDTGiftListMsg{}); }

void setDynamicGiftList(const std::vector<DynamicActivity>& actions) {
    std::vector<DynamicActivity> running = actions;
    std::erase_if(running, [](const DynamicActivity& action) { return !checkIsOpenDTGift(action); });
    const auto was_listed = [](const DynamicActivity& action) {
        const DynamicActivity* before = getDynamicGiftByID(action.mActID);
        return before && before->mEndTime == action.mEndTime;
    };
    dynamic_gifts().ended = std::ranges::all_of(running, was_listed) ? get_dynamic_end() : 0;
    dynamic_gifts().dynamicGiftList = std::move(running);
}

void hear_dynamic_gifts(Node& world) {
    on_message(world, [](const JexMsgDTGiftListMsgAck& list) {
        if (list.mRet == 0) {
            setDynamicGiftList(list.mActList);
            for (const DynamicActivity& action : list.mActList) {
                if (action.mState == 1) JexSendMsgToS(JexMsgDTGiftDataMsg{action.mActID});
            }
            if (dynamic_gifts().dynamicGiftList->empty()) set_system_reds(G_DTLB_SYS_ID, false);
        }
        updateAllGiftData();
    });
    on_message(world, [](const JexMsgDTGiftDataMsgAck& part) {
        if (part.mRet == 0) setDynamicGiftData(part);
    });
    on_message(world, [](const JexMsgDTGiftGetMsgAck& taken) {
        if (taken.mRet == 0) count_dynamic_gift(taken.mActID, taken.mGiftID, &DynamicGift::mFreeTimes);
    });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) { resetDynamicGiftTimes(paid.mGiftId); });
    keep_known(JexMsgDTGiftListMsg{}, once_known([] { return dynamic_gifts().dynamicGiftList.has_value(); }));
}
