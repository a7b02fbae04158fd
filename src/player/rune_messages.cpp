#include <optional>

#include "net/message_node.h"
#include "player/change_bag.h"
#include "player/events.h"
#include "player/power_news.h"
#include "player/rune_events.h"

namespace {

/// None where the bag has no such stack.
std::optional<RuneStackChange> take_from_stack(int32_t kind, int32_t id, int32_t count) {
    const std::optional<bool> gone = change_battle_bag().take_runes(id, kind, count);
    return gone ? std::optional(RuneStackChange{kind, id, *gone}) : std::nullopt;
}

template <class Change>
void change_slot(int32_t kind, Change change) {
    if (change_battle_bag().change_rune_slot(kind, change)) renew_all_powers();
}

void makeEvent(const JexMakeRuneMsgAck& done) {
    change_battle_bag().new_rune_to_bag(done.mRuneObj, done.mType);
    events().raise(updateRuneBag, done.mType);
}

void resolveEvent(const JexRuneResolveMsgAck& done) {
    const auto change = take_from_stack(done.mType, done.mLogicId, done.mCount);
    if (!change) return;
    if (!change->clear) events().raise(updateRuneItem, *change);
    events().raise(updateRuneBag, done.mType);
    if (change->clear) events().raise(updateRuneItem, *change);
}

void appraiseEvent(const JexAppraiseMsgAck& part) {
    for (const JexRuneStruct& rune : part.mAppraiseList) change_battle_bag().new_rune_to_bag(rune, part.mType);
    if (!part.isLast()) return;
    if (const auto change = take_from_stack(part.mType, part.mDeletedId, part.mCount)) {
        events().raise(updateRuneItem, *change);
    }
    events().raise(updateRuneBag, part.mType);
}

void replaceEvent(const JexSlotReplaceMsgAck& done) {
    change_slot(done.mType, [&](RuneSlot& slot) { slot.mCurLogicId = done.mLogicId; });
    events().raise(updateSlotData, done.mType);
}

void updateSlotAttr(const JexRuneDevelopMsgAck& done) {
    change_slot(done.mType, [&](RuneSlot& slot) {
        for (const RuneAttrArgs& gain : done.mUpAttr) {
            const auto [nurtured, first] = slot.mSlotAttrList.try_emplace(gain.mArg1, gain);
            if (!first) nurtured->second.mArg2 += gain.mArg2;
        }
    });
}

void updateSlotStar(const JexStarUpMsgAck& done) {
    change_slot(done.mType, [&](RuneSlot& slot) { slot.mMaxStarLv = done.mNewStarLv; });
}

void updateClearData(const JexRuneClearMsgAck& done) {
    take_from_stack(done.mType, done.mSrcLogicId, 1);
    take_from_stack(done.mType, done.mDescLogicId, 1);
    change_battle_bag().new_rune_to_bag(done.mNewSrcObj, done.mType);
    change_battle_bag().new_rune_to_bag(done.mNewDescObj, done.mType);
    change_slot(done.mType, [&](RuneSlot& slot) { slot.mCurLogicId = done.mNewDescObj.mDbID; });
    events().raise(updateSlotData, done.mType);
}

template <class Reply>
void apply_if_granted(QvMsgNode& world, void (*apply)(const Reply&)) {
    world.on([apply](const Reply& reply) {
        if (reply.mRet == 0) apply(reply);
    });
}

}  // namespace

void hear_rune_messages(QvMsgNode& world) {
    world.on([](const JexRuneInfoMsgAck& part) {
        change_battle_bag().initRuneBag(part);
        if (part.mRet == 0 && part.isLast()) renew_all_powers();
    });
    world.on([](const JexSlotGetMsgAck& slot) {
        change_battle_bag().initRuneSlot(slot);
        if (slot.mRet == 0) renew_all_powers();
    });
    apply_if_granted(world, makeEvent);
    apply_if_granted(world, resolveEvent);
    apply_if_granted(world, appraiseEvent);
    apply_if_granted(world, replaceEvent);
    apply_if_granted(world, updateSlotAttr);
    apply_if_granted(world, updateSlotStar);
    apply_if_granted(world, updateClearData);
}
