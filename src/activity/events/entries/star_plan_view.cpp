// The colour-star plan: a tab for each group of missions, and above them the boxes that their points open.

#include <algorithm>

#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/star_plan.h"
#include "base/clock.h"
#include "base/times.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/cells/tier_list.h"
#include "common/hub/hub.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/progress.h"
#include "gifts/mall/tabs.h"
#include "tables/events/entries.h"

namespace {

struct PointBox {
    ItemNode* reward;
    Label* needed;
    void bind(Binder& b) { b("icon_bg", reward)("Label_need", needed); }
};

struct StarPlanLayout {
    static constexpr auto kLayout = "events/StarPlanView";
    Label *time, *points;
    Progress* bar;
    std::array<PointBox, 5> boxes;
    TabBar* tabs;
    List* list;
    void bind(Binder& b) {
        b("Label_time", time)("Label_point", points)("bar_bg", bar)("item{n}", boxes)("tabs", tabs)("ListView", list);
    }
};

TaskProgress progress_of(const QvCaiPlanCFG& mission) {
    const auto known = star_plan().missions.find(mission.mMisID);
    return known == star_plan().missions.end() ? TaskProgress{} : known->second;
}

bool waits(const CaiPlanTag& tag) {
    return std::ranges::any_of(get_cai_plan_inf(tag.mPlanId),
                               [](const auto* row) { return progress_of(*row).mState == REWARD_READY; });
}

class StarPlanView : public QVBaseUI {
public:
    StarPlanView() : ui_(load<StarPlanLayout>()) {
        set_name("StarPlanView");
        const auto& plans = table_of<CaiPlanTag>().rows();
        std::vector<TabBar::Tab> tabs;
        for (const CaiPlanTag& tag : plans) tabs.push_back({tag.mPlanId, tag.mName});
        auto first = std::ranges::find_if(plans, waits);
        if (first == plans.end()) first = plans.begin();
        ui_.tabs->set_tabs(tabs, first == plans.end() ? 0 : first->mPlanId, [this](int plan) {
            updateView();
            JexSendMsgToS(CSPlanCaiSQ{plan_type(), plan});
        });
        missions_.on_claim(CSPlanCaiPz::kId, [this](int32_t mission) {
            JexSendMsgToS(CSPlanCaiPz{plan_type(), ui_.tabs->selectTag(), {mission}});
        });
        missions_.on_go([this](int32_t mission) {
            if (get_main_ctrl().onGoToMoudle(get_cai_mission(mission)->mGoto)) remove();
        });
        listen(STAR_PLAN_EVN, [this] { updateView(); });
        on_message(*this, [this](const SCPCAllSQ&) { updateView(); });
        on_message(*this, [](const SCPlanCaiPz& taken) { tell_refusal(taken.mCodes); });
        on_message(*this, [](const SCPCaiJfPz& opened) { tell_refusal(opened.mCodes); });
        updateView();
        ask();
    }

private:
    static void ask() {
        JexSendMsgToS(CSPCAllSQ{});
        JexSendMsgToS(CSPlanCaiJF{});
    }

    static void tell_refusal(int32_t code) {
        if (code == 0) return;
        show_pop_tips("领取失败");
        ask();  // another device may have been first
    }

    int32_t plan_type() const {
        const CaiPlanTag* tag = table_of<CaiPlanTag>().find(ui_.tabs->selectTag());
        return tag ? tag->mPlanType : 0;
    }

    void updateView() {
        const auto left = static_cast<int64_t>(star_plan().ends_at - game_clock().steady());
        show_event_time(*ui_.time, TimeWindow{0, get_local_time() + left});
        show_missions();
        const auto plan = star_plan().plans.find(plan_type());
        show_boxes(plan == star_plan().plans.end() ? PlanPoints{} : plan->second);
    }

    void show_missions() {
        for (const CaiPlanTag& tag : table_of<CaiPlanTag>().rows())
            show_page_dot(ui_.tabs->tab(tag.mPlanId), waits(tag));
        std::vector<Tier> tiers;
        for (const QvCaiPlanCFG* row : get_cai_plan_inf(ui_.tabs->selectTag())) {
            const TaskProgress mission = progress_of(*row);
            tiers.push_back({row->mMisID, row->mDesc, as_rewards(row->mPrzes),
                             Tier::Way{mission.mProgress, static_cast<int64_t>(row->mParas)},
                             claim_of(mission.mState, row->can_run_goto())});
        }
        missions_.show(std::move(tiers));
    }

    void show_boxes(const PlanPoints& plan) {
        const auto& rows = table_of<CaiPlanBox>().group(plan_type());
        const int32_t most = rows.empty() ? 1 : std::max(rows.back()->mNeeded, 1);
        ui_.points->set_text(std::to_string(plan.mPoints));
        ui_.bar->set_percent(100.f * static_cast<float>(std::min(plan.mPoints, most)) / static_cast<float>(most));
        for (size_t place = 0; place < rows.size() && place < ui_.boxes.size(); ++place) {
            const int32_t needed = rows[place]->mNeeded, state = entry_or_empty(plan.mBoxes, needed);
            ItemNode& cell = *ui_.boxes[place].reward;
            ui_.boxes[place].needed->set_text(std::to_string(needed));
            show_milestone(cell, rows[place]->mReward, static_cast<RewardState>(state), [this, needed] {
                opening_.send(CSPCaiJfPz{plan_type(), {needed}});
            });
        }
    }

    StarPlanLayout ui_;
    TierList missions_{*ui_.list};
    RequestButton opening_{{}};
};

}  // namespace

void create_star_plan_view() { open_one<StarPlanView>(); }
