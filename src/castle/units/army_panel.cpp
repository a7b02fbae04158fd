#include "base/game_text.h"
#include "castle/next_steps.h"
#include "castle/statue_bonus.h"
#include "castle/units/unit_panel.h"
#include "tables/property.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

class TrainingArmyInfo : public UnitPanel {
public:
    explicit TrainingArmyInfo(int32_t army);

private:
    void updateUpPanelInfo();
    void show_anew() override { updateUpPanelInfo(); }
};

TrainingArmyInfo::TrainingArmyInfo(int32_t army) : UnitPanel(army, get_army_top_image(army)) {
    if (const JXUnitDT* row = get_unit_data(army)) {
        ui_.notes[0].show(row->get_unit_icon(), row->get_job_text(), row->get_unit_desc());
    }
    show_tabs(false);
    updateUpPanelInfo();
    on_message(*this, [this](const JexTrainingOpMsgAck& done) {
        if (done.mEntityType != TrainingType::ARMY || done.mEntityID != unit_ || done.mRet != 0) return;
        if (done.mOptType == TrainingOpType::UNLOCK) return announce_unlock();
        updateUpPanelInfo();
        flash();
    });
}

void TrainingArmyInfo::updateUpPanelInfo() {
    const Values own = values();
    show_values({add_shenx_prop(PROP_Attack, own.attack, SHENX_ARMY), add_shenx_prop(PROP_CrrHP, own.life, SHENX_ARMY),
                 add_shenx_prop(PROP_Armor, own.defence, SHENX_ARMY)});
    const TrainingOpType operation = is_locked() ? TrainingOpType::UNLOCK : TrainingOpType::LVUP;
    step_.show({.step = next_step_of(unit_),
                .action = is_locked() ? get_game_text(1991, "解锁") : get_game_text(1617, "升级"),
                .send = [this, operation](
                            RequestButton& request) { send_training(request, operation, TrainingType::ARMY, unit_); },
                .top_words = get_game_text(1456, "已升到了最高等级"),
                .limit_words = "弓箭手达到%s可继续升级",
                .on_leave = [this] { onClose(); }});
}

}  // namespace

Owned<UnitPanel> make_army_panel(int32_t army) { return make_node<TrainingArmyInfo>(army); }
