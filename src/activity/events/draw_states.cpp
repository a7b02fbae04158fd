#include "activity/events/draw_states.h"

#include <algorithm>

#include "activity/kit/news.h"
#include "app/on_message.h"
#include "app/timers.h"
#include "common/hub/calendar.h"
#include "player/battle_bag.h"
#include "protocol/mall.h"
#include "protocol/task.h"
#include "tables/activity/ids.h"
#include "tables/events/draws.h"

// The goddess ---------------------------------------------------------------------------------------------------------

void GoddessState::hear(Node& world) {
    const auto ask = [] { JexSendMsgToS(JexMsgActGoddessDataMsg{ACT_NSZF_ID}); };
    on_message(world, [this](const JexMsgActGoddessDataMsgAck& all) {
        if (all.mRet != 0) return;
        known_ = true;
        points_ = all.mPoint;
        gifts_ = all.mGiftList;
        milestones_ = all.mItemList;
        tell_of_activity(ACT_NSZF_ID, {RID_ACT_602271, RID_ACT_602272});
    });
    on_message(world, [this](const JexMsgActGoddessOpMsgAck& done) {
        if (done.mRet != 0) return;
        if (done.mOp == GODDESS_BLESS) take_blessing(done);
        for (const int32_t step : done.mList) milestones_[step] = REWARD_TAKEN;
        tell_of_activity(ACT_NSZF_ID, {RID_ACT_602271});
    });
    on_message(world, [ask](const JexMsgActTurntableBuyMsgAck& bought) {
        if (bought.mRet == 0 && bought.mActID == ACT_NSZF_ID) ask();
    });
    on_message(world, [ask](const JexMsgMallBuyMsgAck& paid) {
        if (get_act_goddess_gift(static_cast<int32_t>(paid.mGiftId))) ask();
    });
}

void GoddessState::take_blessing(const JexMsgActGoddessOpMsgAck& blessed) {
    points_ = blessed.mProg;
    for (auto& [step, state] : milestones_) {
        const ActCsvGoddessTask* row = get_act_goddess_task(step);
        if (state == REWARD_NOT_YET && row && points_ >= row->mPara) state = REWARD_READY;
    }
}

bool GoddessState::getActGoddessRedState() const {
    return std::ranges::any_of(milestones_, [](const auto& step) { return step.second == REWARD_READY; }) ||
           get_battle_bag().get_my_unique_item(kBlessingCoin) > 0;
}

bool GoddessState::getActGoddessRedState1() const {
    return std::ranges::any_of(cfg_goddess_gift(), [this](const ActCsvGift& gift) {
        return gift.costs_gems() && gift.mGiftPrice == 0 && gift.mLimitTime > entry_or_empty(gifts_, gift.mGiftID);
    });
}

float goddess_bar_percent(int32_t points) {
    constexpr float kPlaces[] = {10, 30, 50, 75, 100};
    int32_t step = 0, points_before = 0;
    float place_before = 0;
    for (const float place : kPlaces) {
        const ActCsvGoddessTask* row = get_act_goddess_task(++step);
        if (!row) break;
        if (points < row->mPara) {
            const auto stretch = static_cast<float>(std::max(row->mPara - points_before, 1));
            return place_before + static_cast<float>(points - points_before) / stretch * (place - place_before);
        }
        points_before = row->mPara;
        place_before = place;
    }
    return place_before;
}

// The turntables ------------------------------------------------------------------------------------------------------

bool WheelRound::is_won(int32_t slot) const { return std::ranges::count(mList, slot, wheel_slot) > 0; }

bool WheelRound::checkIsFinalIdx() const {
    return std::ssize(mList) - std::ranges::count_if(mList, is_inner_slot) >= kOuterSlots;
}

void Turntables::hear(Node& world) {
    const auto ask = [](int32_t wheel) { JexSendMsgToS(JexMsgActTurntableDataMsg{wheel}); };
    on_message(world, [this](const JexMsgActTurntableDataMsgAck& all) {
        if (all.mRet != 0) return;
        rounds_[all.mActID] = {all.mRstTimes, {all.mList.begin(), all.mList.end()}, all.mGiftList};
        tell_of_activity(all.mActID);
    });
    on_message(world, [this, ask](const JexMsgActTurntableOpMsgAck& done) {
        if (done.mRet != 0) return;
        if (done.mOp == TURNTABLE_SPIN) {
            take_spin(done.mActID, done.mIdx);
        } else {
            ask(done.mActID);
        }
    });
    on_message(world, [ask](const JexMsgActTurntableBuyMsgAck& bought) {
        if (bought.mRet == 0 && get_act_turntable_data(bought.mActID)) ask(bought.mActID);
    });
    on_message(world, [ask](const JexMsgMallBuyMsgAck& paid) {
        if (const auto* gift = get_act_turntable_gift_data(static_cast<int32_t>(paid.mGiftId))) ask(gift->mActID);
    });
}

void Turntables::take_spin(int32_t wheel, int32_t index) {
    const auto round = rounds_.find(wheel);
    const ActCsvTurntableReward* prize = get_act_turntable_reward1(index);
    if (round == rounds_.end() || !prize) return;
    round->second.mList.insert(index);
    if (prize->mType == RING_OUTER) std::erase_if(round->second.mList, is_inner_slot);
}

const WheelRound* Turntables::getActTurntableData(int32_t wheel) const {
    const auto round = rounds_.find(wheel);
    return round == rounds_.end() ? nullptr : &round->second;
}

bool checkIsBestIdx(int32_t index) {
    const ActCsvTurntableReward* prize = get_act_turntable_reward1(index);
    return prize && prize->is_grand_prize();
}

// The tarot -----------------------------------------------------------------------------------------------------------

bool TarotState::Record::is_board_finished() const { return std::ranges::count(mRewList, 0, &TarotCard::mState) == 0; }

void TarotState::hear(Node& world) {
    on_message(world, [this](const JexMsgActTarotDataMsgAck& all) {
        if (all.mRet != 0) return;
        record_ = Record{all.mDay, all.mRewList, all.mGiftList, TaskStates(all.mTaskList)};
        tell_of_activity(ACT_MYTL_ID, {RID_ACT_602333});
    });
    on_message(world, [this](const JexMsgActTarotOpMsgAck& drawn) {
        if (drawn.mRet == 0) take_draw(drawn.mRewID);
    });
    on_message(world, [this](const JexMsgActTarotTaskMsgAck& taken) {
        if (taken.mRet != 0 || !record_) return;
        for (const int32_t task : taken.mTaskList) record_->mTaskList.mark_taken(task);
        tell_of_activity(ACT_MYTL_ID, {RID_ACT_602333});
    });
    on_message(world, [this](const JexMsgActTurntableBuyMsgAck& bought) {
        if (bought.mRet == 0 && bought.mActID == ACT_MYTL_ID) count_gift(bought.mGiftID);
    });
    on_message(world, [this](const JexMsgMallBuyMsgAck& paid) {
        if (const auto* gift = get_act_tarot_gift(static_cast<int32_t>(paid.mGiftId))) count_gift(gift->mGiftID);
    });
    // Nobody tells of the tarot's own tasks, but what moves the player's others may have moved them too.
    on_message(world, [this](const JexMsgTaskDataMsgAck&) { ask_soon(); });
}

/// Once for all that the player does within a few seconds.
void TarotState::ask_soon() {
    constexpr double kPause = 3;
    if (!record_ || std::exchange(asks_soon_, true)) return;
    add_common_timer(kPause, [this] {
        asks_soon_ = false;
        if (is_in_its_time(ACT_MYTL_ID)) JexSendMsgToS(JexMsgActTarotDataMsg{});
    });
}

void TarotState::take_draw(int32_t prize) {
    if (record_) {
        for (TarotCard& card : record_->mRewList) {
            if (card.mRewID == prize) card.mState = 1;
        }
        record_->is_over = record_->is_board_finished();
    }
    if (!record_ || record_->is_over) JexSendMsgToS(JexMsgActTarotDataMsg{});
}

void TarotState::count_gift(int32_t gift) {
    if (record_) ++record_->mGiftList[gift];
    tell_of_activity(ACT_MYTL_ID);
}

bool TarotState::getActTarotTaskRedState(int32_t day) const {
    return record_ && std::ranges::any_of(get_act_tarot_task_cfg(day), [this](const ActCsvTarotTask* task) {
               return record_->mTaskList.of(task->mTaskID).mState == REWARD_READY;
           });
}
