#include "protocol/gained_items.h"

#include "base/log.h"

void GainedItemRecord::stream(Stream& s) {
    s(mCfgID);
    switch (mGained) {
        case GAINED_RUNE: s(mExAttrGroup, mExAttrType, mArg1, mArg2, mArg3, mArg4); break;
        case GAINED_ARTIFACT: s(mArtiLv); break;
        case GAINED_HERO: s(mColor, mHeroLv, mTimeTag); break;
        case GAINED_GEM: s(mDmDLv, mGrade); break;
        case GAINED_ITEM:
        case GAINED_RELIC: break;
    }
    s(mCount, mCntEx);
}

namespace {

/// Things of one kind in a row travel as a group: the kind, the count, the things.
void write_groups(Stream& s, std::vector<GainedItemRecord>& rewards) {
    std::vector<std::vector<GainedItemRecord>> groups;
    for (const GainedItemRecord& reward : rewards) {
        if (groups.empty() || groups.back().front().mGained != reward.mGained) groups.emplace_back();
        groups.back().push_back(reward);
    }
    s.count(groups.size());
    for (auto& group : groups) s(group.front().mGained, group);
}

void read_groups(Stream& s, std::vector<GainedItemRecord>& rewards) {
    rewards.clear();
    const int32_t groups = s.count(0);
    for (int32_t i = 0; i < groups && !s.failed(); ++i) {
        GainedItemRecord reward;
        s(reward.mGained);
        const int32_t count = s.count(0);
        if (count > 0 && !reward.known()) {
            // Nobody knows how long such a thing is, so what follows can't be found. What came before counts.
            log_line("CommonItemGet", {{"Type", reward.mGained}}, "lostType");
            return s.stop();
        }
        for (int32_t k = 0; k < count && !s.failed(); ++k) {
            s(reward);
            rewards.push_back(reward);
        }
    }
}

}  // namespace

void JexMsgCommonItemGet::stream(Stream& s) {
    s(mItemGetWay);
    if (s.reading()) {
        read_groups(s, mRewards);
    } else {
        write_groups(s, mRewards);
    }
    s(mIsEnd, mRoundId, mIsREnd);
}

void add_gained_items_messages(MessageCatalogue& all) { all.add<JexMsgCommonItemGet>(); }
