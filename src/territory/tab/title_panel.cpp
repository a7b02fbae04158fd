// The peerage: the ladder of titles with their privileges, the daily reward, and the tasks that lead a step higher.

#include <algorithm>

#include "app/effects.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/kit/locks.h"
#include "common/kit/request_button.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "engine/theme.h"
#include "net/login_inf.h"
#include "territory/tab/own_title.h"
#include "territory/tab/title_rules.h"
#include "territory/windows.h"

namespace {

struct PrivilegeRow {
    static constexpr auto kTemplate = "Panel_titleItem";
    Image* flag;
    Label *words, *value;
    void bind(Binder& b) { b("Image_newFlag", flag)("Label_add", words)("Label_addValue", value); }

    void show(const TitlePrivilege& privilege) {
        using enum TitlePrivilege::Is;
        const Color plain = theme_color(privilege.is == Locked ? "grey" : "paper"), green = Color::hex(0x2BD71E);
        flag->set_picture(privilege.is == New      ? "land/common/xin.png"
                          : privilege.is == Locked ? "land/common/jwjj04.png"
                                                   : "land/common/jwjj05.png");
        words->set_text(privilege.row->mPrivilegeDesc);
        words->set_color(privilege.is == New ? green : plain);
        value->set_text("+" + privilege.row->showPara());
        value->set_color(privilege.is == New || privilege.is == Raised ? green : plain);
    }
};

struct NextPrivilegeRow {
    static constexpr auto kTemplate = "Panel_nextItem";
    Node *old_flag, *new_flag;
    Label* words;
    void bind(Binder& b) { b("Image_oldFlag", old_flag)("Label_new", new_flag)("Label_add", words); }

    void show(const TitlePrivilege& privilege) {
        words->set_text(privilege.row->mPrivilegeDesc + "+" + privilege.row->showPara());
        if (privilege.is == TitlePrivilege::Locked) words->set_color(theme_color("grey"));
        new_flag->set_visible(privilege.is == TitlePrivilege::New);
        old_flag->set_visible(privilege.is != TitlePrivilege::New);
    }
};

struct TitleTaskRow {
    static constexpr auto kTemplate = "Panel_taskItem";
    Widget* row;
    Node* stripe;
    Label *words, *count;
    Progress* bar;
    Button* finish;
    void bind(Binder& b) {
        b.self(row)("Image_di", stripe)("Label_taskDesc", words)("Label_num", count);
        b("ProgressBar_80", bar)("Button_unFinish", finish);
    }

    /// Whether it waits to be completed.
    bool show(const TitleTask& task, const JXLandTTaskCsv& asked) {
        const bool done = task.mState == 1, waits = is_ready(task);
        words->set_text(asked.mTaskDes);
        count->set_text(format_text("%d/%d", {task.mValue, asked.target()}));
        bar->set_percent(100 * static_cast<float>(task.mValue) /
                         static_cast<float>(std::max<int64_t>(asked.target(), 1)));
        finish->set_picture(waits ? "A01Btns/button_4_1.png" : "A01Btns/button_4_4.png");
        finish->set_title(done    ? get_game_text(1906, "已完成")
                          : waits ? get_game_text("Oth101", "完成")
                                  : get_game_text(1907, "未完成"));
        finish->set_touch_enabled(waits);
        if (done) set_Opacity_Ex(*row, 128);
        return waits;
    }
};

struct RisenRow {
    static constexpr auto kTemplate = "Panel_upItem";
    Label *words, *before, *now;
    void bind(Binder& b) { b("Label_taskDesc", words)("Label_perValue", before)("Label_curValue", now); }
};

struct CeremonyLayout {
    static constexpr auto kLayout = "territory/LandTitleUp";
    Image* badge;
    Label* name;
    List* changes;
    RewardRow* rewards;
    void bind(Binder& b) {
        b("Image_title", badge)("Label_titleName", name)("ListView_27_0", changes)("rewards", rewards).row<RisenRow>();
    }
};

/// The new title shines, with what it changes and what it brings.
class TitleCeremony : public BaseTip {
public:
    explicit TitleCeremony(const JXLandTitleCsv& title) {
        const auto ui = load<CeremonyLayout>();
        set_name("Image_bg2");
        lock_world_touch(2);
        ui.badge->set_picture(title.picture());
        ui.badge->run(sequence({scale_to(0, 2.5f), ease_back_out(scale_to(0.45, 1))}));
        ui.name->set_text(title.mNobilityNa);
        const JXLandTitleCsv* before = get_land_title_data(title.mNobilityId - 1);
        if (!before) return;
        for (const TitlePrivilege& privilege : list_privileges(title, before)) {
            if (privilege.is == TitlePrivilege::Locked) continue;
            const JXPrerogativeCsv* old = before->get_privilege_cfg(privilege.row->mPrivilegeGroup);
            auto& row = ui.changes->add_row<RisenRow>();
            row.words->set_text(privilege.row->mPrivilegeDesc);
            row.before->set_text(old ? old->showPara() : "0");
            row.now->set_text(privilege.row->showPara());
            if (row.now->text() == row.before->text()) row.now->set_color(theme_color("paper"));
        }
        ui.rewards->show(title.mNobilityReward);
    }
};

struct TitleLayout {
    static constexpr auto kLayout = "territory/LandTitle";
    Widget *ground, *next_panel;
    Node *task_panel, *max_panel;
    Image *badge, *goal_badge;
    Label *name, *next_name, *tasks_left, *current, *goal_name, *tip;
    List *privileges, *next_privileges, *tasks;
    RewardRow *daily, *next_daily;
    Button *left, *right, *claim, *rise;
    void bind(Binder& b) {
        b("Image_bg", ground)("Button_left", left)("Button_right", right);
        b("Image_title", badge)("Panel_title/Label_titleName", name)("Panel_title/ListView_27", privileges);
        b("Panel_next", next_panel)("Label_nextName", next_name)("ListView_next", next_privileges);
        b("Panel_next/ListView_91", next_daily)("Panel_affair/ListView_91", daily)("Button_get", claim);
        b("Panel_task", task_panel)("Panel_task/Label_affair", tasks_left)("Panel_task/ListView_27", tasks);
        b("Panel_max", max_panel)("Panel_max/Label_affair", current)("Image_titleMax", goal_badge);
        b("Panel_max/Label_titleName", goal_name)("Label_titleTips", tip)("Button_up", rise);
        b.row<PrivilegeRow>().row<NextPrivilegeRow>().row<TitleTaskRow>();
    }
};

class LordTitle : public QVBaseUI {
public:
    LordTitle();

private:
    void look_again();
    void send(LandTitleOp what, int32_t task = 0) { asks_.send(JxLandTitleOpMsg{get_role_id(), what, task}); }
    void show_title(int32_t id);
    void show_next(const JXLandTitleCsv& title, const JXLandTitleCsv& next);
    void show_way_up(const JXLandTitleCsv& title, const JXLandTitleCsv* next);
    void show_claim();

    TitleLayout ui_;
    int32_t own_id_ = 0, curShowId = 0;
    RequestButton asks_{{ui_.rise}};
};

LordTitle::LordTitle() : ui_(load<TitleLayout>()) {
    ui_.badge->on_click(
        [this] { ui_.next_panel->set_visible(!ui_.next_panel->visible() && get_land_title_data(curShowId + 1)); });
    for (Widget* closes : {ui_.ground, ui_.next_panel})
        closes->on_click([this] { ui_.next_panel->set_visible(false); });
    ui_.left->on_click([this] { show_title(curShowId - 1); });
    ui_.right->on_click([this] { show_title(curShowId + 1); });
    ui_.claim->on_click([this] { send(TITLE_DAILY); });
    ui_.rise->on_click([this] { send(TITLE_RAISE); });
    listen(EVN_OWN_TITLE, [this] { look_again(); });
    show_title(get_pri_cfg_param().first);
    if (own_title()) look_again();
    JexSendMsgToS(JxGetTitleInfoMsg{get_role_id()});
    add_mask_touch();
    onActionScale();
}

void LordTitle::look_again() {
    const int32_t before = std::exchange(own_id_, own_title()->mTitleId);
    if (const JXLandTitleCsv* of_today = get_land_title_data(own_title()->mDailyLv))
        ui_.daily->show(of_today->daily_items());
    show_title(own_id_ == before ? curShowId : own_id_);
    const JXLandTitleCsv* title = get_land_title_data(own_id_);
    if (before != 0 && before < own_id_ && title) add_to_main_center(make_node<TitleCeremony>(*title));
}

void LordTitle::show_title(int32_t id) {
    const JXLandTitleCsv *title = get_land_title_data(id), *next = get_land_title_data(id + 1);
    if (!title) return;
    curShowId = id;
    ui_.badge->set_picture(title->picture());
    ui_.name->set_text(title->mNobilityNa);
    ui_.privileges->clear();
    for (const TitlePrivilege& privilege : list_privileges(*title, get_land_title_data(id - 1)))
        ui_.privileges->add_row<PrivilegeRow>().show(privilege);
    if (next) {
        show_next(*title, *next);
    } else {
        ui_.next_panel->set_visible(false);
    }
    show_way_up(*title, next);
    show_claim();
    const auto [lowest, highest] = get_pri_cfg_param();
    ui_.left->set_visible(id > lowest);
    ui_.right->set_visible(id < highest);
}

void LordTitle::show_next(const JXLandTitleCsv& title, const JXLandTitleCsv& next) {
    ui_.next_name->set_text(format_game_text(1892, "下一爵位：%s", {next.mNobilityNa}));
    ui_.next_privileges->clear();
    for (const TitlePrivilege& privilege : list_privileges(next, &title))
        ui_.next_privileges->add_row<NextPrivilegeRow>().show(privilege);
    ui_.next_daily->show(next.daily_items());
}

void LordTitle::show_way_up(const JXLandTitleCsv& title, const JXLandTitleCsv* next) {
    const std::vector<TitleTask> tasks =
        next ? list_title_tasks(*next, own_title() ? own_title()->mTaskProList : std::vector<TitleTask>{})
             : std::vector<TitleTask>{};
    const auto unfinished = std::ranges::count_if(tasks, [](const TitleTask& task) { return task.mState <= 0; });
    ui_.task_panel->set_visible(unfinished > 0);
    ui_.max_panel->set_visible(unfinished == 0);

    ui_.tasks_left->set_text(format_game_text(1893, "剩余爵位任务数量：%d个", {unfinished}));
    ui_.tasks->clear();
    for (const TitleTask& task : tasks) {
        const JXLandTTaskCsv* asked = get_land_title_task_data(task.mTaskId);
        if (!asked) continue;
        auto& row = ui_.tasks->add_row<TitleTaskRow>();
        row.stripe->set_visible(ui_.tasks->count() % 2 == 1);
        if (row.show(task, *asked)) row.finish->on_click([this, id = task.mTaskId] { send(TITLE_TASK, id); });
    }

    ui_.current->set_text(format_game_text(1894, "当前爵位：%s", {title.mNobilityNa}));
    ui_.goal_badge->set_picture((next ? *next : title).picture());
    ui_.goal_name->set_text((next ? *next : title).mNobilityNa);
    // The button raises the player's own title, whichever is looked at.
    ui_.rise->set_visible(next && own_title() && own_title()->mTitleId == title.mNobilityId);
    ui_.tip->set_text(next ? get_game_text(1980, "已完成所有任务，可以晋升下一级")
                           : get_game_text(1981, "已完成所有任务，已达到最高爵位"));
}

void LordTitle::show_claim() {
    const bool waits = own_title() && own_title()->mDailyRwd == 0;
    ui_.claim->set_visible(own_title() && own_title()->mTitleId == curShowId);
    ui_.claim->set_touch_enabled(waits);
    ui_.claim->set_grey(!waits);
    ui_.daily->set_state(own_title() && !waits ? NS_GOT : NS_NORMAL);
}

}  // namespace

void create_lord_title() { add_to_main_center(make_node<LordTitle>()); }
