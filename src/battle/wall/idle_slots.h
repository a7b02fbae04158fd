#pragma once

#include <memory>

#include "app/view.h"
#include "protocol/formation.h"

struct IdleSlotsLayout;

inline constexpr float kIdleWall = 640;  // where the castle is attacked, above the hall's bar and the yard

/// The castle of the idle battle with a slot for everybody in the line-up: heroes on the wall, buildings on its towers,
/// and in the yard the cards of leader and armies, who fight in front of it. A touch on a slot opens the editor.
class IdleSlots : public BaseNode {
public:
    IdleSlots();
    ~IdleSlots() override;

    /// Slots count from 1. None for one that the castle doesn't have.
    Widget* node_of(TeamMemberType group, int32_t slot) const;

    void show_group(TeamMemberType group);  // which slots are free, and who is on the cards
    void hide_other_slots();
    void show_castle(double life, double armour);

private:
    void reach_to_the_edges();

    std::unique_ptr<IdleSlotsLayout> ui_;
};
