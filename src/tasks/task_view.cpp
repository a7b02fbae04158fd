#include "tasks/task_view.h"

#include <algorithm>

#include "app/view.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/claim_button.h"
#include "common/cells/flights.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "engine/action.h"
#include "engine/progress.h"
#include "tables/task.h"
#include "tables/tasks/ids.h"
#include "tasks/chest_bar.h"

namespace {

constexpr int kLeaving = 1;  // a row's action when its task is claimed

struct TaskRow {
    static constexpr auto kTemplate = "item";
    Node *body, *mask, *light, *way, *lock;
    Label *text, *count, *condition;
    Progress* bar;
    RewardRow* rewards;
    ClaimButton* button;
    int32_t id = 0;

    void bind(Binder& b) {
        b("card", body)("mask", mask)("light", light)("Label_desc", text)("Label_txt", condition);
        b("lock", lock)("way", way)("bar", bar)("txt_bar", count)("icon", rewards)("Button_get", button);
    }

    void show(const TaskItem& task) {
        id = task.mId;
        body->stop_action(kLeaving);
        body->set_scale(1);
        if (const commonTask* row = get_cTask_data(id)) {
            show_goal(row->mTaskScr, task.mProgress, row->mTaskPara, {row->reward()});
        } else if (const TaskCsvMain* main = get_mTask_data(id)) {
            show_goal(main->mMainDes, task.mProgress, main->mMainPara, main->mReward);
        } else {
            show_goal("", task.mProgress, 0, {});
        }
        const bool locked = rank_of_task(task) == TaskRank::Locked;
        condition->set_visible(locked);
        lock->set_visible(locked);
        way->set_visible(!locked);
        button->set_visible(!locked);
        if (locked) condition->set_text(task_lock_text(id));
        updateState(locked);
    }

    void show_goal(std::string_view words, int64_t progress, int32_t target, const std::vector<ItemCount>& gain) {
        text->set_text(words);
        bar->set_percent(target > 0 ? std::min(100.f, 100.f * static_cast<float>(progress) / static_cast<float>(target))
                                    : 100);
        count->set_text(format_text("%d/%d", {progress, target}));
        rewards->show(gain);
    }

    void updateState(bool locked = false) {
        const RewardState state = task_ctrl().getTaskState(id).value_or(REWARD_NOT_YET);
        const commonTask* row = get_cTask_data(id);
        const Claim claim = claim_of(state, row && row->mTaskLink > 0);
        button->show(claim, claim == Claim::Taken    ? get_game_text(1906, "已完成")
                            : claim == Claim::NotYet ? get_game_text(1907, "未完成")
                                                     : "");
        light->set_visible(claim == Claim::Ready);
        body->set_cascade_opacity(true);
        body->set_opacity(locked || claim == Claim::Taken ? 0.5f : 1);
    }

    void show_fly_anim() const {
        for (int i = 0; i < rewards->count(); ++i) {
            const auto* cell = dynamic_cast<const ItemNode*>(rewards->cell(i));
            if (!cell) continue;
            switch (cell->getItemData().mCfgID) {
                case ITM_MY_GOLD: fly_pickup_in_main(*cell, DROP_TYPE_GOLD); break;
                case ITM_MY_GEMS: fly_pickup_in_main(*cell, DROP_TYPE_GEMS); break;
                case ITM_MY_EXP: fly_pickup_in_main(*cell, DROP_TYPE_EXP); break;
                default: show_pickup_gold_atlas(*cell);
            }
        }
    }

    /// It swells and vanishes, and is back for whatever comes in its place.
    void leave(std::function<void()> gone) {
        body->run(sequence({scale_to(0.2, 1.1f), scale_to(0.3, 0), wait(0.01), scale_to(0, 1), call(std::move(gone))}),
                  kLeaving);
    }
};

struct TaskLayout {
    static constexpr auto kLayout = "tasks/TaskView";
    TabBar* tabs;
    ShowBoxLayout top_view;
    Label* time;
    Node* main_head;
    List *common, *main;
    void bind(Binder& b) {
        b("tab_btn_bg", tabs)("top_view", top_view)("Label_time", time)("main_head", main_head);
        b("ListView_1", common)("ListView_2", main).row<TaskRow>();
    }
};

class TaskUI : public QVBaseUI {
public:
    explicit TaskUI(TaskTab tab);
    void onClose() override;

private:
    bool on_main() const { return tab_tag == TaskTab::Main; }
    List& list() const { return on_main() ? *ui_.main : *ui_.common; }
    TaskRow& row(int index) const { return static_cast<RowNode<TaskRow>*>(list().row(index))->row; }

    void add_tabs();
    void updateView();
    void updateTaskTime();
    void updateListView();
    void fill_row(int index);
    void go_to_feature(int32_t task);
    void updateGotTaskData(const std::vector<int32_t>& claimed);
    void updateMainItem(int32_t claimed);
    void showAct(const TaskRow& claimed);

    TaskLayout ui_;
    TaskTab tab_tag;
    std::vector<TaskItem> tasks_;  // of the rows
    int leaving_ = 0;              // rows
};

TaskUI::TaskUI(TaskTab tab) : ui_(load<TaskLayout>()), tab_tag(tab) {
    set_name("TaskUI");
    add_touch_layout();
    add_tabs();
    listen(TASKS_LISTED, [this](TaskListKind kind) {
        if (kind == list_kind_of(tab_tag)) updateView();
    });
    listen(TASKS_CLAIMED, [this](const JexMsgTaskRewardGetMsgAck& claimed) {
        if (claimed.mAddPoint > 0) ui_.top_view.show(tab_tag, true);
        if (claimed.mType != TASK_MAIN_TYPE) return updateGotTaskData(claimed.mTaskList);
        if (!claimed.mTaskList.empty()) updateMainItem(claimed.mTaskList.front());
    });
    listen(TASK_CHESTS_CLAIMED, [this] { ui_.top_view.updateBoxNode(tab_tag); });
    updateView();
    JexSendMsgToS(JexMsgCommonTaskDataMsg{});
    JexSendMsgToS(JexMsgMainTaskDataMsg{});
}

void TaskUI::onClose() {
    stop_pickup_gold_atlas();
    QVBaseUI::onClose();
}

void TaskUI::add_tabs() {
    ui_.tabs->set_tabs({{1, "每日任务"}, {2, "每周任务"}, {3, "主线任务"}}, static_cast<int>(tab_tag), [this](int tag) {
        if (std::exchange(tab_tag, static_cast<TaskTab>(tag)) == tab_tag) return;
        updateView();
        list().jump_to_start();
    });
    for (int tag = 1; const int32_t red : {RID_TASK_104002, RID_TASK_104003, RID_TASK_104004}) {
        ui_.tabs->tab(tag)->set_name("tab_btn" + std::to_string(tag));
        update_red_func2(*ui_.tabs->tab(tag++), red);
    }
}

void TaskUI::updateView() {
    ui_.top_view.show(tab_tag, false);
    ui_.main_head->set_visible(on_main());
    updateListView();
    stop_timer("countdown");
    if (!task_ctrl().getTaskTime(tab_tag)) return;
    every(
        1, [this](double) { updateTaskTime(); }, "countdown");
    updateTaskTime();
}

void TaskUI::updateTaskTime() {
    const int64_t left = task_ctrl().getTaskTime(tab_tag).value_or(0) - get_local_time();
    ui_.time->set_visible(left >= 0);
    if (left >= 0) ui_.time->set_text(task_reset_text(left));
}

// Rows ----------------------------------------------------------------------------------------------------------------

/// Rows that are there are filled again at once, new ones come one a frame.
void TaskUI::updateListView() {
    ui_.common->set_visible(!on_main());
    ui_.main->set_visible(on_main());
    tasks_ = tasks_in_row_order(tab_tag);
    leaving_ = 0;
    while (list().count() > std::ssize(tasks_)) list().remove_row(list().count() - 1);
    for (int index = 0; index < list().count(); ++index) fill_row(index);
    const auto add_row = [this](double) {
        if (list().count() >= std::ssize(tasks_)) return stop_timer("rows");
        list().add_row<TaskRow>();
        fill_row(list().count() - 1);
    };
    every(0.01, add_row, "rows");
}

void TaskUI::fill_row(int index) {
    TaskRow& filled = row(index);
    filled.show(tasks_[static_cast<size_t>(index)]);
    filled.mask->set_visible(index % 2 == (on_main() ? 1 : 0));
    filled.button->on_go([this, &filled] { go_to_feature(filled.id); });
    filled.button->on_claim(JexMsgTaskRewardGetMsg::kId, [this, &filled] { claim_task(tab_tag, filled.id); });
}

void TaskUI::go_to_feature(int32_t task) {
    const commonTask* cfg = get_cTask_data(task);
    events().raise(CLOSE_ACTIVITY_WINDOWS);
    remove();
    follow_task_link(cfg ? cfg->mTaskLink : 0);
}

// Claims --------------------------------------------------------------------------------------------------------------

/// When the last of their rows has vanished, they move down.
void TaskUI::updateGotTaskData(const std::vector<int32_t>& claimed) {
    if (on_main()) return;
    for (int index = 0; index < list().count(); ++index) {
        TaskRow& got = row(index);
        if (std::ranges::find(claimed, got.id) == claimed.end() || got.body->runs_action(kLeaving)) continue;
        got.updateState();
        showAct(got);
        ++leaving_;
        got.leave([this] {
            if (--leaving_ <= 0) updateListView();
        });
    }
}

void TaskUI::updateMainItem(int32_t claimed) {
    for (int index = 0; on_main() && index < list().count(); ++index) {
        TaskRow& got = row(index);
        if (got.id != claimed) continue;
        got.updateState();
        got.show_fly_anim();
        got.leave([this, &got, claimed] {
            const auto next = task_ctrl().getNextMainTask(claimed);
            if (next) {
                got.show(*next);
            } else {
                updateListView();
            }
        });
    }
}

void TaskUI::showAct(const TaskRow& claimed) {
    constexpr float kNearlySeen = 90;
    const commonTask* cfg = get_cTask_data(claimed.id);
    const float height = list().from_world(claimed.body->to_world({0, claimed.body->size().h / 2})).y;
    if (!cfg || height < -kNearlySeen || height > list().size().h + kNearlySeen) return;
    const Node& from = claimed.rewards->cell(0) ? *claimed.rewards->cell(0) : *claimed.body;
    fly_task_points(*this, from, ui_.top_view.badge(), cfg->reward().mCfgID, cfg->mTaskPoint);
}

}  // namespace

void createTaskUI(TaskTab tab) { open_one<TaskUI>(tab); }
