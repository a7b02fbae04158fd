#pragma once

#include <optional>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/records.h"
#include "tables/journey.h"

class QvMsgNode;

/// How far the player is on the adventure journey, as the server said last. It names a task by its mission.
class TaskAdvenCtrl {
public:
    void onNet(QvMsgNode& world);

    bool is_told() const { return told_; }
    int32_t get_run_chapter_id() const { return mChapRun; }
    const TaskZhXCsvC* get_run_adventure() const { return get_adventure_chapter_data(mChapRun); }
    AdventureState get_chapter_sta(const TaskZhXCsvC& chapter) const;

    /// The chapter of the window. It follows the current one while it is that.
    int32_t get_chapter_show() const { return mChaShow; }
    void show_chapter(int32_t chapter);      // before the first comes the last, and after the last the first
    int32_t switch_chapter_show(bool next);  // the new one; 0: there is no next, -1: none before

    /// One that the server doesn't list counts as claimed, without any progress.
    TaskProgress get_chapter_task_inf(const TaskZhXCsvG& task) const;
    const TaskZhXCsvG* get_chapter_opt_task() const;  // the first that isn't claimed
    bool has_pickup_prize() const;

    /// False, and nothing is sent, for a task of another chapter.
    bool pickup_chapter_task_prize(const TaskZhXCsvG& task) const;
    /// False while the chapter's tasks aren't done, which the player must be told.
    bool pickup_chapter_prize(const TaskZhXCsvC& chapter) const;

private:
    void take(int32_t chapter, RewardState state, const std::vector<TaskProgress>& tasks);

    std::vector<TaskProgress> mAdvTask;
    RewardState mChapSta = REWARD_NOT_YET;
    int32_t mChapRun = 1, mChaShow = 1;
    bool told_ = false;
};
inline TaskAdvenCtrl& get_adventure_model() { return session().get<TaskAdvenCtrl>(); }

inline constexpr EventKey<> EVN_ADVEN_ENTRY{"AdvnEntryUI"};  // the bar looks again
/// The server has changed something; true where the shown chapter has followed to a new one.
inline constexpr EventKey<bool> JOURNEY_PUSHED{"JourneyPushed"};

/// Leads to where a task is done.
void go_to_model(const TaskZhXCsvG& task);
