// The runes of the castle.

#include <algorithm>

#include "base/random.h"
#include "protocol/rune.h"
#include "standin/castle/steps.h"
#include "standin/deeds.h"
#include "standin/pages.h"
#include "tables/castle/rune_limits.h"
#include "tables/constant.h"
#include "tables/rune_rules.h"

namespace {

constexpr int32_t kHighestRuneStar = 7134;  // constant

struct RuneLuck {
    Random dice{5};
};

/// One kind of runes with its slot.
class RuneShelf {
public:
    RuneShelf(StandIn& servers, int32_t kind)
        : servers_(servers),
          kind_(kind),
          runes_(servers.account.runes[kind]),
          slot_(servers.account.rune_slots[kind]) {}

    void stock_for_veteran();

    JexMakeRuneMsgAck forge(const JexMakeRuneMsg& ask);
    void appraise(const JexAppraiseMsg& ask);
    JexSlotReplaceMsgAck socket(int32_t id);
    JexRuneDevelopMsgAck nurture(int32_t times);
    JexStarUpMsgAck raise_star();
    JexRuneResolveMsgAck decompose(const JexRuneResolveMsg& ask);
    JexRuneClearMsgAck move_extra(const JexRuneClearMsg& ask);

private:
    JexRuneStruct* find(int32_t id);
    int32_t spare(int32_t id);  // of a stack, without the one in the slot
    void take(int32_t id, int32_t count);
    JexRuneStruct add(JexRuneStruct rune);  // under a new id
    JexRuneStruct add_unappraised(int32_t rune, int32_t count);
    std::vector<RuneAdded> roll_extras(int32_t rune);
    const RuneCsvCompose* socketed();
    RuneAttrArgs& nurtured(const JXAttrExe& base);
    int64_t room_left(const RuneCsvStarUp& star, const JXAttrExe& base);

    StandIn& servers_;
    const int32_t kind_;
    std::vector<JexRuneStruct>& runes_;
    JexSlotGetMsgAck& slot_;
};

void number_lines(std::vector<RuneAdded>& extras) {
    int32_t key = 0;
    for (RuneAdded& extra : extras) extra.key = key++;
}

bool has_like(const std::vector<RuneAdded>& extras, const RuneAdded& other) {
    return std::ranges::any_of(extras, [&](const RuneAdded& extra) {
        return extra.mTarget == other.mTarget && extra.mAttr.mArg1 == other.mAttr.mArg1;
    });
}

int32_t lines_of(int32_t rune) {
    const RuneCsvCompose* row = get_rune_compose_data(rune);
    return row ? getOpenNum(row->mRuneColor) : 0;
}

JexRuneStruct* RuneShelf::find(int32_t id) {
    const auto found = std::ranges::find(runes_, id, &JexRuneStruct::mDbID);
    return found == runes_.end() ? nullptr : &*found;
}

int32_t RuneShelf::spare(int32_t id) { return find(id) ? find(id)->mCount - (id == slot_.mCurLogicId) : 0; }

void RuneShelf::take(int32_t id, int32_t count) {
    find(id)->mCount -= count;
    std::erase_if(runes_, [](const JexRuneStruct& rune) { return rune.mCount <= 0; });
}

JexRuneStruct RuneShelf::add(JexRuneStruct rune) {
    rune.mDbID = static_cast<int32_t>(++servers_.account.next_id);
    number_lines(rune.mAddAttrList);
    return runes_.emplace_back(std::move(rune));
}

JexRuneStruct RuneShelf::add_unappraised(int32_t rune, int32_t count) {
    for (JexRuneStruct& stack : runes_) {
        if (stack.mCfgID == rune && stack.mIsValid == 0) return stack.mCount += count, stack;
    }
    return add({.mCfgID = rune, .mCount = count});
}

/// At least one. Better runes draw from better groups. A value travels as a whole number, so shares aren't among them.
std::vector<RuneAdded> RuneShelf::roll_extras(int32_t rune) {
    const RuneCsvCompose* row = get_rune_compose_data(rune);
    std::vector<RuneAdded> choice, extras;
    for (const RuneAddAttr& group : table_of<RuneAddAttr>().rows()) {
        for (int32_t target = 1; row && group.mPriority <= 2 + row->mRuneColor / 2 && target <= 6; ++target) {
            JXAttrExe gain;
            const std::string& text = group.mAddAtr[static_cast<size_t>(target) - 1];
            if (!gain.init_from_str(text) || gain.mAttVal < 1) continue;
            choice.push_back({.mExtraId = group.mGroupID,
                              .mAttrColor = std::min(2 * group.mPriority - 1, 10),
                              .mTarget = target,
                              .mAttr = {gain.mPropID, static_cast<int64_t>(gain.mAttVal), gain.mMethod, gain.mDTfrm}});
        }
    }
    Random& dice = servers_.account.of<RuneLuck>().dice;
    for (int64_t left = dice.between(1, lines_of(rune)); left > 0 && !choice.empty(); --left) {
        const RuneAdded& drawn = choice[static_cast<size_t>(dice.between(0, std::ssize(choice) - 1))];
        if (!has_like(extras, drawn)) extras.push_back(drawn);
    }
    number_lines(extras);
    return extras;
}

/// What the forge has given him so far, some of it still to be appraised. The last slot is empty.
void RuneShelf::stock_for_veteran() {
    constexpr int32_t kBestGrade = 5;
    runes_.clear();
    slot_ = {.mMaxStarLv = 1};
    for (int32_t grade = 1; grade <= kBestGrade; ++grade) {
        const RuneCsvCompose* row = get_rune_kind_item(kind_, grade);
        if (!row) continue;
        const int32_t id =
            add({.mCfgID = row->mCfgID, .mIsValid = 1, .mAddAttrList = roll_extras(row->mCfgID), .mCount = 1}).mDbID;
        if (grade == kBestGrade - 1 && kind_ != kRuneSlots) slot_.mCurLogicId = id;
        if (grade == 2 || grade == kBestGrade) add_unappraised(row->mCfgID, grade == 2 ? 25 : 3);
    }
}

JexMakeRuneMsgAck RuneShelf::forge(const JexMakeRuneMsg& ask) {
    const RuneCsvMake* recipe = get_rune_make_data(kind_, ask.mGrade);
    const RuneCsvCompose* rune = get_rune_kind_item(kind_, ask.mGrade);
    if (!recipe || !rune || ask.mCount != 1) return {REFUSED, kind_};
    if (servers_.account.main_stage < recipe->mBuildCondition) return {NOT_REACHED, kind_};
    if (const Refusal why = take_price(servers_, recipe->mBuildCost, LAB_RUNE_BUILD)) return {why, kind_};
    const JexRuneStruct stack = add_unappraised(rune->mCfgID, 1);
    did(servers_, Deed::RuneForged);
    return {GRANTED, kind_, stack};
}

void RuneShelf::appraise(const JexAppraiseMsg& ask) {
    constexpr size_t kInPart = 4;
    JexAppraiseMsgAck part{REFUSED, kind_, ask.mLogicId, ask.mCount, PART_LAST};
    const JexRuneStruct* stack = find(ask.mLogicId);
    const ItemCount each = getAppraiseCost();
    if (stack && stack->mIsValid == 0 && ask.mCount >= 1 &&
        ask.mCount <= std::min(stack->mCount, getMaxAppraiseNum())) {
        part.mRet = take_price(servers_, {{each.mCfgID, each.mCount * ask.mCount}}, LAB_RUNE_BUILD);
    }
    if (part.mRet != GRANTED) return servers_.push(part);

    const int32_t rune = stack->mCfgID;
    take(ask.mLogicId, ask.mCount);
    std::vector<JexRuneStruct> appraised;
    for (int32_t i = 0; i < ask.mCount; ++i) {
        appraised.push_back(add({.mCfgID = rune, .mIsValid = 1, .mAddAttrList = roll_extras(rune), .mCount = 1}));
    }
    did(servers_, Deed::RuneAppraised, ask.mCount);
    in_pages(appraised, kInPart, [&](std::vector<JexRuneStruct> some, bool last) {
        part.mState = last ? PART_LAST : part.mAppraiseList.empty() ? PART_FIRST : PART_MIDDLE;
        part.mAppraiseList = std::move(some);
        servers_.push(part);
    });
}

JexSlotReplaceMsgAck RuneShelf::socket(int32_t id) {
    if (!find(id) || find(id)->mIsValid == 0) return {REFUSED, kind_, id};
    if (servers_.account.main_stage < getOpenLv(kind_)) return {NOT_REACHED, kind_, id};
    slot_.mCurLogicId = id;
    return {GRANTED, kind_, id};
}

const RuneCsvCompose* RuneShelf::socketed() {
    const JexRuneStruct* rune = find(slot_.mCurLogicId);
    return rune ? get_rune_compose_data(rune->mCfgID) : nullptr;
}

RuneAttrArgs& nurture_entry(std::vector<RuneAttrArgs>& list, const JXAttrExe& base) {
    const auto found = std::ranges::find(list, base.mPropID, &RuneAttrArgs::mArg1);
    return found != list.end() ? *found : list.emplace_back(RuneAttrArgs{base.mPropID, 0, base.mMethod, base.mDTfrm});
}

RuneAttrArgs& RuneShelf::nurtured(const JXAttrExe& base) { return nurture_entry(slot_.mSlotAttrList, base); }

int64_t RuneShelf::room_left(const RuneCsvStarUp& star, const JXAttrExe& base) {
    return nurtured_of(star, base.mPropID, static_cast<double>(nurtured(base).mArg2)).steps_left;
}

/// Each step goes to the attribute that has the longest way to go.
JexRuneDevelopMsgAck RuneShelf::nurture(int32_t times) {
    JexRuneDevelopMsgAck done{REFUSED, kind_, times};
    const RuneCsvCompose* rune = socketed();
    const RuneCsvStarUp* star = rune ? get_rune_star_up_data(rune->mNouAttrGr, slot_.mMaxStarLv) : nullptr;
    if (!star || times < 1 || times > 10) return done;
    const auto room = [&](const JXAttrExe& base) { return room_left(*star, base); };
    int64_t steps = 0;
    for (const JXAttrExe& base : rune->mRuneBasicAttr.list) steps += room(base);
    if (steps < times) return done;
    const ItemCount each = number_at(star->mNourishCostItem, 0);
    done.mRet = take_price(servers_, {{each.mCfgID, each.mCount * times}}, LAB_RUNE_COLOR_UP);
    if (done.mRet != GRANTED) return done;

    for (int32_t step = 0; step < times; ++step) {
        const JXAttrExe& base = *std::ranges::max_element(rune->mRuneBasicAttr.list, {}, room);
        const auto cap = static_cast<int64_t>(star->mAddAttr.find(base.mPropID)->mAttVal);
        const auto each_step = static_cast<int64_t>(star->mPerAttr.find(base.mPropID)->mAttVal);
        const int64_t gain = std::min(each_step, cap - nurtured(base).mArg2);
        nurtured(base).mArg2 += gain;
        nurture_entry(done.mUpAttr, base).mArg2 += gain;
    }
    did(servers_, Deed::RuneRaised, times);
    return done;
}

JexStarUpMsgAck RuneShelf::raise_star() {
    const RuneCsvCompose* rune = socketed();
    const RuneCsvStarUp* star = rune ? get_rune_star_up_data(rune->mNouAttrGr, slot_.mMaxStarLv) : nullptr;
    if (!star) return {REFUSED, kind_};
    const auto has_room = [&](const JXAttrExe& base) { return room_left(*star, base) > 0; };
    if (std::ranges::any_of(rune->mRuneBasicAttr.list, has_room)) return {NOT_REACHED, kind_};
    const UpgradeStep step{.costs = star->mUpCostItem,
                           .limit = {StepLimit::Castle, star->mLmtRune},
                           .at_top = slot_.mMaxStarLv >= get_const_value(kHighestRuneStar, 10)};
    if (const Refusal why = take_step(servers_, step, LAB_RUNE_STAR_UP)) return {why, kind_};
    return {GRANTED, kind_, ++slot_.mMaxStarLv};
}

JexRuneResolveMsgAck RuneShelf::decompose(const JexRuneResolveMsg& ask) {
    if (ask.mCount < 1 || ask.mCount > spare(ask.mLogicId)) return {REFUSED, kind_, ask.mLogicId};
    if (const RuneCsvCompose* row = get_rune_compose_data(find(ask.mLogicId)->mCfgID)) {
        const ItemCount yield = salvage_yield(*row, ask.mCount);
        change_item(servers_, yield.mCfgID, static_cast<int32_t>(yield.mCount));
    }
    take(ask.mLogicId, ask.mCount);
    return {GRANTED, kind_, ask.mLogicId, ask.mCount};
}

JexRuneClearMsgAck RuneShelf::move_extra(const JexRuneClearMsg& ask) {
    JexRuneClearMsgAck done{REFUSED, kind_, ask.mSrcLogicId, ask.mDescLogicId};
    if (spare(ask.mSrcLogicId) < 1 || ask.mDescLogicId != slot_.mCurLogicId || !socketed()) return done;
    JexRuneStruct source = *find(ask.mSrcLogicId), target = *find(ask.mDescLogicId);
    auto &from = source.mAddAttrList, &to = target.mAddAttrList;
    if (ask.mSrcAttrIndex < 0 || ask.mSrcAttrIndex >= std::ssize(from) || ask.mDescAttrIndex < 0 ||
        ask.mDescAttrIndex > std::ssize(to) || ask.mDescAttrIndex >= lines_of(target.mCfgID)) {
        return done;
    }
    const RuneAdded moved = from[static_cast<size_t>(ask.mSrcAttrIndex)];
    from.erase(from.begin() + ask.mSrcAttrIndex);
    if (ask.mDescAttrIndex < std::ssize(to)) to.erase(to.begin() + ask.mDescAttrIndex);
    if (has_like(to, moved)) return done;
    to.insert(to.begin() + ask.mDescAttrIndex, moved);

    take(ask.mSrcLogicId, 1);
    take(ask.mDescLogicId, 1);
    source.mCount = target.mCount = 1;
    done.mNewSrcObj = add(std::move(source));
    done.mNewDescObj = add(std::move(target));
    slot_.mCurLogicId = done.mNewDescObj.mDbID;
    done.mRet = GRANTED;
    return done;
}

}  // namespace

void answer_runes(StandIn& servers) {
    Account& account = servers.account;
    const auto shelf = [&servers](int32_t kind) { return RuneShelf(servers, kind); };

    servers.for_veteran([shelf] {
        for (int32_t kind = 1; kind <= kRuneSlots; ++kind) shelf(kind).stock_for_veteran();
    });
    servers.on([&](const JexRuneInfoMsg& ask) {  // the first part begins the list, the last one ends it
        servers.push(JexRuneInfoMsgAck{0, ask.mType, PART_FIRST, account.runes[ask.mType]});
        return JexRuneInfoMsgAck{0, ask.mType, PART_LAST, {}};
    });
    servers.on([&](const JexSlotGetMsg& ask) {
        JexSlotGetMsgAck slot = account.rune_slots[ask.mType];
        slot.mType = ask.mType;
        return slot;
    });
    servers.on([shelf](const JexMakeRuneMsg& ask) { return shelf(ask.mType).forge(ask); });
    servers.on([shelf](const JexAppraiseMsg& ask) { shelf(ask.mType).appraise(ask); });
    servers.on([shelf](const JexSlotReplaceMsg& ask) { return shelf(ask.mType).socket(ask.mLogicId); });
    servers.on([shelf](const JexRuneDevelopMsg& ask) { return shelf(ask.mType).nurture(ask.mTimes); });
    servers.on([shelf](const JexStarUpMsg& ask) { return shelf(ask.mType).raise_star(); });
    servers.on([shelf](const JexRuneResolveMsg& ask) { return shelf(ask.mType).decompose(ask); });
    servers.on([shelf](const JexRuneClearMsg& ask) { return shelf(ask.mType).move_extra(ask); });
}
