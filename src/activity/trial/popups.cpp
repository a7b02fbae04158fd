#include "activity/celebration/state.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/trial/windows.h"
#include "app/on_message.h"
#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/kit/fill_list.h"
#include "common/kit/toast.h"
#include "engine/layout.h"
#include "purchase/price.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"
#include "tables/unit.h"

namespace {

struct TrialGiftLayout {
    static constexpr auto kLayout = "activity/ActHeroGiftUI";
    Label *tips, *time, *held;
    Widget* balance;
    ItemNode* first;
    RewardRow* others;
    Button* buy;
    void bind(Binder& b) {
        b("Label_tips", tips)("Label_time", time)("icon_1", first)("ListView", others)("Button_buy", buy);
        b("balance", balance)("txt_balance", held);
    }
};

class HeroTrialGiftView : public BaseTip {
public:
    explicit HeroTrialGiftView(const ActCsvHeroTrial& trial) {
        const auto ui = load<TrialGiftLayout>();
        const JXUnitDT* hero = get_unit_data(trial.mHeroID);
        ui.tips->set_text(format_game_text(1601, "助力%s快速成长", {hero ? hero->get_unit_name() : ""}));
        count_down_to_end(*ui.time, celebration().end());
        const Purchase offer{.product = trial.mGiftID};
        show_price(*ui.buy, offer);
        show_balance(*ui.balance, *ui.held);
        ui.buy->on_click([offer] {
            if (celebration().has_ended()) {
                show_pop_tips("活动已结束");
            } else {
                buy_mall_gift(offer);
            }
        });
        listen(EVN_ACTIVITY, [this, period = trial.mMonth](const int32_t& activity) {
            if (activity == SID_ACT_KFQD && celebration().getKFActMonth() != period) onClose();  // it sells another
        });
        if (trial.mReward.empty()) return;
        ui.first->updateView({trial.mReward.front().mCfgID, trial.mReward.front().mCount});
        ui.first->isCanClick(true);
        ui.others->show(std::vector(trial.mReward.begin() + 1, trial.mReward.end()));
    }
};

struct TrialLevelRow {
    static constexpr auto kTemplate = "item_3";
    Widget *head, *shade;
    Label* level;
    RewardRow* rewards;
    void bind(Binder& b) { b("Image_head", head)("mask_0", shade)("Label_dj", level)("icon_bg", rewards); }

    void show(int32_t period, int32_t reached) const {
        level->set_text(format_game_text(1610, "等级%d", {reached}));
        if (const auto* row = get_hero_trial_reward(period, reached)) rewards->show(row->mReward);
    }
};

struct TrialRewardsLayout {
    static constexpr auto kLayout = "activity/TrialRewards";
    List* levels;
    TrialLevelRow own;
    Label* untried;
    void bind(Binder& b) { b("Image_my", own)("Label_join", untried)("ListView_3", levels).row<TrialLevelRow>(); }
};

class HeroTrialRewardView : public BaseTip {
public:
    HeroTrialRewardView() {
        const auto ui = load<TrialRewardsLayout>();
        const int32_t period = celebration().getKFActMonth();
        const auto& rows = cfg_hero_trial_reward_data(period);
        fill_list(*ui.levels, rows.size(), [list = ui.levels, &rows, period](size_t place) {
            const TrialLevelRow& row = row_at<TrialLevelRow>(*list, place);
            row.show(period, rows[place]->mLevel);
            row.shade->set_visible(place % 2 == 1);
        });
        const int64_t damage = celebration().getHeroTrialMaxDamage();
        ui.untried->set_visible(damage <= 0);
        ui.own.head->set_visible(damage > 0);
        if (damage > 0) ui.own.show(period, getHeroTrialLevel(period, damage));
    }
};

struct TrialTasksLayout {
    static constexpr auto kLayout = "activity/TrialTasks";
    List* tasks;
    void bind(Binder& b) { b("ListView_2", tasks); }
};

class HeroTrialTaskView : public BaseTip {
public:
    HeroTrialTaskView() : tasks_(*load<TrialTasksLayout>().tasks) {
        tasks_.on_claim(JexMsgActHeroTrialTaskGetMsg::kId,
                        [](int32_t id) { JexSendMsgToS(JexMsgActHeroTrialTaskGetMsg{id}); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_TRIAL_ID) updateView();
        });
        on_message(*this, [this](const JexMsgActHeroTrialTaskGetMsgAck& taken) {
            if (taken.mRet == 0) tasks_.set_state(taken.mID, Claim::Taken);
        });
        updateView();
        JexSendMsgToS(JexMsgActHeroTrialTaskDataMsg{});
    }

private:
    void updateView() {
        if (!celebration().getKFQDData()) return;
        std::vector<Tier> tasks;
        for (const ActCsvChallengeTask* row : get_act_challenge_data(celebration().getKFActMonth())) {
            tasks.push_back({.id = row->mID,
                             .title = "{0xFFE9A8" + row->mName + "}  " + row->mText,
                             .rewards = as_rewards(row->mReward),
                             .state = claim_of(celebration().trial_tasks().of(row->mID).mState)});
        }
        std::ranges::sort(tasks, {}, &Tier::id);
        tasks_.show(std::move(tasks));
    }

    TierList tasks_;
};

}  // namespace

Owned<Node> make_trial_gift_view(const ActCsvHeroTrial& trial) { return make_node<HeroTrialGiftView>(trial); }
Owned<Node> make_trial_reward_view() { return make_node<HeroTrialRewardView>(); }
Owned<Node> make_trial_task_view() { return make_node<HeroTrialTaskView>(); }
