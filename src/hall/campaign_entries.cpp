#include "hall/campaign_entries.h"

#include "app/effects.h"
#include "app/layers.h"
#include "app/on_message.h"
#include "base/game_text.h"
#include "base/random.h"
#include "base/times.h"
#include "common/cells/flights.h"
#include "common/cells/item_cell.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/hub/tab_scene.h"
#include "common/kit/locks.h"
#include "common/kit/markup.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/theme.h"
#include "hall/offline_box.h"
#include "player/battle_bag.h"
#include "protocol/idle_reward.h"
#include "social/chat/chat_ctrl.h"
#include "tables/hall/ids.h"
#include "tables/module_rules.h"
#include "tables/social/ids.h"
#include "tables/task.h"
#include "tables/tasks/ids.h"
#include "tasks/journey_views.h"
#include "tasks/milestones.h"

void CampaignEntriesUi::bind(Binder& b) {
    b("btnJinB", btnJinB)("taskBtn", taskBtn)("btnGuajiFast", btnGuajiFast)("journey", journey);
    b("chatBtn", chatBtn)("chatAnim", chatAnim)("tipNode", tipNode);
    b("mainTaskBtn", mainTaskBtn)("GetAnim", GetAnim)("rewardIcon", rewardIcon)("richText", richText);
}

CampaignEntries::CampaignEntries(const CampaignEntriesUi& ui, TabScene& tab) : ui_(ui) {
    add_treasure(tab);

    const auto opens = [](Button* button, int32_t system) {
        button->on_click([system] { get_main_ctrl().onGoToMoudle(system); });
    };
    opens(ui_.chatBtn, C_CHAT_ID);
    ui_.chatBtn->listen(CHAT_UNREAD, [this] { updateChatBtnTips(); });
    opens(ui_.taskBtn, SID_TASK_ID);
    opens(ui_.btnGuajiFast, SID_FASTGUAJI);
    update_red_func2(*ui_.taskBtn, RID_TASK_700002);
    update_red_func2(*ui_.btnGuajiFast, RID_FAST_700001);

    adventure_ = &ui_.journey->add(create_adventure_entry());

    ui_.mainTaskBtn->on_click([] { createMainTaskView(); });
    ui_.rewardIcon->setOpacityAnimShow(false);
    ui_.mainTaskBtn->listen(MILESTONES_CHANGED, [this] { updateMainTaskBtn(); });
    Milestones::ask();
    update();
}

/// A hidden entry leaves no gap in its column: those above it move down.
void CampaignEntries::update() {
    choose_treasure();
    ui_.btnGuajiFast->set_visible(get_modoule_openSt(SID_FASTGUAJI));
    checkChatIsShow();
    updateMainTaskBtn();
}

Vec2 CampaignEntries::get_adventure_entry_wpos() const { return convert_to_main_space(*adventure_); }

// What idling has brought ---------------------------------------------------------------------------------------------

void CampaignEntries::add_treasure(TabScene& tab) {
    if (Owned<Skeleton> moving = NtfCreateAtlasOf("atlres/uiskle/jinbi_jianzhu")) {
        heap_ = mJinBAtl = &ui_.btnJinB->add(std::move(moving));
    } else {
        heap_ = &ui_.btnJinB->add(NtfCreateSprite("fx/treasure.png"));  // the rewards must stay within reach
        heap_->set_anchor({0.5f, 0.5f});
    }
    heap_->set_position({ui_.btnJinB->size().w / 2, ui_.btnJinB->size().h / 2 - 40});
    ui_.btnJinB->on_touch([this](const Touch& touch) {
        RunBTNClickAnima(*ui_.btnJinB, touch);
        if (touch.phase != TouchPhase::Ended) return;
        lock_world_touch(0.5);
        create_offline_box();
        JexSendMsgToS(GJMsgCSGet{});
    });
    tab.every(60, [this](double) { choose_treasure(); });
    on_message(tab, [this](const GJMsgSCGet&) { choose_treasure(); });  // the first news raises no event
}

/// The longer nobody has collected, the higher the heap.
void CampaignEntries::choose_treasure() {
    constexpr int kMinutes[] = {10, 30, 60, 180};
    const int64_t since = get_battle_bag().mZanTM;  // 0: not known yet
    const double idle = since == 0 ? 0 : static_cast<double>(get_local_time() - since) / 60;
    const auto heap = std::ranges::count_if(kMinutes, [idle](int minutes) { return idle > minutes; });
    const std::string name = "shine_gold" + std::to_string(heap);
    if (mJinBAtl && mJinBAtl->playing() != name) mJinBAtl->setAnimation(0, name, true);
}

void CampaignEntries::gather_gold(Vec2 world) {
    constexpr int kGulp = 1;
    Node& space = *ui_.btnJinB->parent();
    const Vec2 middle = space.from_world(heap_->parent()->to_world(heap_->position()));
    show_guaji_gold_drop(space.from_world(world), middle + Vec2{static_cast<float>(LCRandAB(-60, 40)), 0}, space);
    heap_->after(kFlight, [heap = heap_] {
        if (heap->runs_action(kGulp)) return;
        heap->run(sequence({scale_to(0.08, Vec2{1.08f, 0.94f}), ease_back_out(scale_to(0.3, 1))}), kGulp);
    });
}

// Chat ----------------------------------------------------------------------------------------------------------------

void CampaignEntries::checkChatIsShow() {
    ui_.chatBtn->set_visible(get_modoule_ShowSt(C_CHAT_ID));
    updateChatBtnTips();
}

void CampaignEntries::updateChatBtnTips() {
    const bool unread = get_modoule_openSt(C_CHAT_ID) && get_chat_ctrl().has_unread();
    ui_.chatAnim->set_visible(unread);
    ui_.tipNode->set_visible(unread);
}

// The next reward for stages ------------------------------------------------------------------------------------------

void CampaignEntries::updateMainTaskBtn() {
    const TaskCsvMainLevel* task = get_main_level_task_data(milestones().getMainLevelNextTaskID());
    ui_.mainTaskBtn->set_visible(task != nullptr);  // none left, or not known yet
    if (!task) return;
    const int32_t item = task->mReward.empty() ? 0 : task->mReward.front().mCfgID;
    if (item > 0) ui_.rewardIcon->updateView({.mCfgID = item});
    const int32_t left = task->mMainPara - get_battle_bag().get_main_cur_wave();
    const std::string text = left > 0
                                 ? format_text("<#ffffff>%s<#1aff02>%d<#ffffff>%s",
                                               {get_game_text(61000012, "还差"), left, get_game_text(61000013, "关")})
                                 : get_game_text(61000011, "可领取");
    TextStyle style = theme_text("number");
    style.color = theme_color("#fffc14");
    style.size = 30;
    ui_.richText->set(read_tags(text, style));
    ui_.GetAnim->set_visible(left <= 0);
}
