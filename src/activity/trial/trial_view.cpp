#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/kit/event_time.h"
#include "activity/kit/hero_model.h"
#include "activity/kit/news.h"
#include "activity/trial/windows.h"
#include "activity/window/activity_window.h"
#include "base/numbers.h"
#include "battle/course/entry.h"
#include "common/cells/reward_row.h"
#include "common/hub/red_dot.h"
#include "common/kit/text_entry.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "protocol/ranking.h"
#include "ranking/ranking.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"

namespace {

std::string damage_text(int64_t damage) { return get_num_show_by_type(static_cast<double>(damage), NUM_SHOW_TYPE8); }

struct TrialPlace {
    Label *name, *damage;
    void bind(Binder& b) { b("Label_info", name)("Label_info2", damage); }
};

/// The level that the player's best damage has reached, and what it pays.
struct TrialLevelPanel {
    Widget *untried, *tried, *next;
    Label *best, *level, *next_damage, *next_level;
    RewardRow* rewards;
    void bind(Binder& b) {
        b("Image_log", untried)("tried", tried)("Label_max", best)("Label_grade", level)("ListView", rewards);
        b("next", next)("Label_2", next_damage)("Label_4", next_level);
    }

    void show(int32_t period, int64_t damage) const {
        untried->set_visible(damage <= 0);
        tried->set_visible(damage > 0);
        const int32_t reached = getHeroTrialLevel(period, damage);
        best->set_text(format_game_text(1611, "最高伤害 %s", {damage_text(damage)}));
        level->set_text(format_game_text(1610, "等级%d", {reached}));
        const ActCsvHeroTrialReward* own = get_hero_trial_reward(period, reached);
        rewards->show(own && damage > 0 ? own->mReward : std::vector<ItemCount>());
        const ActCsvHeroTrialReward* above = get_hero_trial_reward(period, reached + 1);
        next->set_visible(above);
        if (!above) return;
        next_damage->set_text(std::to_string(above->mDamage));
        next_level->set_text(format_game_text(1610, "等级%d", {reached + 1}));
    }
};

struct TrialLayout {
    static constexpr auto kLayout = "activity/ActHeroUI";
    Node* stage;
    Image* hero_name;
    Label* time;
    Widget* board;
    std::array<TrialPlace, 3> places;
    TrialLevelPanel level;
    Button *rules, *rewards, *fight, *gift, *tasks;
    void bind(Binder& b) {
        b("Image_model", stage)("Image_name", hero_name)("Label_time", time)("Button_tip", rules)("panel_1", level);
        b("Button_rank", board)("Panel_heroInfo{n}", places);
        b("Button_reward", rewards)("Button_go", fight)("Button_gift", gift)("Button_task", tasks);
    }
};

const ActCsvHeroTrial* trial_of_today() {
    return celebration().getKFQDData() ? get_hero_trial_data(celebration().getKFActMonth()) : nullptr;
}

class HeroTrialView : public QVBaseUI {
public:
    HeroTrialView() : ui_(load<TrialLayout>()) {
        ui_.rules->on_click([] { openRuleDescView(ACT_TRIAL_ID); });
        ui_.board->on_click([] { createRackDetailUI(RANK_HERO_TRIAL); });
        ui_.fight->on_click([this] { fight(); });
        ui_.rewards->on_click([this] { pop_up(make_trial_reward_view()); });
        ui_.tasks->on_click([this] { pop_up(make_trial_task_view()); });
        ui_.gift->on_click([this] {
            if (const ActCsvHeroTrial* trial = trial_of_today()) gift_ = &pop_up(make_trial_gift_view(*trial));
        });
        update_red_func2(*ui_.fight, RID_ACT_602122);
        update_red_func2(*ui_.tasks, RID_ACT_602121);
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_TRIAL_ID || activity == SID_ACT_KFQD) updateView();
        });
        updateView();
        JexSendMsgToS(JexMsgActHeroTrialDataMsg{});
    }

private:
    Node& pop_up(Owned<Node> view) {
        if (popup_) popup_->remove();
        Node& shown = add(std::move(view), 1000);
        popup_ = &shown;
        return shown;
    }

    void updateView() {
        constexpr const char* kNames[] = {"activity/JC_SL_FYZ02.png", "activity/JC_SL_YZSHZ.png",
                                          "activity/JC_SL_JFYS.png"};
        const auto& data = celebration().getHeroTrialData();
        if (!celebration().getKFQDData() || !data) return;
        const int32_t period = celebration().getKFActMonth();
        const ActCsvHeroTrial* trial = trial_of_today();
        onHeroAnimation(*ui_.stage, trial ? trial->mHeroID : 0, 1.2f);
        ui_.hero_name->set_visible(has_celebration_art(period));
        if (has_celebration_art(period)) ui_.hero_name->set_picture(kNames[period - 1]);
        count_down_to_end(*ui_.time, celebration().end());
        show_board(data->mRankList);
        ui_.level.show(period, data->mDamage);

        const bool on_sale = trial && data->mGiftTimes < trial->mMaxNum;
        ui_.gift->set_visible(on_sale);
        if (!on_sale && gift_) gift_->remove();
    }

    void show_board(const std::vector<TrialRank>& best) {
        for (size_t i = 0; i < ui_.places.size(); ++i) {
            const bool taken = i < best.size();
            ui_.places[i].name->set_text(taken ? plain_line(best[i].mName) : " " + get_game_text(1889, "虚位以待"));
            ui_.places[i].damage->set_text(damage_text(taken ? best[i].mDamage : 0));
        }
    }

    /// Both windows make way for the battle, and are back below its result.
    void fight() {
        const ActCsvHeroTrial* trial = trial_of_today();
        if (!trial) return;
        QvBatArg battle = create_challenge_arg();
        battle.mBatDesc = "英雄试炼";
        battle.mStageID = 1;
        battle.mCopyID = trial->mCopyID;
        battle.mBossCfg = trial->mBossCFG;
        battle.mBehvCfg = trial->mBehvCFG;
        battle.mClockSec = trial->mClockSec;
        const auto come_back = [](auto&&...) {
            createActivityUI(SID_ACT_KFQD);
            createHeroTrialView();
        };
        if (!run_challenge_battle(std::move(battle), nullptr, come_back)) return;
        onClose();
        closeActivityUI();
    }

    TrialLayout ui_;
    Weak<> popup_, gift_;
};

}  // namespace

void createHeroTrialView() { open_one<HeroTrialView>(); }
