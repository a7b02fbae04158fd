// The milestones of one board: who was the first at each, and what everybody gets for it.

#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/player_row.h"
#include "common/cells/reward_row.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "common/kit/view_slot.h"
#include "ranking/rank_ctrl.h"
#include "ranking/windows.h"
#include "tables/task.h"

namespace {

struct MilestoneRow {
    static constexpr auto kTemplate = "Panel_item";
    Label *task, *name;
    PlayerIconNode* head;
    Node* first;
    RewardRow* rewards;
    ClaimButton* get;
    void bind(Binder& b) {
        b("Label_task", task)("Label_name", name)("Image_head", head);
        b("Image_firstFlag", first)("Image_reward", rewards)("Button_get", get);
    }

    /// `reached` is none while nobody has come so far.
    void show(const RankBoard& board, const PointCsv& milestone, const RankMilestone* reached) {
        task->set_text(format_game_text(board.rewardStr.id, board.rewardStr.fallback, {milestone.mPointGet}));
        name->set_text(reached ? plain_line(reached->strNick) : get_game_text(1889, "虚位以待"));
        if (reached) {
            head->updateView(head_of(reached->strIcon));
        } else {
            head->clearPlayerInfo();
        }
        first->set_visible(reached != nullptr);
        rewards->show(milestone.mReward);
        if (!reached) return get->show(Claim::NotYet, get_game_text(1907, "未完成"));
        get->show(reached->state == 0 ? Claim::Ready : Claim::Taken);
    }
};

struct MilestonesLayout {
    static constexpr auto kLayout = "ranking/RankReward";
    Label* title;
    Widget* list;
    void bind(Binder& b) { b("txt_title", title)("ListView_1", list).row<MilestoneRow>(); }
};

class RankReward : public BaseTip {
public:
    explicit RankReward(const RankBoard& board);

private:
    const std::vector<const PointCsv*>& rows() const { return get_point_data_with_kind(board_.rewardType); }
    const RankMilestone* reached(const PointCsv& milestone) const;
    void show_row(MilestoneRow& row, const PointCsv& milestone);
    void updateListView();

    MilestonesLayout ui_;
    RankBoard board_;
    TableView* table_ = nullptr;
    const PointCsv* next_ = nullptr;  // to be claimed or reached
};

RankReward::RankReward(const RankBoard& board) : ui_(load<MilestonesLayout>()), board_(board) {
    ui_.title->set_text(board.title());
    table_ = &add_row_table<MilestoneRow>(
        *ui_.list, [this](MilestoneRow& row, int index) { show_row(row, *rows()[static_cast<size_t>(index)]); });
    listen(RANK_MILESTONES, [this](int32_t type) {
        if (type == board_.iType) updateListView();
    });
    if (get_rank_ctrl().milestones(board.iType)) updateListView();
    get_rank_ctrl().sendRankRewardDataReq(board.iType);
}

const RankMilestone* RankReward::reached(const PointCsv& milestone) const {
    const RankCtrl::Milestones& all = *get_rank_ctrl().milestones(board_.iType);
    const auto found = all.find(milestone.mRewardID);
    return found == all.end() ? nullptr : &found->second;
}

void RankReward::show_row(MilestoneRow& row, const PointCsv& milestone) {
    row.get->on_claim(JexAwardSend::kId, [this, id = milestone.mRewardID] { get_rank_ctrl().claim(board_, id); });
    row.show(board_, milestone, reached(milestone));
}

/// It goes on to the next one, and leaves the player where he reads while that is the same.
void RankReward::updateListView() {
    table_->updateView(static_cast<int>(rows().size()));
    const auto next = std::ranges::find_if(rows(), [this](const PointCsv* milestone) {
        const RankMilestone* record = reached(*milestone);
        return !record || record->state == 0;
    });
    if (next != rows().end() && std::exchange(next_, *next) != *next)
        table_->jumpToIndex(static_cast<int>(next - rows().begin()));
}

}  // namespace

void createRankRewardUI(const RankBoard& board) { open_one<RankReward>(board); }
