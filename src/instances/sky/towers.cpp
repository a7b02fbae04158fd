#include <array>

#include "app/debug.h"
#include "app/layers.h"
#include "app/skeleton_node.h"
#include "app/sounds.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/hub/red_dot.h"
#include "common/hub/red_rule.h"
#include "common/kit/game_words.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "device/settings.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/rich_text.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "instances/land_model.h"
#include "instances/rules.h"
#include "instances/windows.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "protocol/tower.h"
#include "tables/constant.h"
#include "tables/instances/ids.h"
#include "tables/instances/sky.h"

namespace {

struct TowerPanel {
    Widget *panel, *closed, *light, *plate;
    Image* tower;
    Label *name, *level;
    RichText* days;
    void bind(Binder& b) {
        b("", panel)("Image_gray", closed)("light", light)("plate", plate)("bkg", tower)("Label_name", name)(
            "Label_level", level)("days", days);
    }
    void show(const StructMsgTower& state, const CpyCsvSkyResEntry& art);
};

void TowerPanel::show(const StructMsgTower& state, const CpyCsvSkyResEntry& art) {
    const bool open = state.mState == 1;
    const int32_t floor = std::clamp(state.mLayerNum, 0, get_max_level(art.mKind) - 1) + 1;
    tower->set_picture(art.mResFuc);
    tower->set_grey(!open);
    level->set_text(format_game_text(1289, "%d层", {floor}));
    name->set_text(instance_name(art.mKind));
    name->set_color(theme_color(art.mTitleColor));
    const std::string when = open_days_words(art.mKind, "/");
    closed->set_visible(!open && !when.empty());
    days->set(read_game_words(when, theme_text("name")));
    light->remove_children();
    if (open) light->add(make_skeleton(art.mResEff)).setAnimation(0, art.mEffAni, true);
    update_red_func2(*plate, RID_TKZC_404001, art.mKind);
}

struct SkyLayout {
    static constexpr auto kLayout = "instances/CopySkyMain";
    std::array<TowerPanel, 5> towers;
    Widget *lock, *tick;
    void bind(Binder& b) {
        for (size_t i = 0; i < towers.size(); ++i) b("Panel_" + std::to_string(i + 1), towers[i]);
        b("skipLock", lock)("flagSel", tick);
    }
};

bool closed_towers_stay_closed() { return LCGetUserCfgBool("SkyEntryLock", true); }

/// Five towers above the clouds, each open on its days.
class CopySkyMain : public QVBaseUI {
public:
    CopySkyMain();

private:
    void show_towers();
    void greet_new_day(TowerPanel& panel);
    void touch(const StructMsgTower& tower);

    SkyLayout ui_;
    bool skipped_ = false;  // a beginner is in the one tower that he has
};

CopySkyMain::CopySkyMain() : ui_(load<SkyLayout>()) {
    set_visible(false);
    ui_.lock->set_visible(is_debug());
    ui_.tick->set_visible(closed_towers_stay_closed());
    ui_.lock->on_click([this] {
        LCSetUserCfgBool("SkyEntryLock", !closed_towers_stay_closed());
        ui_.tick->set_visible(closed_towers_stay_closed());
    });
    listen(LAND_UPDATE, [this](int32_t what) {
        if (what == SID_SKY) show_towers();
    });
    JexSendMsgToS(JexGetSkyListMsg{get_role_id()});
}

void CopySkyMain::show_towers() {
    const LandModel::Towers& towers = land_model().towers();
    for (TowerPanel& panel : ui_.towers) panel.panel->set_visible(false);
    for (size_t i = 0; const auto& [id, tower] : towers) {
        TowerPanel& panel = ui_.towers[i++];
        panel.panel->set_visible(true);
        panel.show(tower, *get_copy_sky_entry_res(id));
        panel.panel->on_click([this, tower] { touch(tower); });
        if (tower.mState == 1 && i > 1) greet_new_day(panel);
        if (i == ui_.towers.size()) break;
    }
    if (skipped_) return;
    skipped_ = !towers.empty() && get_battle_bag().get_main_cur_wave() <= get_const_value(SKY_ALL_OPEN);
    if (skipped_) {
        on_enter_tower(towers.begin()->second, this);
    } else {
        set_visible(true);
    }
}

/// Once a day one tower is seen to open.
void CopySkyMain::greet_new_day(TowerPanel& panel) {
    const int32_t from_sunday = get_week_day(get_server_time()) % 7 + 1;
    if (LCGetUserCfgInt("openWDay") == from_sunday) return;
    LCSetUserCfgInt("openWDay", from_sunday);
    QvAtlND& opening = panel.panel->add(create_skeleton_node(true, "atlres/uiskle/DX_kaiqi"), 100);
    opening.set_position(panel.light->position());
    opening.setAnimation(0, "animation", false);
}

void CopySkyMain::touch(const StructMsgTower& tower) {
    if (tower.mState != 1) {
        if (!is_debug() || closed_towers_stay_closed()) {
            show_tips_pop(1299, "今日未开启该塔");
            return play_sfx_audio(get_copy_sky_entry_res(tower.mTowerID)->mSndLock);
        }
        show_pop_tips("调试 启动该未开的塔");
    }
    on_enter_tower(tower);
}

}  // namespace

void open_sky_city() { open_one<CopySkyMain>(); }
