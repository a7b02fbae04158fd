#include "base/game_text.h"
#include "base/log.h"
#include "castle/next_steps.h"
#include "castle/statue_bonus.h"
#include "castle/units/unit_panel.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "tables/castle/ids.h"
#include "tables/skill.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

/// A locked leader has one view. An owned one has two tabs: his levels, and his command, which lifts their cap.
class LeadInfo : public UnitPanel {
public:
    explicit LeadInfo(int32_t leader);

private:
    enum LeadType { ACTIVATE = 1, UP = 2, COMMAND = 3 };

    void updateInfoWithType(int mode);
    void show_anew() override { updateInfoWithType(mode_); }
    void updateActivateInfo();
    void updateUpPanelInfo();
    void updateCommandPanelInfo();
    void on_sc_msg_524(const JexTrainingOpMsgAck& done);

    const SkillCsv* active_skill() const;
    const SkillCsv* aura(int32_t level) const;
    std::function<void(RequestButton&)> sending(TrainingOpType operation) const;

    int mode_ = ACTIVATE;
};

LeadInfo::LeadInfo(int32_t leader) : UnitPanel(leader, get_lead_top_image(leader)) {
    ui_.tabs->set_tabs({{UP, get_game_text(1617, "升级")}, {COMMAND, get_game_text(1459, "统率")}}, UP,
                       [this](int mode) { updateInfoWithType(mode); });
    ui_.tabs->tab(UP)->set_name("Button_leadUp");
    ui_.tabs->tab(COMMAND)->set_name("Button_command");
    update_red_func2(*ui_.tabs->tab(UP), RID_TRAIN_306009, leader);
    update_red_func2(*ui_.tabs->tab(COMMAND), RID_TRAIN_306010, leader);
    show_tabs(!is_locked());
    updateInfoWithType(is_locked() ? ACTIVATE : UP);
    on_message(*this, [this](const JexTrainingOpMsgAck& done) { on_sc_msg_524(done); });
}

const SkillCsv* LeadInfo::active_skill() const {
    const JXUnitDT* row = get_unit_data(unit_);
    return row ? get_skill_cfg_data2(row->get_pve_skl_id1(), 1) : nullptr;
}

const SkillCsv* LeadInfo::aura(int32_t level) const {
    const JXUnitDT* row = get_unit_data(unit_);
    return row ? get_skill_cfg_data2(row->get_lead_light_id(), level) : nullptr;
}

std::function<void(RequestButton&)> LeadInfo::sending(TrainingOpType operation) const {
    return [operation, leader = unit_](RequestButton& request) {
        send_training(request, operation, TrainingType::LEAD, leader);
    };
}

void LeadInfo::updateInfoWithType(int mode) {
    mode_ = mode;
    ui_.tabs->choose(mode);
    for (const auto& stat : {ui_.level, ui_.attack, ui_.life, ui_.defence}) stat.box->set_visible(mode != COMMAND);
    ui_.command.box->set_visible(mode == COMMAND);
    ui_.lore->set_visible(mode == UP);
    update_red_func2(step_.button(), mode == COMMAND ? RID_TRAIN_306010 : RID_TRAIN_306009, unit_);
    if (mode == ACTIVATE) updateActivateInfo();
    if (mode == UP) updateUpPanelInfo();
    if (mode == COMMAND) updateCommandPanelInfo();
}

void LeadInfo::updateActivateInfo() {
    show_values(
        {get_lead_attack_shenx(unit_, 1, 1), get_lead_life_shenx(unit_, 1, 1), get_lead_defence_shenx(unit_, 1, 1)});
    ui_.notes[0].show(active_skill());
    ui_.notes[1].show(aura(1));
    const std::string too_few = get_game_text(1460, "领军碎片不足");
    step_.show({.step = next_step_of(unit_),
                .action = get_game_text(1991, "解锁"),
                .send = sending(TrainingOpType::UNLOCK),
                .top_words = too_few,
                .short_words = too_few});
}

void LeadInfo::updateUpPanelInfo() {
    show_values(values());
    ui_.notes[0].show(active_skill());
    ui_.notes[1].box->set_visible(false);
    step_.show({.step = next_step_of(unit_),
                .action = get_game_text(1617, "升级"),
                .send = sending(TrainingOpType::LVUP),
                .top_words = get_game_text(1462, "您已升到最高等级了"),
                .limit_words = format_game_text(1463, "统帅%d级可继续升级", {own_command_of(unit_) + 1}),
                .capped_words = get_game_text(1461, "统率等级不足")});
}

void LeadInfo::updateCommandPanelInfo() {
    const int32_t command = own_command_of(unit_);
    show_values(values());
    ui_.command.value->set_text(std::to_string(command));
    const auto show_aura = [this](const UnitPanelLayout::Note& note, int32_t level) {
        const SkillCsv* skill = aura(level);
        if (!skill) return note.show("kit/star.png", "MAX", "");
        note.show(skill->get_skl_icon(), skill->get_skill_name() + "·LV" + std::to_string(level),
                  skill->get_skill_desc());
    };
    show_aura(ui_.notes[0], command);
    show_aura(ui_.notes[1], command + 1);
    step_.show({.step = command_step(unit_, command),
                .action = get_game_text(1617, "升级"),
                .send = sending(TrainingOpType::LEADUP),
                .top_words = get_game_text(1464, "已升到最大等级"),
                .limit_words = "弓箭手达到%s可提升统率",
                .short_beside_limit = true,
                .on_leave = [this] { onClose(); }});
}

void LeadInfo::on_sc_msg_524(const JexTrainingOpMsgAck& done) {
    if (done.mEntityType != TrainingType::LEAD || done.mEntityID != unit_) return;
    if (done.mRet != 0) {
        log_line("LeadInfo:onNet()失败：" + std::to_string(done.mRet), "");
        return show_tips_pop(get_game_text(1209, "操作失败"));
    }
    if (done.mOptType == TrainingOpType::UNLOCK) return announce_unlock();
    updateInfoWithType(done.mOptType == TrainingOpType::LVUP ? UP : mode_);
    flash();
}

}  // namespace

Owned<UnitPanel> make_leader_panel(int32_t leader) { return make_node<LeadInfo>(leader); }
