#include "hero/collection/milestones.h"

#include <algorithm>

#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/hub/points.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "player/handbook.h"
#include "protocol/point.h"

std::vector<const PointCsv*> getTuJianPointData() {
    std::vector<const PointCsv*> milestones = get_point_data_with_kind(PKIND_T);
    std::ranges::sort(milestones, {}, &PointCsv::mRewardID);
    return milestones;
}

int32_t getHeroUnlockNum() { return static_cast<int32_t>(getHerosRecord().size()); }

Milestone milestone_state(const PointCsv& milestone) {
    if (claimed_point_rewards(PKIND_T).contains(milestone.mRewardID)) return Milestone::Claimed;
    return getHeroUnlockNum() >= milestone.mPointGet ? Milestone::Reached : Milestone::Locked;
}

namespace {

struct MilestoneRow {
    static constexpr auto kTemplate = "Panel_item";
    Image* ground;
    Label* title;
    Node *rewards, *taken;
    Button* claim;
    void bind(Binder& b) { b("bg", ground)("title", title)("rewards", rewards)("gotTag", taken)("Button_get", claim); }

    void show(const PointCsv& milestone) const {
        title->set_text(get_game_text(1185, "获得英雄数量：") + std::to_string(milestone.mPointGet));
        for (const ItemCount& reward : milestone.mReward) {
            rewards->add(create_click_node_item({.mCfgID = reward.mCfgID, .mCount = reward.mCount}))
                .set_size({116, 116});
        }
        show(milestone_state(milestone));
    }

    void show(Milestone state) const {
        ground->set_picture(state == Milestone::Reached ? "kit/row_on.png" : "kit/row.png");
        claim->set_picture(state == Milestone::Locked ? "A01Btns/button_3_4.png" : "kit/button_orange.png");
        claim->set_visible(state != Milestone::Claimed);
        taken->set_visible(state == Milestone::Claimed);
    }
};

struct MilestonesLayout {
    static constexpr auto kLayout = "hero/BattleTJReward";
    List* list;
    Label *progress, *next;
    Progress* bar;
    void bind(Binder& b) {
        b("ListView_4", list)("Label_cur", progress)("Label_next", next)("bar", bar).row<MilestoneRow>();
    }
};

class TJRewardLayer : public BaseTip {
public:
    TJRewardLayer() : ui_(load<MilestonesLayout>()) {
        const std::vector<const PointCsv*> milestones = getTuJianPointData();
        for (const PointCsv* milestone : milestones) {
            const MilestoneRow& row = ui_.list->add_row<MilestoneRow>();
            row.show(*milestone);
            row.claim->on_click([this, milestone] { claim(*milestone); });
            rows_.emplace_back(milestone, &row);
        }
        const auto first = [&](Milestone state) {
            return std::ranges::find(milestones, state, [](const PointCsv* one) { return milestone_state(*one); });
        };
        if (const auto waits = first(Milestone::Reached);
            waits != milestones.end() && waits - milestones.begin() >= 2) {
            ui_.list->jump_to(static_cast<int>(waits - milestones.begin()), 0.5f);
        }
        const auto next = first(Milestone::Locked);
        show_progress(next == milestones.end() ? nullptr : *next);
        on_message(*this, [this](const JexAwardGet&) { show_states(); });
        on_message(*this, [this](const JexPointGet&) { show_states(); });
    }

private:
    void show_progress(const PointCsv* next) {
        ui_.next->set_visible(next != nullptr);
        if (!next) return ui_.progress->set_text(get_game_text(1187, "你已收集所有英雄"));
        ui_.progress->set_text(format_game_text(1188, "当前收集进度:%d/%d", {getHeroUnlockNum(), next->mPointGet}));
        ui_.next->set_text(format_game_text(1189, "达到%d可领取下档奖励", {next->mPointGet}));
        ui_.bar->set_percent(100.f * static_cast<float>(getHeroUnlockNum()) / static_cast<float>(next->mPointGet));
    }

    void show_states() {
        for (const auto& [milestone, row] : rows_) row->show(milestone_state(*milestone));
    }

    void claim(const PointCsv& milestone) {
        if (milestone_state(milestone) == Milestone::Locked) return show_tips_pop(1186, "你尚未解锁该奖励！");
        if (request_.begin(JexAwardSend::kId)) sendPointAwardGet(PKIND_T, milestone.mRewardID);
    }

    MilestonesLayout ui_;
    std::vector<std::pair<const PointCsv*, const MilestoneRow*>> rows_;
    RequestButton request_{{}};
};

}  // namespace

void create_tujian_reward_view() { show_view(Layer::Main, make_node<TJRewardLayer>()); }
