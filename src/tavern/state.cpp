#include "tavern/state.h"

#include <algorithm>

#include "base/times.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "tavern/config.h"

PubModel::Draw PubModel::of(int32_t draw) const {
    const auto found = draws_.find(draw);
    return found == draws_.end() ? Draw{} : found->second;
}

void PubModel::sendPubInit() const { JexSendMsgToS(JexMsgPubInit{get_role_id()}); }

void PubModel::sendPubSelHeroMsg(int32_t draw, int32_t unit) const { JexSendMsgToS(JexMsgPubSelHeroMsg{draw, unit}); }

void PubModel::setPubData(const JexMsgPubGet& data) {
    known_ = true;
    for (const PubRecruitData& today : data.mRecruitData) {
        draws_[today.mPubId].drawn = today.mRecruitNum;
        draws_[today.mPubId].for_gems = today.mGemDrawNum;
    }
    pubHopeData = {data.mCheriMaxNum, data.mCheriHasNum, get_local_time() + data.mEndTime};
    mPubHighCount = data.mHighCount;
    mPubHighHopeNum = data.mHighHopeNum;
    draws_[PUB_CHERI].wished = data.mCheriSelID;
    draws_[PUB_WISH].wished = data.mWishSelID;
    draws_[PUB_HIGH].wished = data.mHighSelID;
    events().raise(PUB_UPDATE);
}

void PubModel::setPubSelHero(int32_t draw, int32_t unit) {
    draws_[draw].wished = unit;
    events().raise(PUB_UPDATE);
}

void PubModel::take_draw(const JexMsgRecruitBack& reply) {
    draws_[reply.mPubId].drawn = reply.mDrawedCount;
    draws_[reply.mPubId].for_gems = reply.mGemDrawNum;
    if (reply.mPubId == PUB_HIGH) mPubHighCount += std::clamp(reply.mRecruitNum, 0, RECRUIT_TEN);
    if (changes_wishes(reply)) sendPubInit();
    events().raise(PUB_UPDATE);
}

bool PubModel::changes_wishes(const JexMsgRecruitBack& reply) const {
    const int32_t wished = getPubSelHero(reply.mPubId);
    if (reply.mPubId == PUB_HIGH) return wished > 0 && mPubHighHopeNum > 0;
    const auto came = [&](const RecruitHero& hero) { return hero.mHeroId == wished && hero.mColor == kWishedGrade; };
    return reply.mPubId == PUB_CHERI && pubHopeData.num > 0 && std::ranges::any_of(reply.mHeroData, came);
}

void PubModel::setDecItemData(const std::vector<CfgCountPair>& items) {
    for (const auto& [item, count] : items) decItemList[item] += count;
}

std::vector<Reward> PubModel::take_dec_items() {
    std::vector<Reward> rewards;
    for (const auto& [item, count] : std::exchange(decItemList, {})) rewards.push_back({ItemDT{item, count}});
    return rewards;
}
