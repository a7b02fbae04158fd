#include <array>

#include "common/cells/flights.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/hub/red_dot.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "instances/copy_view.h"
#include "instances/land_model.h"
#include "instances/rules.h"
#include "instances/windows.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/daily_battles.h"
#include "purchase/privileges.h"
#include "tables/constant.h"
#include "tables/instances/ids.h"

namespace {

int64_t sweep_price() { return static_cast<int64_t>(get_const_value2(TRIAL_PROP)); }
bool sweeps_by_privilege() { return !can_buy_tq_gift(prisup_crd_gift_id); }

struct StageRow {
    static constexpr auto kTemplate = "Panel_contentItem";
    Label *level, *tips, *price;
    Widget *recommend, *cost;
    RewardRow* rewards;
    Button* button;
    void bind(Binder& b) {
        b("Label_level", level)("Label_tips", tips)("Label_diamondNum", price)("Image_recommend", recommend)(
            "Panel_cost", cost);
        b("rewards", rewards)("Button_challenge", button);
    }
    void show(const DailyCsvTrial& stage, TrialRow state, SweepsLeft left);
};

std::string stage_button_words(TrialRow state, SweepsLeft left) {
    if (state == TrialRow::Fight) return get_game_text(28001005, "挑战");
    if (state > TrialRow::Fight) return get_game_text(28001006, "未开启");
    if (left.free) return get_game_text(1269, "扫荡");
    return left.count == 0 ? "已扫荡" : sweeps_by_privilege() ? "特权免费" : "";
}

void StageRow::show(const DailyCsvTrial& stage, TrialRow state, SweepsLeft left) {
    level->set_text(format_game_text(1268, "第%d关", {stage.mTrialNum}));
    rewards->show(stage.mClearanceReward);
    recommend->set_visible(state == TrialRow::Fight);
    tips->set_text(state == TrialRow::Waiting  ? get_game_text(28001003, "通关上一关解锁")
                   : state == TrialRow::Locked ? format_game_text(28001004, "通关%d关后开启", {stage.mUnlockLv})
                                               : "");
    tips->set_visible(state > TrialRow::Fight);
    const std::string words = stage_button_words(state, left);
    const bool active = state == TrialRow::Fight || (state == TrialRow::Sweep && left.count > 0);
    button->set_picture(find_picture(state == TrialRow::Fight ? "kit/button_orange.png" : "kit/button_blue.png"), {},
                        find_picture("kit/button_grey.png"));
    button->set_title(words);
    button->set_dimmed(!active);
    cost->set_visible(words.empty());
    price->set_text(std::to_string(sweep_price()));
}

struct TrialTab {
    Widget *panel, *flag;
    Image *place, *name;
    void bind(Binder& b) { b("", panel)("Image_battleFlag", flag)("Image_11", place)("Image_9", name); }

    void show(size_t number, bool chosen) {
        flag->set_visible(chosen);
        place->set_opacity(chosen ? 1 : 0.6f);
        name->set_picture(format_text(chosen ? "trial/sl_fb_font%0.2d_on.png" : "trial/sl_fb_font%0.2d.png", {number}));
    }
};

struct TrialLayout {
    static constexpr auto kLayout = "instances/DailyTrial";
    std::array<TrialTab, std::size(kTrials)> tabs;
    Label *title, *left;
    Button* help;
    Widget* area;
    void bind(Binder& b) {
        for (size_t i = 0; i < tabs.size(); ++i) b("tab_" + std::to_string(i + 1), tabs[i]);
        b("txt_title", title)("Label_6", left)("btn_help", help)("ListView_content", area);
    }
};

/// Four ladders of stages. The next one is fought, and the last one won can be swept a few times a day.
class DailyTrial : public CopyView {
public:
    DailyTrial();

private:
    void choose(int32_t trial);
    void show_stages();
    void touch(const DailyCsvTrial& stage);
    void show_gems_fast_bat(const DailyCsvTrial& stage);
    void let_rewards_fly(int32_t stage);
    StructTrialInfo record() const {
        const StructTrialInfo* known = land_model().trial(chosen_);
        return known ? *known : StructTrialInfo{};
    }
    TrialRow state_of(const DailyCsvTrial& stage) const {
        return trial_row_state(stage, record().mPassStage, get_battle_bag().get_main_cur_wave());
    }

    TrialLayout ui_;
    TableView* table_;
    int32_t chosen_ = 0;
    int32_t led_to_ = -1;                       // the stage where he goes on; from there he may look around
    std::vector<const DailyCsvTrial*> stages_;  // none while its record hasn't come
};

DailyTrial::DailyTrial() : ui_(load<TrialLayout>()) {
    ui_.title->set_text(instance_name(SID_TEST));
    ui_.help->on_click([] { openRuleDescView(SID_TEST); });
    table_ = &add_row_table<StageRow>(*ui_.area, [this](StageRow& row, int index) {
        const DailyCsvTrial& stage = *stages_[static_cast<size_t>(index)];
        row.show(stage, state_of(stage), sweeps_left(record().mMopTime));
        row.button->on_click([this, &stage] { touch(stage); });
    });
    for (size_t i = 0; i < ui_.tabs.size(); ++i) {
        update_red_func2(*ui_.tabs[i].panel, RID_MRSL_401001, kTrials[i]);
        ui_.tabs[i].panel->on_click([this, trial = kTrials[i]] {
            if (trial == chosen_ || !land_model().trial(trial)) return;
            choose(trial);
            setRedDotStateEx(RID_MRSL_401001, false, trial);
        });
    }
    choose(kTrials[0]);
    listen(LAND_UPDATE, [this](int32_t what) {
        if (what == SID_TEST) show_stages();
    });
    listen(EVN_MALL_RED, [this] { table_->refill(); });  // the privilege sweeps for free
    on_message(*this, [this](const JexGetDailyTrialMsgAck&) {
        after(0.1, [this] { setRedDotStateEx(RID_MRSL_401001, false, chosen_); });
    });
    on_message(*this, [this](const JexTrialMopMsgAck& reply) {
        if (reply.mRet != 0) return show_pop_tips("扫荡失败了");
        if (reply.mTrialID == chosen_) let_rewards_fly(reply.mState);
    });
    on_message(*this, [](const JexTrialChallengeMsgAck& result) {
        if (result.mRet != 0) show_pop_tips("挑战失败了");
    });
    JexSendMsgToS(JexGetDailyTrialMsg{});
}

void DailyTrial::choose(int32_t trial) {
    chosen_ = trial;
    led_to_ = -1;
    for (size_t i = 0; i < ui_.tabs.size(); ++i) ui_.tabs[i].show(i + 1, kTrials[i] == trial);
    show_stages();
}

void DailyTrial::show_stages() {
    if (!land_model().trial(chosen_)) return;
    const SweepsLeft left = sweeps_left(record().mMopTime);
    ui_.left->set_text(format_game_text(left.free ? 1265 : 1266, "剩余免费扫荡次数：%d", {left.count}));
    stages_ = get_daily_trial_type_table(chosen_);
    table_->updateView(static_cast<int>(stages_.size()));
    const int32_t next = record().mPassStage;
    if (std::exchange(led_to_, next) != next) table_->jumpToIndex(next);
}

void DailyTrial::touch(const DailyCsvTrial& stage) {
    if (state_of(stage) == TrialRow::Sweep) return show_gems_fast_bat(stage);
    if (state_of(stage) != TrialRow::Fight) return;
    fight({.mCopyID = stage.mScriptId,
           .mStageID = stage.mTrialNum,
           .mAtrCoef = stage.mCopyDiff,
           .mBatDesc = instance_name(chosen_) + format_game_text(1268, "第%d关", {stage.mTrialNum})},
          "trial/");
}

void DailyTrial::show_gems_fast_bat(const DailyCsvTrial& stage) {
    const SweepsLeft left = sweeps_left(record().mMopTime);
    const auto sweep = [request = JexTrialMopMsg{stage.mTrialType, stage.mTrialNum}] {
        if (begin_for_all(JexTrialMopMsg::kId)) JexSendMsgToS(request);
    };
    if (left.count < 1) return show_tips_pop(1267, "今日扫荡次数已达上限");
    if (left.free || sweeps_by_privilege()) return sweep();
    if (get_battle_bag().get_my_unique_item(get_const_whole(TRIAL_PROP)) < sweep_price()) {
        return show_tips_pop(46000001, "道具不足");
    }
    ask_to_buy_try("KEY_2001", format_game_text(28001008, "是否花费%d钻石购买一次挑战？", {sweep_price()}), sweep);
}

void DailyTrial::let_rewards_fly(int32_t stage) {
    const auto index = std::ranges::find(stages_, stage, &DailyCsvTrial::mTrialNum) - stages_.begin();
    auto* row = static_cast<RowNode<StageRow>*>(table_->cellAtIndex(static_cast<int>(index)));
    for (int i = 0; row && i < 2; ++i) {
        if (const auto* cell = dynamic_cast<ItemNode*>(row->row.rewards->cell(i))) show_pickup_gold_atlas(*cell);
    }
}

}  // namespace

void open_daily_trial() { open_one<DailyTrial>(); }
