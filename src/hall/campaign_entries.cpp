#include "hall/campaign_entries.h"

#include "app/effects.h"
#include "app/on_message.h"
#include "app/screen.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/hub.h"
#include "common/item_cell.h"
#include "common/locks.h"
#include "common/markup.h"
#include "common/red_dot.h"
#include "common/tab_scene.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "hall/offline_box.h"
#include "player/battle_bag.h"
#include "protocol/idle_reward.h"
#include "protocol/task.h"
#include "tables/module_rules.h"
#include "tables/red_ids.h"
#include "tables/task.h"

void CampaignEntriesUi::bind(Binder& b) {
    b("btnJinB", btnJinB)("chatBtn", chatBtn)("taskBtn", taskBtn)("btnGuajiFast", btnGuajiFast)("mainTaskBtn",
                                                                                                mainTaskBtn);
    b("chatAnim", chatAnim)("tipNode", tipNode)("GetAnim", GetAnim)("rewardIcon", rewardIcon)("richText", richText);
}

CampaignEntries::CampaignEntries(const CampaignEntriesUi& ui, TabScene& tab) : ui_(ui) {
    const auto opens = [](Button* button, int32_t system) {
        button->on_click([system] { get_main_ctrl().onGoToMoudle(system); });
    };
    opens(ui_.chatBtn, C_CHAT_ID);
    opens(ui_.taskBtn, SID_TASK_ID);
    opens(ui_.btnGuajiFast, SID_FASTGUAJI);
    update_red_func2(*ui_.taskBtn, RID_TASK_700002);
    update_red_func2(*ui_.btnGuajiFast, RID_FAST_700001);
    ui_.mainTaskBtn->on_click([this] { get_main_ctrl().onGoToMoudle(SID_TASK_ID, next_milestone_); });

    mJinBAtl = &ui_.btnJinB->add(make_skeleton("atlres/uiskle/jinbi_jianzhu"), 100);
    mJinBAtl->set_position({ui_.btnJinB->size().w / 2, ui_.btnJinB->size().h / 2 - 40});
    ui_.btnJinB->on_touch([this](const Touch& touch) {
        RunBTNClickAnima(*ui_.btnJinB, touch);
        if (touch.phase != TouchPhase::Ended) return;
        lock_world_touch(0.5);
        create_offline_box();
        JexSendMsgToS(GJMsgCSGet{});
    });
    tab.every(60, [this](double) { choose_treasure(); });

    on_message(tab, [this](const JexMsgMainTaskMsgAck& page) { take_milestones(page); });
    on_message(tab, [this](const JexMsgMainTaskGetMsgAck&) { ask_milestones(0); });
    ask_milestones(0);
    update();
}

/// The longer nobody has collected, the higher the heap.
void CampaignEntries::choose_treasure() {
    constexpr int kMinutes[] = {10, 30, 60, 180};
    const double idle = static_cast<double>(get_local_time() - get_battle_bag().mZanTM) / 60;
    const auto heap = std::ranges::count_if(kMinutes, [idle](int minutes) { return idle > minutes; });
    const std::string name = "shine_gold" + std::to_string(heap);
    if (mJinBAtl->playing() != name) mJinBAtl->setAnimation(0, name, true);
}

void CampaignEntries::update() {
    choose_treasure();
    ui_.btnGuajiFast->set_visible(get_modoule_openSt(SID_FASTGUAJI));
    ui_.chatBtn->set_visible(get_modoule_ShowSt(C_CHAT_ID));
    const bool army = !get_battle_bag().get_units_by_kind(OBJT_YJUN).empty();
    ui_.mainTaskBtn->set_position({ui_.mainTaskBtn->position().x, get_real_height() - (army ? 490 : 330)});
    updateMainTaskBtn();
}

// The next reward for stages
// --------------------------------------------------------------------------------------------

void CampaignEntries::ask_milestones(int32_t from) { JexSendMsgToS(JexMsgMainTaskMsg{.mStartIdx = from}); }

void CampaignEntries::take_milestones(const JexMsgMainTaskMsgAck& page) {
    if (page.mRet != 0) return;
    if (page.mStartIdx == 0) next_milestone_ = 0;
    for (const TaskItem& task : page.mTaskList) {
        const bool first = next_milestone_ == 0 || task.mId < next_milestone_;
        if (task.mStatus != REWARD_TAKEN && first) next_milestone_ = task.mId;
    }
    const int32_t seen = page.mStartIdx + static_cast<int32_t>(page.mTaskList.size());
    if (!page.mTaskList.empty() && seen < page.mAllCount) ask_milestones(seen);
    updateMainTaskBtn();
}

void CampaignEntries::updateMainTaskBtn() {
    const TaskCsvMainLevel* task = get_main_level_task_data(next_milestone_);
    if (!task) return;
    if (!task->mReward.empty()) ui_.rewardIcon->updateView({.mCfgID = task->mReward[0].mCfgID});
    ui_.rewardIcon->setOpacityAnimShow(false);
    const int32_t left = task->mMainPara - get_battle_bag().get_main_cur_wave();
    const std::string text = left > 0 ? "<#ffffff>" + get_game_text(61000012, "还差") + "<#1aff02>" +
                                            std::to_string(left) + "<#ffffff>" + get_game_text(61000013, "关")
                                      : get_game_text(61000011, "可领取");
    TextStyle style = theme_text("number");
    style.color = theme_color("#fffc14");
    style.size = 30;
    ui_.richText->set(read_tags(text, style));
    ui_.GetAnim->set_visible(left <= 0);
    ui_.mainTaskBtn->set_visible(true);
}
