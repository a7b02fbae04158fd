#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/hub/campaign_tab.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "engine/touch_catcher.h"
#include "protocol/journey.h"
#include "tables/item.h"
#include "tasks/journey.h"
#include "tasks/journey_views.h"

namespace {

struct MissionCell {
    static constexpr auto kTemplate = "base";
    Widget* whole;
    ItemNode* reward;
    Label *title, *text, *count;
    Node *way, *lock, *light;
    Progress* bar;
    ClaimButton* button;
    void bind(Binder& b) {
        b("itmIcn", reward)("title", title)("desc", text)("progs", way)("curProg", bar)("txtProg", count);
        b("lock", lock)("light", light)("btn", button).self(whole);
    }

    void show(const TaskZhXCsvG& task, AdventureState chapter) {
        const TaskZhXCsvM& mission = *task.get_task_mission();
        const ItemCount item = task.get_task_first_item();
        whole->set_tag(task.mGuideID);
        reward->updateView({item.mCfgID, item.mCount});
        reward->isCanClick(true);
        title->set_text(mission.mMiTitle);
        text->set_text(mission.mMisDesc);
        const bool locked = chapter == ADV_STA_LOCKED;
        lock->set_visible(locked);
        way->set_visible(!locked);
        button->set_visible(!locked);
        if (!locked) show_progress(get_adventure_model().get_chapter_task_inf(task), mission.mMisPara, chapter);
    }

    void show_progress(const TaskProgress& entry, int64_t target, AdventureState chapter) {
        const int64_t shown = chapter == ADV_STA_TOUCHED ? target : std::min(entry.mProgress, target);
        bar->set_percent(100.f * static_cast<float>(shown) / static_cast<float>(target));
        count->set_text(format_text("%d/%d", {shown, target}));
        button->show(claim_of(entry.mState, true));
        light->set_visible(entry.mState == REWARD_READY);
        for (Node* part : std::initializer_list<Node*>{reward, way, title, text}) {
            part->set_cascade_opacity(true);
            part->set_opacity(entry.mState == REWARD_TAKEN ? 0.6f : 1);
        }
    }
};

struct JourneyLayout {
    static constexpr auto kLayout = "tasks/TaskZhuXian";
    Widget *mask, *swipe;
    Node* window;
    Button *left, *right;
    Label *number, *name, *hint;
    Image* icon;
    RichText* story;
    RewardRow* rewards;
    ClaimButton* claim;
    List* tasks;
    void bind(Binder& b) {
        b("shade", mask)("titelfrm", window)("leftBtn", left)("rightBtn", right)("conBkg", swipe);
        b("number", number)("item/name", name)("icons", icon)("story", story)("rewards", rewards);
        b("pickbtn", claim)("lckTip", hint)("itmlst", tasks).row<MissionCell>();
    }
};

class TaskAdvenUI : public QVBaseUI {
public:
    TaskAdvenUI();
    void onEnter() override { expend_adventure_layer(); }
    void onClose() override;

private:
    void switch_chapter_page(bool next);
    void ref_chapter_view_contents();
    void show_chapter_reward(const TaskZhXCsvC& chapter);
    void add_task(const TaskZhXCsvG& task, AdventureState chapter);
    void expend_adventure_layer();
    Vec2 bar_place() const;

    JourneyLayout ui_;
    TaskAdvenCtrl& mAdvenCtrl = get_adventure_model();
    int32_t chapter_ = 0;  // on the page
};

TaskAdvenUI::TaskAdvenUI() : ui_(load<JourneyLayout>()) {
    constexpr float kLeastSwipe = 30;
    set_name("TaskAdvenUI");
    ui_.mask->on_click([this] { onClose(); });
    ui_.left->on_click([this] { switch_chapter_page(false); });
    ui_.right->on_click([this] { switch_chapter_page(true); });
    ui_.swipe->on_touch([this](const Touch& touch) {
        const float way = from_world(touch.now).x - from_world(touch.start).x;
        if (touch.phase == TouchPhase::Ended && std::abs(way) >= kLeastSwipe) switch_chapter_page(way < 0);
    });
    listen(JOURNEY_PUSHED, [this](bool followed) {
        if (followed || chapter_ == mAdvenCtrl.get_run_chapter_id()) ref_chapter_view_contents();
    });
    ref_chapter_view_contents();
}

// The page ------------------------------------------------------------------------------------------------------------

void TaskAdvenUI::switch_chapter_page(bool next) {
    if (mAdvenCtrl.switch_chapter_show(next) > 0) ref_chapter_view_contents();
}

void TaskAdvenUI::ref_chapter_view_contents() {
    const int32_t shown = mAdvenCtrl.get_chapter_show();
    ui_.left->set_visible(shown > 1);
    ui_.right->set_visible(shown < get_last_chapter_id());
    const TaskZhXCsvC* chapter = get_adventure_chapter_data(shown);
    if (!chapter) return;
    const Vec2 offset = std::exchange(chapter_, shown) == shown ? ui_.tasks->offset() : Vec2{};
    ui_.number->set_text(format_game_text(2300, "第%d章", {shown}));
    ui_.name->set_text(chapter->mChTitle);
    ui_.icon->set_picture(chapter->get_chapter_icon());
    make_rich_text(*ui_.story, chapter->mChapTxt, 32, theme_color("sand"));
    show_chapter_reward(*chapter);

    const auto& tasks = chapter->get_chapter_task_arry();
    ui_.tasks->clear();
    ui_.tasks->set_bounce(tasks.size() > 4);
    for (const TaskZhXCsvG* task : tasks) add_task(*task, mAdvenCtrl.get_chapter_sta(*chapter));
    ui_.tasks->scroll_to(offset, 0);
}

void TaskAdvenUI::show_chapter_reward(const TaskZhXCsvC& chapter) {
    std::vector<ItemCount> rewards = chapter.mRewards;
    std::erase_if(rewards, [](const ItemCount& reward) { return !get_item_of(reward.mCfgID); });
    ui_.rewards->show(rewards);

    const AdventureState state = mAdvenCtrl.get_chapter_sta(chapter);
    const bool earned = state == ADV_STA_COMPLETED || state == ADV_STA_TOUCHED;
    ui_.hint->set_visible(!earned);
    ui_.claim->set_visible(earned);
    ui_.claim->show(state == ADV_STA_COMPLETED ? Claim::Ready : Claim::Taken);
    ui_.claim->on_claim(AdvnMsgCSPick::kId, [this] {
        const TaskZhXCsvC* claimed = get_adventure_chapter_data(chapter_);
        if (claimed && !mAdvenCtrl.pickup_chapter_prize(*claimed)) {
            show_tips_pop(2297, "任务奖励全部领取后方可获得阶段奖励");
        }
    });
}

void TaskAdvenUI::add_task(const TaskZhXCsvG& task, AdventureState chapter) {
    MissionCell& cell = ui_.tasks->add_row<MissionCell>();
    cell.show(task, chapter);
    cell.button->on_claim(AdvnMsgCSPick::kId, [this, task] { mAdvenCtrl.pickup_chapter_task_prize(task); });
    cell.button->on_go([this, task] {
        go_to_model(task);
        remove();
        events().raise(EVN_ADVEN_ENTRY);
    });
}

// Coming and going ----------------------------------------------------------------------------------------------------

Vec2 TaskAdvenUI::bar_place() const {
    const CampaignTab* campaign = get_auto_battle_scene();
    if (!campaign) return ui_.window->position();
    const Node& layer = get_dororu_scene()->layer(Layer::Main);
    return ui_.window->parent()->from_world(layer.to_world(campaign->get_adventure_entry_wpos()));
}

void TaskAdvenUI::expend_adventure_layer() {
    const Vec2 home = ui_.window->position();
    ui_.mask->set_opacity(0);
    ui_.window->set_scale(0.001f);
    ui_.window->set_position(bar_place());
    ui_.window->run(
        sequence({parallel({scale_to(0.15, 1), move_to(0.15, home)}), call([this] { ui_.mask->set_opacity(1); })}));
}

void TaskAdvenUI::onClose() {
    events().raise(EVN_ADVEN_ENTRY);
    ui_.mask->set_visible(false);
    add(make_node<TouchCatcher>(), 1000);
    ui_.window->stop_actions();
    ui_.window->run(
        sequence({parallel({scale_to(0.15, 0.001f), move_to(0.18, bar_place())}), call([this] { remove(); })}));
}

}  // namespace

void createTaskAdventureUI(int32_t chapter) {
    get_adventure_model().show_chapter(chapter);
    open_one<TaskAdvenUI>();
}
