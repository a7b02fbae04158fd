#include "hall/campaign_debug.h"

#include "battle/course/battle_debug.h"
#include "battle/wall/idle_battle.h"
#include "battle/world/world.h"
#include "common/hub/campaign_tab.h"
#include "debug/debug_tools.h"
#include "device/settings.h"
#include "engine/button.h"
#include "player/battle_bag.h"
#include "player/hand_downs.h"

namespace {

struct CampaignDebugLayout {
    static constexpr auto kLayout = "hall/BattleAutoDebug";
    Button *reload, *reset, *props;
    Label* stage;
    void bind(Binder& b) { b("Debug01", reload)("Debug02", reset)("Debug03", props)("MainWave", stage); }
};

void reset_main_stage() {
    goto_main_wave(0);
    events().raise(MAIN_STAGE_SHOWN);
    LCSetUserCfgInt("FastMode", 0);
    LCSetUserCfgBool("AutoSkl", false);
}

}  // namespace

CampaignDebug::CampaignDebug(const IdleBattle& core) : core_(core) {
    const auto ui = load<CampaignDebugLayout>();
    set_anchor({0, 0});
    stage_ = ui.stage;
    ui.reload->on_click(create_qvcsv_reload);
    ui.reset->on_click(reset_main_stage);
    ui.props->on_click([this] { switch_props(); });
    add(create_main_bug(
            {[&core] { return core.get_cpp_world(); }, [] { get_auto_battle_scene()->prepaire_battle_auto(); }}),
        layout().z() + 1);
    update_main_pass_level();
}

void CampaignDebug::update_main_pass_level() { stage_->set_text(std::to_string(get_battle_bag().get_main_cur_wave())); }

void CampaignDebug::switch_props() {
    if (props_) return props_->remove();
    const BattleWorld* world = core_.get_cpp_world();
    if (!world) return;
    get_battle_bag().dump_my_bag();
    props_ = &add(world->create_battle_props());
    props_->set_anchor({0.5f, 1});
    props_->set_position({size().w / 2, size().h - 540});  // its lines begin under the buttons
}
