#include "battle/course/battle_debug.h"

#include "app/debug.h"
#include "app/layers.h"
#include "app/shared_values.h"
#include "base/format.h"
#include "battle/course/course.h"
#include "battle/course/pause.h"
#include "battle/world/world.h"
#include "device/settings.h"
#include "engine/button.h"

namespace {

struct ScnDebugLayout {
    static constexpr auto kLayout = "battle/ScnDebug";
    Button *props, *victory, *leave, *ranges;
    void bind(Binder& b) { b("props", props)("victory", victory)("exit", leave)("ranges", ranges); }
};

struct MainBugLayout {
    static constexpr auto kLayout = "battle/MainBug";
    Button *settings, *archers, *peace;
    Label* count;
    void bind(Binder& b) { b("Debug01", settings)("Debug02", archers)("Debug03", peace)("JoinCount", count); }
};

/// A setting that is on has a green title.
void make_debug_switch(Button& button, const char* setting, bool usually, std::function<void(bool on)> switched) {
    const auto show = [&button](bool on) { button.title().set_color(Color::hex(on ? 0x00ff00 : 0xffffff)); };
    show(LCGetUserCfgBool(setting, usually));
    button.on_click([=] {
        const bool on = !LCGetUserCfgBool(setting, usually);
        LCSetUserCfgBool(setting, on);
        show(on);
        switched(on);
    });
}

/// "own/enemies/shots"
std::string count_on_field(BattleWorld& world) {
    const BattleField& field = world.sim().field;
    int sides[2] = {};
    for (const Fighter& fighter : field.fighters) sides[fighter.side] += fighter.fights();
    return format_text("%d/%d/%d", {sides[OWN_SIDE], sides[FOE_SIDE], static_cast<int>(field.shots.size())});
}

class QvMainBUG : public BaseNode {
public:
    explicit QvMainBUG(const MainBugScene& scene) {
        const auto ui = load<MainBugLayout>();
        set_name("DebugND");
        set_anchor({0, 0});
        EnableDebugOf(DBST_SKLA, LCGetUserCfgBool("SklArea"));
        ui.settings->on_click([world = scene.world] { events().raise(EVN_DEBUG_LAYOUT, world()); });
        make_debug_switch(*ui.archers, "ArchOn", true, [switched = scene.archers_switched](bool) { switched(); });
        make_debug_switch(*ui.peace, "PeaceOn", false, [](bool on) { EnableDebugOf(DBST_PEACE, on); });
        every(0.5, [count = ui.count, world = scene.world](double) {
            if (BattleWorld* fought = count->shown() ? world() : nullptr) count->set_text(count_on_field(*fought));
        });
    }
};

}  // namespace

Owned<Node> add_batscn_debug(BattleCourse& scene, bool with_ranges) {
    if (!is_debug()) return {};
    Bound<ScnDebugLayout> strip = load_bound<ScnDebugLayout>();
    strip.node->set_name("ScnDebug");
    strip->ranges->set_visible(with_ranges);
    strip->props->on_click([&scene] { on_click_props_btn(scene.get_cpp_world()); });
    strip->victory->on_click([&scene] {
        if (BattleWorld* world = scene.get_cpp_world()) world->ntf_debug_finish(true);
    });
    strip->leave->on_click([&scene] {
        if (may_leave_battle()) scene.leave_battle();
    });
    strip->ranges->on_click([&scene] {
        if (BattleWorld* world = scene.get_cpp_world()) world->show_td_rang();
    });
    return std::move(strip.node);
}

void on_click_props_btn(const BattleWorld* world) {
    constexpr auto kPanel = "BatDEBUG";
    if (get_from_scene_main(kPanel)) return remove_from_scene_main(kPanel);
    DORoruSCN* root = get_dororu_scene();
    Owned<Node> panel = world && root ? world->create_battle_props(&root->layer(Layer::Main)) : nullptr;
    if (!panel) return;
    panel->set_name(kPanel);
    show_view(Layer::Main, std::move(panel), {.numbered = false, .z = Z_HALL_LRBT + 10});
}

Owned<Node> create_main_bug(MainBugScene scene) { return make_node<QvMainBUG>(scene); }

void apply_debug_set() {
    if (!is_debug()) return;
    EnableDebugOf(DBST_POS, LCGetUserCfgBool("HitBxOn"));
    EnableDebugOf(DBST_PEACE, LCGetUserCfgBool("PeaceOn"));
    EnableDebugOf(DBST_EFFZ, LCGetUserCfgBool("EffOnZ"));
}
