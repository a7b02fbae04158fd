#include "player/rune_bag.h"

#include <utility>

#include "player/events.h"
#include "tables/power.h"

void RuneBag::initRuneBag(const JexRuneInfoMsgAck& part) {
    if (part.mRet != 0) return;
    if (part.mMsgState == PART_FIRST) mRunes[part.mType].clear();
    for (const JexRuneStruct& record : part.mRuneList) new_rune_to_bag(record, part.mType);
    if (RuneSlot* slot = get_rune_slot_item(part.mType)) ref_slot_rune_power(*slot);
    if (part.isLast()) events().raise(EVN_REF_POWER);
}

void RuneBag::initRuneSlot(const JexSlotGetMsgAck& slot) {
    if (slot.mRet != 0) return;
    RuneSlot made{.mType = slot.mType, .mMaxStarLv = slot.mMaxStarLv, .mCurLogicId = slot.mCurLogicId};
    for (const RuneAttrArgs& nurtured : slot.mSlotAttrList) made.mSlotAttrList[nurtured.mArg1] = nurtured;
    RuneSlot& kept = mRuneSlot[slot.mType];
    const auto before = std::exchange(kept, std::move(made)).mPower;
    ref_slot_rune_power(kept);
    if (kept.mPower != before) events().raise(POWER_UPDATE);
}

void RuneBag::new_rune_to_bag(const JexRuneStruct& record, int32_t kind) {
    mRunes[kind][record.mDbID] = QvBagRune{record, kind};
}

void RuneBag::remove_bag_rune(int32_t rune, int32_t kind) {
    if (const auto found = mRunes.find(kind); found != mRunes.end()) found->second.erase(rune);
}

QvBagRune* RuneBag::get_bag_rune(int32_t rune, int32_t kind) {
    const auto bag = mRunes.find(kind);
    if (bag == mRunes.end()) return nullptr;
    const auto found = bag->second.find(rune);
    return found == bag->second.end() ? nullptr : &found->second;
}

const std::map<int32_t, QvBagRune>& RuneBag::get_bag_rune_list(int32_t kind) const {
    static const std::map<int32_t, QvBagRune> none;
    const auto bag = mRunes.find(kind);
    return bag == mRunes.end() ? none : bag->second;
}

RuneSlot* RuneBag::get_rune_slot_item(int32_t kind) {
    const auto found = mRuneSlot.find(kind);
    return found == mRuneSlot.end() ? nullptr : &found->second;
}

// Combat power

void RuneBag::ref_slot_rune_power(RuneSlot& slot) {
    if (slot.mCurLogicId < 1) return;
    const QvBagRune* rune = get_bag_rune(slot.mCurLogicId, slot.mType);
    std::map<int32_t, double> nurtured;
    for (const auto& [property, args] : slot.mSlotAttrList) nurtured[property] = static_cast<double>(args.mArg2);
    std::vector<RuneExtra> extras;
    if (rune) {
        for (const RuneAdded& added : rune->mAddAttrList) extras.push_back({added.mExtraId, added.mTarget});
    }
    slot.mPower = ::slot_rune_power(rune ? rune->mCfgID : 0, nurtured, extras);
}

void RuneBag::update_slot_rune_power() {
    for (auto& [kind, slot] : mRuneSlot) ref_slot_rune_power(slot);
}

double RuneBag::slot_rune_power(int32_t unit_kind) const {
    double power = 0;
    for (const auto& [kind, slot] : mRuneSlot) {
        const auto found = slot.mPower.find(unit_kind);
        if (found != slot.mPower.end()) power += found->second;
    }
    return power;
}
