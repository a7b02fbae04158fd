#include "player/rune_bag.h"

#include "tables/power.h"

void RuneBag::initRuneBag(const JexRuneInfoMsgAck& part) {
    if (part.mRet != 0) return;
    if (part.mMsgState == PART_FIRST) {
        mRunes[part.mType].clear();
        powers_.reset();
    }
    for (const JexRuneStruct& record : part.mRuneList) new_rune_to_bag(record, part.mType);
}

void RuneBag::initRuneSlot(const JexSlotGetMsgAck& slot) {
    if (slot.mRet != 0) return;
    RuneSlot made{.mType = slot.mType, .mMaxStarLv = slot.mMaxStarLv, .mCurLogicId = slot.mCurLogicId};
    for (const RuneAttrArgs& nurtured : slot.mSlotAttrList) made.mSlotAttrList[nurtured.mArg1] = nurtured;
    mRuneSlot[slot.mType] = std::move(made);
    powers_.reset();
}

void RuneBag::new_rune_to_bag(const JexRuneStruct& record, int32_t kind) {
    mRunes[kind][record.mDbID] = QvBagRune{record, kind};
    powers_.reset();
}

std::optional<bool> RuneBag::take_runes(int32_t rune, int32_t kind, int32_t count) {
    const auto bag = mRunes.find(kind);
    if (bag == mRunes.end() || !bag->second.contains(rune)) return {};
    powers_.reset();
    const bool gone = (bag->second[rune].mCount -= count) <= 0;
    if (gone) bag->second.erase(rune);
    return gone;
}

const QvBagRune* RuneBag::get_bag_rune(int32_t rune, int32_t kind) const {
    const auto& bag = get_bag_rune_list(kind);
    const auto found = bag.find(rune);
    return found == bag.end() ? nullptr : &found->second;
}

const std::map<int32_t, QvBagRune>& RuneBag::get_bag_rune_list(int32_t kind) const {
    static const std::map<int32_t, QvBagRune> none;
    const auto bag = mRunes.find(kind);
    return bag == mRunes.end() ? none : bag->second;
}

const RuneSlot* RuneBag::get_rune_slot_item(int32_t kind) const {
    const auto found = mRuneSlot.find(kind);
    return found == mRuneSlot.end() ? nullptr : &found->second;
}

// Combat power

const RuneBag::Powers& RuneBag::powers() const {
    if (powers_) return *powers_;
    Powers& sums = powers_.emplace();
    for (const auto& [kind, slot] : mRuneSlot) {
        if (slot.mCurLogicId < 1) continue;
        const QvBagRune* rune = get_bag_rune(slot.mCurLogicId, kind);
        std::map<int32_t, double> nurtured;
        for (const auto& [property, args] : slot.mSlotAttrList) nurtured[property] = static_cast<double>(args.mArg2);
        std::vector<RuneExtra> extras;
        if (rune) {
            for (const RuneAdded& added : rune->mAddAttrList) extras.push_back({added.mExtraId, added.mTarget});
        }
        for (const auto& [unit_kind, power] : ::slot_rune_power(rune ? rune->mCfgID : 0, nurtured, extras))
            sums[unit_kind] += power;
    }
    return sums;
}

double RuneBag::slot_rune_power(int32_t unit_kind) const {
    const auto found = powers().find(unit_kind);
    return found == powers().end() ? 0 : found->second;
}
