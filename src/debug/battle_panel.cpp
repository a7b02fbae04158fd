/*
 * Builds a panel of buttons from a fixed table, with a box for the stage number, while the battle
 * beneath is held still. A press flips and saves the entry's setting if it has one, recolours the
 * button, closes the panel if the entry asks for it, and last runs the entry's action. The hold
 * ends when the panel leaves the scene, and the panel removes itself if its battle is gone first.
 * A slot in the session keeps a second panel from opening over the first.
 */
#include "debug/battle_panel.h"

#include "app/base_config.h"
#include "app/debug.h"
#include "app/in_battle.h"
#include "app/layers.h"
#include "app/screen_saver.h"
#include "base/text.h"
#include "battle/course/statistics.h"
#include "common/guide/guide.h"
#include "common/hub/campaign_tab.h"
#include "common/hub/hub.h"
#include "common/kit/view_slot.h"
#include "debug/cover.h"
#include "debug/held_battle.h"
#include "debug/role_view.h"
#include "device/platform.h"
#include "device/settings.h"
#include "engine/button.h"
#include "engine/edit_box.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "tables/castle/ids.h"

namespace {

/// A button of the panel: a switch that is saved, or only an action.
struct DebugSwitch {
    enum After { Stays, Closes };

    std::string_view title, setting;
    bool fallback = false;
    After after = Stays;
    void (*then)(bool on, BattleWorld& world) = nullptr;  // when the panel has closed, if it does
    bool of_windows = false;                              // only there, and for the whole device

    // Reading and saving must both go through this group, or a press would flip a value that
    // is_on() does not read.
    SettingsGroup group() const { return of_windows ? SettingsGroup("") : SettingsGroup(); }
    // An entry without a setting is never on: its button stays white and its action is passed
    // false.
    bool is_on() const { return !setting.empty() && LCGetUserCfgBool(setting, fallback, group()); }
};

void resume_guide(bool on, BattleWorld&) {
    if (on) get_guide_instance().try_enable_guide_event();
}

void ask_for_restart(bool, BattleWorld&) {
    popups().openTipBox(
        {.text = "需要关闭重开", .buttons = {{.on_click = [] { OnClickExitGame(""); }}}, .locked = true});
}

// The buttons keep references to these entries, so the table has to outlive the panel.
constexpr DebugSwitch kDebugSwitches[] = {
    {.title = "新UI布局", .setting = "QvUIOn", .then = [](bool, BattleWorld&) { prefer_own_layouts(is_use_uiqv()); }},
    {.title = "战斗动画", .setting = "BatStartOn", .fallback = true},
    {.title = "战斗表演", .setting = "BatAutoOn", .fallback = true},
    {.title = "持续战斗", .setting = "AutoMainBAT"},
    {.title = "缩放", .setting = "HeroHelp"},
    {.title = "科技",
     .after = DebugSwitch::Closes,
     .then = [](bool, BattleWorld&) { get_main_ctrl().open_window(SID_BUILD, BTAG_BUILD); }},  // they have the talents
    {.title = "统计", .after = DebugSwitch::Closes, .then = [](bool, BattleWorld&) { show_battle_inf(); }},
    {.title = "技区", .setting = "SklArea", .then = [](bool on, BattleWorld&) { EnableDebugOf(DBST_SKLA, on); }},
    {.title = "角色",
     .after = DebugSwitch::Closes,
     .then = [](bool, BattleWorld& world) { add_to_main_center(create_role_view(world)); }},
    {.title = "碰撞", .setting = "HitBxOn", .then = [](bool on, BattleWorld&) { EnableDebugOf(DBST_POS, on); }},
    {"引导", "GuideOn", true, DebugSwitch::Closes, resume_guide},
    {"错误提示", "TraceOn", true, DebugSwitch::Closes, resume_guide},
    {"长屏模拟", "SimYOn", false, DebugSwitch::Closes, ask_for_restart, true},
};

struct SwitchButton {
    static constexpr auto kTemplate = "switch";
    Button* button;
    void bind(Binder& b) { b("button", button); }
};

struct BattlePanelLayout {
    static constexpr auto kLayout = "debug/Battle";
    EditBox* stage;
    Node* grid;
    void bind(Binder& b) { b("stage", stage)("switches", grid).row<SwitchButton>(); }
};

class QVDebugND : public QVBaseUI {
public:
    explicit QVDebugND(BattleWorld& world) : ui_(load<BattlePanelLayout>()), battle_(world) {
        set_name("QVDebugND");
        ui_.stage->set_text(std::to_string(get_battle_bag().get_main_cur_wave()));
        ui_.stage->on_edit([this](EditBox::Event event) {
            // Ending the edit jumps to the stage, but not once onExit has begun, when the box may
            // lose its focus only because the panel goes.
            if (event == EditBox::Event::Ended && !closing_) jump_to_stage();
        });
        for (const DebugSwitch& one : kDebugSwitches) {
            if (!one.of_windows || is_platform_win()) add_btn_of(one);
        }
    }

    void tick(double) override {
        // The battle can end under the panel; world() gives null from then on.
        if (!battle_.world()) remove();
    }
    void onExit() override {
        // Set before the battle is let go, so that a late end of editing is ignored.
        closing_ = true;
        battle_.let_go();
    }

    /// Only the campaign's idle show has a use for "战斗表演".
    void onClose() override {
        remove();
        CampaignTab* campaign = get_auto_battle_scene();
        // The idle show is prepared again only if the campaign is in view, no battle is running
        // and the setting differs from what it was when the panel opened. Flipping it twice
        // therefore changes nothing.
        if (campaign && campaign->shown() && !is_battle_run() && mbGuaJ != is_show_on())
            campaign->prepaire_battle_auto();
    }

private:
    // The default must match the fallback in kDebugSwitches. With false here, a first press on an
    // unset switch would save false, and no change would be noticed.
    static bool is_show_on() { return LCGetUserCfgBool("BatAutoOn", true); }

    void jump_to_stage() const {
        const auto stage = to_integer(ui_.stage->text());
        // Text that is no whole number, or one beyond 32 bits, is ignored without a message.
        if (stage && std::in_range<int32_t>(*stage)) goto_main_wave(static_cast<int32_t>(*stage));
    }

    void add_btn_of(const DebugSwitch& one) {
        Button& button = *ui_.grid->add(make_row<SwitchButton>(*ui_.grid)).row.button;
        button.set_title(one.title);
        colour(button, one);
        button.on_click([this, &button, &one] { press(button, one); });
    }

    static void colour(Button& button, const DebugSwitch& one) {
        button.title().set_color(Color::hex(one.is_on() ? 0x00ff00 : 0xffffff));
    }

    // The order matters: the setting is saved first, so that the colour, onClose() and the action
    // all see the new state.
    void press(Button& button, const DebugSwitch& one) {
        if (!one.setting.empty()) LCSetUserCfgBool(one.setting, !one.is_on(), one.group());
        colour(button, one);
        // The name is copied before closing, because onClose() removes the panel and may replace
        // the battle. Afterwards only this copy and the static entry are used, not the panel's
        // members, and the action gets whichever battle bears the name then, or is skipped if
        // there is none.
        const std::string battle = battle_.world() ? battle_.world()->name() : "";
        if (one.after == DebugSwitch::Closes) onClose();  // may make the idle show anew
        if (BattleWorld* world = GetBattleWorld(battle); world && one.then) one.then(one.is_on(), *world);
    }

    BattlePanelLayout ui_;
    HeldBattle battle_;
    // The setting as it was on opening, for onClose() to compare with.
    bool mbGuaJ = is_show_on();
    bool closing_ = false;
};

}  // namespace

void create_debug_layout(BattleWorld& world) {
    auto& slot = session().get<ViewSlot<QVDebugND>>();
    const auto make = [&] { return make_node<QVDebugND>(world); };
    if (!slot.get()) slot.open(Layer::Message, make, kDebugCover);
}
