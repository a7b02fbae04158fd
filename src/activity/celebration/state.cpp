#include "activity/celebration/state.h"

#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "app/on_message.h"
#include "base/game_day.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "common/hub/red_rule.h"
#include "gifts/menu_news.h"
#include "protocol/mall.h"
#include "protocol/opening_week.h"
#include "protocol/recharge.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"

namespace {

constexpr EventKey<> ASK_CELEBRATION{"AskCelebration"};

bool is_category_open() { return is_open_and_not_closed(SID_ACT_KFQD); }

}  // namespace

bool Celebration::has_ended() const { return ended_ || (today_ && end_ <= get_local_time()); }

int32_t Celebration::novice_packs_bought(int32_t product) const {
    return novice_packs_ ? entry_or_empty(*novice_packs_, product) : 0;
}

/// Where another one has begun here today, the server is a little ahead of the client's clock: this is tomorrow's.
void Celebration::begin_day(CelebrationDay told) {
    constexpr int64_t kDayLength = 86'400;
    const int64_t next = next_game_day(get_local_time());
    today_ends_ = next + (today_ && next == today_ends_ ? kDayLength : 0);
    end_ = getActEndTime(KFQD_DAY, told.mDay).value_or(0) + today_ends_ - next;
    today_ = told;
}

void Celebration::hear(Node& world) {
    on_message(world, [this](const JexMsgActKFQinDianDataMsgAck& day) {
        ended_ = day.mRet != 0;
        if (!ended_) {
            const CelebrationDay told{day.mMonth, day.mCurDay};
            // The same day once more may be yesterday's, told before the server has begun the new one.
            if (today_ != told) begin_day(told);
        }
        tell_of_activity(SID_ACT_KFQD,
                         {RID_ACT_602111, RID_ACT_602121, RID_ACT_602122, RID_ACT_602130, RID_ACT_602150});
        update_left_menu_gift(G_XSLB_SYS_ID);
    });
    on_message(world, [this](const JexMsgActNoviceGiftDataMsgAck& packs) {
        if (packs.mRet != 0) return;
        novice_packs_ = packs.mGiftList;
        tell_of_activity(G_XSLB_SYS_ID);
    });
    on_message(world, [this](const JexMsgMallBuyMsgAck& paid) { onMallBuyMsg(static_cast<int32_t>(paid.mGiftId)); });
    hear_bounty(world);
    hear_trial(world);
    hear_pyramid(world);
    hear_help(world);
}

void Celebration::onMallBuyMsg(int32_t product) {
    const ActCsvHeroTrial* row = get_hero_trial_data(getKFActMonth());
    if (trial_ && row && row->mGiftID == product) {
        ++trial_->mGiftTimes;
        tell_of_activity(ACT_TRIAL_ID);
    }
    if (get_novice_gift_data(product)) {
        if (novice_packs_) ++(*novice_packs_)[product];
        tell_of_activity(G_XSLB_SYS_ID);
    }
}

void Celebration::hear_bounty(Node& world) {
    on_message(world, [this](const JexMsgActSthRewardDataMsgAck& all) {
        if (all.mRet != 0) return;
        bounty_ = TaskStates(all.mTaskList);
        tell_of_activity(ACT_BOUNTY_ID, {RID_ACT_602111});
    });
    on_message(world, [this](const JexMsgActSthRewardTaskMsgAck& moved) {
        bounty_.merge(moved.mTaskList);
        tell_of_activity(ACT_BOUNTY_ID, {RID_ACT_602111});
    });
    on_message(world, [this](const JexMsgActSthRewardGetMsgAck& taken) {
        if (taken.mRet != 0) return;
        bounty_.mark_taken(taken.mID);
        add_dirty_red(RID_ACT_602111);
    });
}

void Celebration::hear_trial(Node& world) {
    on_message(world, [this](const JexMsgActHeroTrialDataMsgAck& trial) {
        if (trial.mRet != 0) return;
        trial_ = {trial.mRankList, trial.mDamage, trial.mGiftTimes};
        tell_of_activity(ACT_TRIAL_ID, {RID_ACT_602122});
    });
    on_message(world, [this](const JexMsgActHeroTrialTaskDataMsgAck& all) {
        if (all.mRet != 0) return;
        trial_tasks_ = TaskStates(all.mTaskList);
        tell_of_activity(ACT_TRIAL_ID, {RID_ACT_602121});
    });
    on_message(world, [this](const JexMsgActHeroTrialTaskMsgAck& moved) {
        trial_tasks_.merge(moved.mTaskList);
        tell_of_activity(ACT_TRIAL_ID, {RID_ACT_602121});
    });
    on_message(world, [this](const JexMsgActHeroTrialTaskGetMsgAck& taken) {
        if (taken.mRet != 0) return;
        trial_tasks_.mark_taken(taken.mID);
        add_dirty_red(RID_ACT_602121);
    });
    on_message(world, [](const JexMsgActHeroTrialRedMsgAck&) {});  // the day's reward comes into the bag by itself
}

void Celebration::hear_pyramid(Node& world) {
    on_message(world, [this](const JexMsgActPyramidDataMsgAck& all) {
        if (all.mRet != 0) return;
        drawn_ = all.mList;
        tell_of_activity(ACT_PYRAMID_ID, {RID_ACT_602130});
    });
    on_message(world, [this](const JexMsgActPyramidGetMsgAck& won) {
        if (won.mRet != 0) return;
        if (drawn_ && won.mID > 0) drawn_->push_back(won.mID);
        tell_of_activity(ACT_PYRAMID_ID, {RID_ACT_602130});
    });
}

void Celebration::hear_help(Node& world) {
    const auto tell = [] { tell_of_activity(ACT_HELP_ID, {RID_ACT_602150}); };
    // The server tells of no change to the grand prize, which any task may bring.
    const auto ask_for_prize = [this] {
        const auto is_done = [this](const ActCsvHeroHelp* task) { return help_->mTaskList.is_done(task->mID); };
        if (help_->mState == REWARD_NOT_YET && std::ranges::all_of(get_hero_help_data(getKFActMonth()), is_done))
            JexSendMsgToS(JexMsgActHeroHelpDataMsg{});
    };
    on_message(world, [this, tell](const JexMsgActHeroHelpDataMsgAck& all) {
        if (all.mRet != 0) return;
        help_ = {all.mState, TaskStates(all.mTaskList)};
        tell();
    });
    on_message(world, [this, tell, ask_for_prize](const JexMsgActHeroHelpTaskMsgAck& moved) {
        if (!help_) help_ = HeroHelpData{};
        help_->mTaskList.merge(moved.mTaskList);
        ask_for_prize();
        tell();
    });
    on_message(world, [this, tell, ask_for_prize](const JexMsgActHeroHelpTaskGetMsgAck& taken) {
        if (taken.mRet != 0 || !help_) return;
        help_->mTaskList.mark_taken(taken.mTaskID);
        ask_for_prize();
        tell();
    });
    on_message(world, [this, tell](const JexMsgActHeroHelpGetMsgAck& taken) {
        if (taken.mRet != 0 || !help_) return;
        help_->mState = REWARD_TAKEN;
        tell();
    });
}

std::optional<std::string> get_celebration_offer(int32_t product) {
    const auto& today = celebration().getKFQDData();
    const ActCsvNoviceGift* pack = get_novice_gift_data(product);
    const auto& trials = table_of<ActCsvHeroTrial>().rows();
    if (!today || (!pack && std::ranges::count(trials, product, &ActCsvHeroTrial::mGiftID) == 0)) return {};
    const int32_t period = std::max(today->mMonth, 1);
    const ActCsvHeroTrial* trial = get_hero_trial_data(period);
    const bool sold = pack ? pack->mMonth == period : trial && trial->mGiftID == product;
    return sold && !celebration().has_ended() ? "period " + std::to_string(period) : "";
}

void keep_celebration_known() {
    const auto in_celebration = [](double seconds) {
        return AskWhen{
            .in_hall = seconds, .on_new_day = true, .also_on = &ASK_CELEBRATION, .only_if = is_category_open};
    };
    keep_known(JexMsgActKFQinDianDataMsg{}, in_celebration(0.1));
    keep_known(JexMsgActSthRewardDataMsg{}, in_celebration(0.1));
    keep_known(JexMsgActHeroTrialDataMsg{}, in_celebration(0.5));
    keep_known(JexMsgActHeroTrialTaskDataMsg{}, in_celebration(0.5));
    keep_known(JexMsgActPyramidDataMsg{}, in_celebration(0.6));
    keep_known(JexMsgActNoviceGiftDataMsg{}, in_celebration(0.6));
    keep_known(JexMsgActHeroHelpDataMsg{}, in_celebration(0.6));
}

void ask_for_celebration() { events().raise(ASK_CELEBRATION); }
