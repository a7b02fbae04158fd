#include "battle/wall/idle_slots.h"

#include <cmath>
#include <span>

#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/hub/hall_needs.h"
#include "engine/label.h"
#include "player/battle_bag.h"
#include "tables/unit.h"

namespace {

struct Slot {
    Widget* node;
    Node* free;  // says that somebody could stand here
    void bind(Binder& b) { b.self(node)("free", free); }
};

/// The groups that have slots, with the kind of unit that stands in them.
constexpr std::pair<TeamMemberType, int32_t> kGroups[] = {
    {TEAM_TYPE_HERO, OBJT_HERO},
    {TEAM_TYPE_BUILD, OBJT_BUILD},
    {TEAM_TYPE_LEAD, OBJT_LEAD},
    {TEAM_TYPE_EXFORCE, OBJT_YJUN},
};

const QvBagHERO* unit_in(TeamMemberType group, int32_t slot) {
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    return team ? team->get_team_hero(slot, group) : nullptr;
}

}  // namespace

struct IdleSlotsLayout {
    static constexpr auto kLayout = "battle/BattleSlots";
    std::array<Slot, MAX_GUARD> guards;
    std::array<Slot, MAX_BUILD> builds;
    std::array<Slot, 1> lead;
    std::array<Slot, MAX_ARMY> armies;
    Label *castleHP, *castleDF;

    void bind(Binder& b) {
        b("guard0{n}", guards)("build0{n}", builds)("MyLead", lead[0])("ArmY0{n}", armies);
        b("castleHP", castleHP)("castleDF", castleDF);
    }
    std::span<const Slot> of(TeamMemberType group) const {
        switch (group) {
            case TEAM_TYPE_HERO: return guards;
            case TEAM_TYPE_BUILD: return builds;
            case TEAM_TYPE_LEAD: return lead;
            case TEAM_TYPE_EXFORCE: return armies;
            default: return {};
        }
    }
};

IdleSlots::IdleSlots() : ui_(std::make_unique<IdleSlotsLayout>(load<IdleSlotsLayout>(Fit::Own))) {
    set_anchor({0, 0});
    reach_to_the_edges();
    for (const auto& [group, kind] : kGroups) {
        for (int32_t slot = 1; Widget* node = node_of(group, slot); ++slot) {
            node->on_click([group = group, kind = kind, slot] {
                const QvBagHERO* unit = unit_in(group, slot);
                hall_needs().create_unit_change(kind, unit ? unit->get_db_id() : 0, slot);
            });
        }
    }
}
IdleSlots::~IdleSlots() = default;

/// On a wide screen the castle goes on, wing by wing.
void IdleSlots::reach_to_the_edges() {
    const auto wings = static_cast<int>(std::ceil(screen().dw / 2 / size().w));
    for (int i = -wings; i <= wings; ++i) {
        if (i == 0) continue;
        Node& wing = add(make_from_template(layout(), "wing"));
        wing.set_anchor({0, 0});
        wing.set_position({size().w * static_cast<float>(i), 0});
    }
}

Widget* IdleSlots::node_of(TeamMemberType group, int32_t slot) const {
    const auto slots = ui_->of(group);
    return slot >= 1 && slot <= std::ssize(slots) ? slots[static_cast<size_t>(slot - 1)].node : nullptr;
}

void IdleSlots::show_group(TeamMemberType group) {
    int32_t number = 0;
    for (const Slot& slot : ui_->of(group)) {
        const QvBagHERO* unit = unit_in(group, ++number);
        slot.free->set_visible(!unit);
        if (auto* card = getWidgetByName<HeroNode>(slot.node, "card")) {
            unit ? card->UpdateByBagHero(*unit) : card->clear();
        }
    }
}

void IdleSlots::hide_other_slots() {
    for (const auto& [group, kind] : kGroups) {
        const bool of_use = group == TEAM_TYPE_HERO || get_battle_bag().get_unit_by_kind(kind);
        for (const Slot& slot : ui_->of(group)) slot.node->set_visible(of_use);
    }
}

void IdleSlots::show_castle(double life, double armour) {
    ui_->castleHP->set_text(get_num_show_by_type(std::round(life), NUM_SHOW_TYPE1));
    ui_->castleDF->set_text(get_num_show_by_type(std::round(armour), NUM_SHOW_TYPE1));
}
