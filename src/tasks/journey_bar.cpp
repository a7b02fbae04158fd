#include "app/view.h"
#include "base/game_text.h"
#include "common/kit/request_button.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/journey.h"
#include "tasks/journey.h"
#include "tasks/journey_views.h"

namespace {

struct JourneyBarLayout {
    static constexpr auto kLayout = "tasks/TaskQvBTN";
    Button *open, *act;
    Node *red, *hint;
    Label *title, *progress, *text;
    void bind(Binder& b) {
        b("Open", open)("OptBtn", act)("redtip", red)("lqND", hint)("title", title)("prog", progress)("desc", text);
    }
};

class QvAdvenEntry : public BaseNode {
public:
    QvAdvenEntry() : ui_(load<JourneyBarLayout>(Fit::Own)) {
        set_name("TaskAdven");
        set_anchor({});
        set_visible(false);
        ui_.open->on_click([this] { open_window(); });
        ui_.act->on_click([this] { on_click_chap_task(); });
        listen(EVN_ADVEN_ENTRY, [this] { update_adventure_entry(); });
        listen(MAIN_STATE_UPDATE, [this] { update_adventure_entry(); });
    }

    void onEnter() override { update_adventure_entry(); }  // the server may have spoken before the tab was made

private:
    void open_window() const { createTaskAdventureUI(journey_.get_run_chapter_id()); }

    void update_adventure_entry() {
        constexpr int32_t kShownFrom = 10;  // stage
        const TaskZhXCsvC* chapter = journey_.get_run_adventure();
        if (!journey_.is_told() || !chapter || get_battle_bag().get_main_cur_wave() < kShownFrom) return;
        const TaskZhXCsvG* task = journey_.get_chapter_opt_task();
        if (task) {
            offer(*task);
        } else {
            offer(*chapter);
        }
        ui_.open->set_picture(chapter->get_chapter_icon());
        ui_.red->set_visible(journey_.has_pickup_prize());
        set_visible(true);
    }

    /// Green goes by the count, a touch by the server's word.
    void offer(const TaskZhXCsvG& task) {
        const TaskZhXCsvM& mission = *task.get_task_mission();
        const int64_t progress = journey_.get_chapter_task_inf(task).mProgress;
        const bool done = progress >= mission.mMisPara;
        show(mission.mMiTitle,
             done ? "(" + get_game_text(61000011, "可领取") + ")" : format_text("%d/%d", {progress, mission.mMisPara}),
             mission.mMisDesc, done);
    }

    void offer(const TaskZhXCsvC& chapter) {
        const bool over = journey_.get_chapter_sta(chapter) == ADV_STA_TOUCHED;
        show(format_game_text(2300, "第%d章", {chapter.mChapter}), "",
             over ? get_game_text(1901, "已领取") : get_game_text(2299, "领取章节奖励"), !over);
    }

    void show(std::string_view title, std::string_view progress, std::string_view text, bool invites) {
        const Color green = theme_text("good").color;
        ui_.title->set_text(title);
        ui_.progress->set_text(progress);
        ui_.progress->set_color(invites ? green : theme_color("sun"));
        ui_.text->set_text(text);
        ui_.text->set_color(invites ? green : theme_color("white"));
        ui_.hint->set_visible(invites);
    }

    void on_click_chap_task() {
        const TaskZhXCsvG* task = journey_.get_chapter_opt_task();
        const RewardState state = task ? journey_.get_chapter_task_inf(*task).mState : REWARD_TAKEN;
        if (state == REWARD_NOT_YET) return go_to_model(*task);
        if (state != REWARD_READY) return open_window();
        if (!claim_.begin(AdvnMsgCSPick::kId)) return;
        Skeleton& flash = ui_.act->add(make_skeleton("atlres/uiskle/zhanli"));
        flash.set_position({ui_.act->size().w / 2, ui_.act->size().h / 2});
        flash.setAnimation(0, "saoguang", false);
        flash.remove_at_end();
        journey_.pickup_chapter_task_prize(*task);
    }

    JourneyBarLayout ui_;
    const TaskAdvenCtrl& journey_ = get_adventure_model();
    RequestButton claim_{{ui_.act}};
};

}  // namespace

Owned<Widget> create_adventure_entry() { return make_node<QvAdvenEntry>(); }
