#include "protocol/dynamic_gift.h"

#include <algorithm>

int32_t DynamicGift::mMaxFreeTimes() const {
    const auto any = [](const auto& things) {
        return std::ranges::any_of(things, [](const auto& thing) { return thing.mCfgID > 0; });
    };
    const auto& free = mFreeItems;
    const bool hero = std::ranges::any_of(free.mHeroes, [](const GiftHero& one) { return one.mLogicID > 0; });
    return mRealPrice <= 0 || hero || any(free.mItems) || any(free.mRunes) || any(free.mArtifacts) || any(free.mRelics);
}

void add_dynamic_gift_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgDTGiftListMsg, JexMsgDTGiftDataMsg>();
    all.add<JexMsgDTGiftListMsgAck, JexMsgDTGiftDataMsgAck, JexMsgDTGiftGetMsg, JexMsgDTGiftGetMsgAck>();
}
