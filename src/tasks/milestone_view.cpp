#include "app/layers.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/guide/guide.h"
#include "common/hub/tab_scene.h"
#include "common/kit/row_table.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"
#include "protocol/task.h"
#include "tables/task.h"
#include "tasks/milestones.h"

namespace {

struct MilestoneRow {
    static constexpr auto kTemplate = "item";
    Widget* whole;
    Node *mask, *light;
    Label* stage;
    RewardRow* rewards;
    ClaimButton* button;
    void bind(Binder& b) {
        b("mask", mask)("light", light)("Label_num", stage)("icon", rewards)("Button_get", button).self(whole);
    }

    void show(const TaskCsvMainLevel& milestone, RewardState state) {
        mask->set_visible(milestone.mMainLv % 2 == 1);
        light->set_visible(state == REWARD_READY);
        stage->set_text(std::to_string(milestone.mMainPara));
        rewards->show(milestone.mReward);
        button->show(claim_of(state, true));
        whole->set_cascade_opacity(true);
        whole->set_opacity(state == REWARD_TAKEN ? 0.5f : 1);
    }
};

struct MilestoneLayout {
    static constexpr auto kLayout = "tasks/MainTaskView";
    Node* list;
    void bind(Binder& b) { b("ListView_1", list).row<MilestoneRow>(); }
};

class MainTaskView : public BaseTip {
public:
    explicit MainTaskView(bool elsewhere) : ui_(load<MilestoneLayout>()), mbOther(elsewhere) {
        table_ = &add_row_table<MilestoneRow>(*ui_.list, [this](MilestoneRow& row, int index) { fill(row, index); });
        table_->setBounceable(false);
        listen(MILESTONES_CHANGED, [this] { updateView(); });
        updateView();
        for (const int step : kFetchingSteps) guide_target(*this, step, [this, step] { return claim_button(step); });
        Milestones::ask();
    }

private:
    /// It goes on to the next one, and leaves the player where he reads while that is the same.
    void updateView() {
        table_->updateView(static_cast<int>(get_main_level_task_list().size()));
        const TaskCsvMainLevel* next = get_main_level_task_data(milestones().getMainLevelNextTaskID());
        if (std::exchange(next_, next) != next && next && next->mMainLv > 1) table_->jumpToIndex(next->mMainLv - 1);
    }

    Node* claim_button(int step) const {
        const TaskCsvMainLevel* milestone = milestone_of_step(step);
        if (!milestone || milestones().state_of(milestone->mMainID) != REWARD_READY) return nullptr;
        Node* row = table_->cellAtIndex(milestone->mMainLv - 1);
        return row ? row->find("Button_get") : nullptr;
    }

    void fill(MilestoneRow& row, int index) {
        const auto& all = get_main_level_task_list();
        if (index >= std::ssize(all)) return;
        const int32_t id = all[static_cast<size_t>(index)].mMainID;
        row.show(all[static_cast<size_t>(index)], milestones().state_of(id));
        row.button->on_claim(JexMsgMainTaskGetMsg::kId, [id] { milestones().claim(id); });
        row.button->on_go([this] {
            if (mbOther) switch_bottom_button("batBTN");
            onClose();
        });
    }

    MilestoneLayout ui_;
    bool mbOther;
    const TaskCsvMainLevel* next_ = nullptr;  // to be claimed
    TableView* table_ = nullptr;
};

}  // namespace

void createMainTaskView(bool elsewhere) { open_one<MainTaskView>(elsewhere); }
