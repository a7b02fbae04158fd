#include "tasks/journey.h"

#include <algorithm>

#include "base/log.h"
#include "common/hub/campaign_tab.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/kit/toast.h"
#include "hero/details.h"
#include "hero/gear/equip_page.h"
#include "hero/stronger_hero.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "protocol/journey.h"
#include "tables/hero/ids.h"
#include "tables/system_ids.h"
#include "tasks/task_ctrl.h"

void TaskAdvenCtrl::onNet(QvMsgNode& world) {
    world.on([this](const AdvnMsgSCGet& now) {
        if (now.mResult != 0) return log_line("msg_1048", {{"Result", now.mResult}});
        take(now.mChapter, now.mChapSta, now.mTasks);
    });
    world.on([this](const AdvnMsgSCRef& now) { take(now.mChapter, now.mChapSta, now.mTasks); });
    world.on([](const AdvnMsgSCPick& claimed) {
        if (claimed.mResult == 0) return;  // a push tells what came of it
        show_tips_pop(2298, "冒险之旅奖励领取失败");
        log_line("msg_1050", {{"Result", claimed.mResult}});
    });
}

void TaskAdvenCtrl::take(int32_t chapter, RewardState state, const std::vector<TaskProgress>& tasks) {
    const bool follows = chapter != mChapRun && mChaShow == mChapRun;
    mChapRun = chapter, mChapSta = state, mAdvTask = tasks;
    if (follows) mChaShow = mChapRun;
    told_ = true;
    events().raise(JOURNEY_PUSHED, follows);
    events().raise(EVN_ADVEN_ENTRY);
}

// Chapters ------------------------------------------------------------------------------------------------------------

AdventureState TaskAdvenCtrl::get_chapter_sta(const TaskZhXCsvC& chapter) const {
    return chapter.get_chapter_sta(mChapRun, static_cast<AdventureState>(mChapSta));
}

void TaskAdvenCtrl::show_chapter(int32_t chapter) {
    mChaShow = chapter < 1 ? get_last_chapter_id() : chapter > get_last_chapter_id() ? 1 : chapter;
}

int32_t TaskAdvenCtrl::switch_chapter_show(bool next) {
    if (next) return mChaShow >= get_last_chapter_id() ? 0 : ++mChaShow;
    return mChaShow <= 1 ? -1 : --mChaShow;
}

bool TaskAdvenCtrl::pickup_chapter_prize(const TaskZhXCsvC& chapter) const {
    if (chapter.mChapter != mChapRun) return true;
    if (mChapSta == REWARD_READY) JexSendMsgToS(AdvnMsgCSPick{GUIDETASK_RWD_CHAPTER, mChapRun});
    return mChapSta != REWARD_NOT_YET;
}

// Tasks ---------------------------------------------------------------------------------------------------------------

TaskProgress TaskAdvenCtrl::get_chapter_task_inf(const TaskZhXCsvG& task) const {
    if (task.mChapter == mChapRun) {
        const auto entry = std::ranges::find(mAdvTask, task.mMission, &TaskProgress::mID);
        if (entry != mAdvTask.end()) return *entry;
        log_line("lostMissionInf", {{"Mission", task.mMission}, {"Chapter", mChapRun}});
        log_line("lostChapterTaskInf", {{"Task", task.mGuideID}, {"Chapter", mChapRun}});
    }
    return {task.mMission, 0, REWARD_TAKEN};
}

const TaskZhXCsvG* TaskAdvenCtrl::get_chapter_opt_task() const {
    if (!get_run_adventure()) return nullptr;
    for (const TaskZhXCsvG* task : get_run_adventure()->get_chapter_task_arry()) {
        if (get_chapter_task_inf(*task).mState != REWARD_TAKEN) return task;
    }
    return nullptr;
}

bool TaskAdvenCtrl::has_pickup_prize() const {
    const auto count = [this](RewardState state) { return std::ranges::count(mAdvTask, state, &TaskProgress::mState); };
    if (mChapSta == REWARD_READY || count(REWARD_READY) > 0) return true;
    return mChapSta == REWARD_NOT_YET && count(REWARD_TAKEN) == std::ssize(mAdvTask);
}

bool TaskAdvenCtrl::pickup_chapter_task_prize(const TaskZhXCsvG& task) const {
    if (task.mChapter != mChapRun) return false;
    JexSendMsgToS(AdvnMsgCSPick{GUIDETASK_RWD_NOMAL, task.mChapter, task.mMission});
    return true;
}

// Going there ---------------------------------------------------------------------------------------------------------

void go_to_model(const TaskZhXCsvG& task) {
    constexpr int32_t kFirstSiteTask = 27, kFirstSite = 11301;
    const int32_t link = task.get_goto_sysui();
    if (link == SID_BATTLE) events().raise(EVN_SHOW_CIRCLE);
    if (link == SID_LAND && task.mGuideID == kFirstSiteTask)
        return events().raise(CLICK_BTM_BTN_LORD, {kFirstSite, true});
    const bool strengthens = link == SID_HEROBAG && task.get_task_type() == MT_STRONG;
    if (const auto guide = strengthens ? check_is_equip_guide() : std::nullopt; guide && get_battle_world()) {
        createRoleDetailView(guide->hero, {}, Page_Equip);
        return get_battle_world()->after(0.1, [slot = guide->slot] { events().raise(EQUIP_SHOW_CIRCLE, slot); });
    }
    follow_task_link(link);
}
