#include "battle/wall/slots.h"

#include <algorithm>
#include <cmath>

#include "app/screen.h"
#include "app/shared_values.h"
#include "battle/wall/build_slot.h"
#include "battle/wall/editing.h"
#include "battle/wall/hero_slot.h"
#include "battle/wall/manager.h"
#include "battle/wall/troop_slot.h"
#include "engine/image.h"
#include "tables/castle_stage.h"
#include "tables/property.h"

namespace {

constexpr float kWallInLayout = 640;

struct CastleLayout {
    static constexpr auto kLayout = "battle/BattleSlots";
    std::array<HeroSlotWidgets, MAX_GUARD> guards;
    std::array<SlotWidgets, MAX_BUILD> builds;
    std::array<TroopSlotWidgets, MAX_ARMY> armies;
    TroopSlotWidgets lead;
    std::array<Node*, MAX_ARMY> ranks;
    Node *lead_ranks, *guard_panel, *build_panel, *lead_panel, *army_panel;

    void bind(Binder& b) {
        b("guard0{n}", guards)("build0{n}", builds)("ArmY0{n}", armies)("MyLead", lead);
        b("ranks{n}", ranks)("ranks0", lead_ranks);
        b("guards", guard_panel)("builds", build_panel)("lead", lead_panel)("armies", army_panel);
    }
};

/// On a wide screen the castle goes on, wing by wing. A battle's end shows more of it, since its field shrinks; while
/// it lasts, its bar would cut through what stands in the yard.
void reach_to_the_edges(Node& castle, bool in_battle) {
    const auto wings = static_cast<int>(std::ceil(screen().dw / 2 / castle.size().w)) + in_battle;
    for (int i = -wings; i <= wings; ++i) {
        if (i == 0) continue;
        Node& wing = castle.add(make_from_template(castle, "wing"));
        wing.set_anchor({0, 0});
        wing.set_position({castle.size().w * static_cast<float>(i), 0});
        if (Node* things = wing.find("things")) things->set_visible(!in_battle);
    }
}

}  // namespace

WallSlots::WallSlots(QvBatMgr& manager) : manager_(manager) {
    Node& field = manager.get_qv_main().get_battle_ui();
    const auto put_into_field = [&](Owned<Node> part) {
        part->set_anchor({0, 0});
        part->set_position({0, manager.get_qv_main().get_wall_y() - kWallInLayout});
        return &field.add(std::move(part), MAX_Z_ORDER);
    };
    auto [castle, ui] = load_bound<CastleLayout>();
    castle_ = put_into_field(std::move(castle));
    reach_to_the_edges(*castle_.get(), !manager.is_guaj_mode());

    // The groups hang in the field itself, where each can rise above the mask alone.
    for (const auto& [group, panel] : {std::pair{TEAM_TYPE_BUILD, ui.build_panel},
                                       {TEAM_TYPE_HERO, ui.guard_panel},
                                       {TEAM_TYPE_LEAD, ui.lead_panel},
                                       {TEAM_TYPE_EXFORCE, ui.army_panel}})
        panels_[group] = put_into_field(panel->detach());

    const auto number = [](size_t place) { return static_cast<int32_t>(place) + 1; };
    for (size_t i = 0; i < ui.builds.size(); ++i)
        slots_.push_back(std::make_unique<QvMainBuild>(manager, number(i), ui.builds[i]));
    for (size_t i = 0; i < ui.guards.size(); ++i) {
        auto hero = std::make_unique<QvMainHero>(manager, number(i), ui.guards[i]);
        heroes_.push_back(hero.get());
        slots_.push_back(std::move(hero));
    }
    slots_.push_back(std::make_unique<TroopSlot>(manager, OBJT_LEAD, 1, ui.lead, *ui.lead_ranks));
    for (size_t i = 0; i < ui.armies.size(); ++i)
        slots_.push_back(std::make_unique<TroopSlot>(manager, OBJT_YJUN, number(i), ui.armies[i], *ui.ranks[i]));
}

/// A finger that is still on a slot must not reach the manager any more.
WallSlots::~WallSlots() {
    for (const auto& slot : slots_) {
        if (panels_[slot->group()]) slot->get_my_node().on_touch({});
    }
    for (const auto& [group, panel] : panels_) {
        if (panel) panel->remove();
    }
    if (castle_) castle_->remove();
}

WallSlot* WallSlots::at(TeamMemberType group, int32_t number) const {
    const auto found = std::ranges::find_if(
        slots_, [&](const auto& slot) { return slot->group() == group && slot->slot() == number; });
    return found == slots_.end() ? nullptr : found->get();
}

void WallSlots::show_group(TeamMemberType group, bool show) { panels_.at(group)->set_visible(show); }

void WallSlots::show_castle_age(int32_t level) {
    const InstituteCsvCastle* stage = get_level_data_of_castle(level);
    const Node* towers = panels_[TEAM_TYPE_BUILD].get();
    if (!stage || !towers) return;
    for (const auto& tower : towers->children()) {
        auto* bricks = getWidgetByName<Image>(tower.get(), "bkg");
        if (bricks) bricks->set_picture("battle/bastion_" + stage->mAvatar + ".png");
    }
}

void WallSlots::lift(TeamMemberType lifted) {
    for (const auto& [group, panel] : panels_) panel->set_z(group == lifted ? FLAG_Z_ORDER : MAX_Z_ORDER);
    for (const auto& slot : slots_) slot->drag_cpp_top(slot->group() == lifted);
}

/// Slots lie closer together than they reach, so the nearest one counts, and that may be the dragged one's own.
WallSlot* WallSlots::get_on_touch(const WallSlot& dragged, Vec2 point) const {
    WallSlot* nearest = nullptr;
    for (const auto& slot : slots_) {
        if (slot->group() != dragged.group() || !slot->takes_drop(point)) continue;
        if (!nearest || (point - slot->centre()).length() < (point - nearest->centre()).length()) nearest = slot.get();
    }
    return nearest == &dragged ? nullptr : nearest;
}

void WallSlots::touch_move(const WallSlot& dragged, Vec2 point) {
    const WallSlot* target = get_on_touch(dragged, point);
    for (const auto& slot : slots_) slot->on_drop_touched(slot.get() == target);
}

bool WallSlots::touch_drop(const WallSlot& dragged, Vec2 point) {
    for (const auto& slot : slots_) slot->on_drop_touched(false);
    const WallSlot* target = get_on_touch(dragged, point);
    if (!target || dragged.get_bag_id() == 0 || manager_.get_qv_main().is_battle_mode()) return false;
    manager_.editing().swap_battle_member(dragged.group(), target->slot(), dragged.slot());
    return true;
}
