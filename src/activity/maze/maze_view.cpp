#include "activity/kit/burst.h"
#include "activity/kit/event_sounds.h"
#include "activity/kit/event_time.h"
#include "activity/kit/hero_model.h"
#include "activity/kit/news.h"
#include "activity/maze/maze.h"
#include "app/countdown.h"
#include "base/game_text.h"
#include "common/cells/chest.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/kit/names.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/progress.h"
#include "protocol/maze.h"
#include "tables/activity/ids.h"
#include "tables/activity/maze.h"

namespace {

constexpr size_t kMazeCells = 15;
constexpr int32_t kGrandChest = 9, kMazeGuide = 1502;  // the latter a row of the display table

/// A task or a chest, at the moment when it is touched.
struct MazeGoal {
    std::string name, text;
    std::vector<ItemCount> rewards;
    int64_t done, needed;
    RewardState state;
    std::function<void()> claim;
};

struct MazeGoalLayout {
    static constexpr auto kLayout = "activity/ActMazeTaskUI";
    Label *title, *text, *count;
    Progress* bar;
    RewardRow* rewards;
    ClaimButton* get;
    void bind(Binder& b) {
        b("txt_title", title)("Label_text", text)("txt_bar", count)("bar", bar)("ListView_17", rewards)("Button_get",
                                                                                                        get);
    }
};

class DesertMazeTaskView : public BaseTip {
public:
    explicit DesertMazeTaskView(const MazeGoal& goal) {
        const auto ui = load<MazeGoalLayout>();
        ui.title->set_text(goal.name);
        ui.text->set_text(goal.text);
        ui.rewards->show(goal.rewards);
        ui.count->set_text(std::to_string(goal.done) + "/" + std::to_string(goal.needed));
        ui.bar->set_percent(
            goal.done < goal.needed ? 100.f * static_cast<float>(goal.done) / static_cast<float>(goal.needed) : 100);
        ui.get->show(claim_of(goal.state), goal.state == REWARD_NOT_YET ? get_game_text(1902, "领取") : "");
        ui.get->on_click([this, state = goal.state, claim = goal.claim] {
            if (state != REWARD_READY) return;
            claim();
            onClose();
        });
    }
};

DesertMaze maze_now() { return getDesertMazeData().value_or(DesertMaze{}); }

void open_maze_task(const ActCsvMazeTask& row) {
    const TaskProgress task = maze_now().taskList.of(row.mTaskID);
    if (task.mState == REWARD_TAKEN) return;
    const auto claim = [id = row.mTaskID] { JexSendMsgToS(JexMsgActMazeTaskGetMsg{ACT_SMMZ_ID, id}); };
    open_one<DesertMazeTaskView>(
        MazeGoal{row.mTaskName, row.mTaskDesc, row.mReward, task.mProgress, row.target(), task.mState, claim});
}

void open_maze_chest(int32_t number) {
    const DesertMaze maze = maze_now();
    const ActCsvMazeBox* row = get_act_maze_box(number);
    if (!row || (maze.chest(number) == REWARD_TAKEN && number != kGrandChest)) return;
    const int64_t done = std::ranges::count_if(row->mIds, [&](int32_t task) { return maze.taskList.is_done(task); });
    const auto claim = [number] { JexSendMsgToS(JexMsgActMazeBoxGetMsg{ACT_SMMZ_ID, number}); };
    open_one<DesertMazeTaskView>(
        MazeGoal{row->mBoxName, row->mBoxDesc, row->mReward, done, std::ssize(row->mIds), maze.chest(number), claim});
}

struct MazeCell {
    Image *slab, *prize;
    Label* name;
    Widget *mark, *tick;
    void bind(Binder& b) { b("click_node_1", slab)("prize", prize)("name", name)("mark", mark)("tick", tick); }

    void stand_for(const ActCsvMazeTask& row) const {
        name->set_text(row.mTaskName);
        if (!row.mReward.empty()) prize->set_picture(getItemIconByCfgID(row.mReward.front().mCfgID));
        slab->on_click([&row] { open_maze_task(row); });
    }

    /// `watched`: it lights up before the player's eyes.
    void show(RewardState state, bool watched) const {
        if (watched && state == REWARD_READY && !mark->visible()) {
            burst_over(*slab);
            play_sfx_audio(kLightStepSound);
        }
        slab->set_picture(state == REWARD_READY   ? "activity/maze/slab_lit.png"
                          : state == REWARD_TAKEN ? "activity/maze/slab_taken.png"
                                                  : "activity/maze/slab_dark.png");
        prize->set_visible(state != REWARD_TAKEN);
        prize->set_opacity(state == REWARD_READY ? 1 : 0.6f);
        mark->set_visible(state == REWARD_READY);
        tick->set_visible(state == REWARD_TAKEN);
    }
};

struct MazeLayout {
    static constexpr auto kLayout = "activity/ActMazeUI";
    Label *time, *done;
    Button* rules;
    Node* guide;
    std::array<MazeCell, kMazeCells> cells;
    std::array<Node*, kGrandChest> chests;
    void bind(Binder& b) {
        b("Label_time", time)("Button_tip", rules)("guide", guide)("mask_{n}", cells)("box_{n}", chests)("Label_106",
                                                                                                         done);
    }
};

class DesertMazeView : public QVBaseUI {
public:
    DesertMazeView() : ui_(load<MazeLayout>()) {
        ui_.rules->on_click([] { openRuleDescView(ACT_SMMZ_ID); });
        onHeroAnimation(*ui_.guide, kMazeGuide, 0.56f);
        for (size_t i = 0; i < std::min(tasks_.size(), kMazeCells); ++i) ui_.cells[i].stand_for(*tasks_[i]);
        for (size_t i = 0; i < chests_.size(); ++i) {
            chests_[i] = &ui_.chests[i]->add(make_node<BoxNode>());
            chests_[i]->setTouchNode([i](RewardState) { open_maze_chest(static_cast<int32_t>(i + 1)); });
            chests_[i]->setBoxScale(i + 1 == kGrandChest ? 1.2f : 0.8f);
        }
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_SMMZ_ID) updateView();
        });
        if (getDesertMazeData()) updateView();
        sendActMazeTaskDataMsg();
    }

private:
    void updateView() {
        count_down_round(*ui_.time, ACT_SMMZ_ID);
        const DesertMaze maze = maze_now();
        int done = 0;
        for (size_t i = 0; i < tasks_.size(); ++i) {
            done += maze.taskList.is_done(tasks_[i]->mTaskID);
            if (i < kMazeCells) ui_.cells[i].show(maze.taskList.of(tasks_[i]->mTaskID).mState, drawn_);
        }
        drawn_ = true;
        ui_.done->set_text(std::to_string(done) + "/" + std::to_string(kMazeCells));
        for (int32_t number = 1; number <= kGrandChest; ++number)
            chests_[static_cast<size_t>(number - 1)]->updateRewardState(maze.chest(number), number != kGrandChest);
    }

    MazeLayout ui_;
    const std::vector<const ActCsvMazeTask*>& tasks_ = get_act_maze_task_cfg(ACT_SMMZ_ID);
    std::array<BoxNode*, kGrandChest> chests_{};
    bool drawn_ = false;
};

}  // namespace

void createDesertMazeView() { open_one<DesertMazeView>(); }
