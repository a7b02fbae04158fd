#pragma once

#include "app/view.h"
#include "player/battle_team.h"

class PlacedTeam;
class PlacementRoster;
struct PlacementEditorLayout;

/// The panel over the far half of the field from which the player picks his units. Its look button slides it away to
/// show the opponent.
class TeamPvPEditor : public BaseNode {
public:
    /// `middle`: the height of the line between the two halves. It slides in.
    TeamPvPEditor(PlacedTeam& team, const PlacementRoster& roster, float middle);
    ~TeamPvPEditor() override;

    int32_t get_cur_kind() const { return kind_; }
    void move_out_team_editor();  // and it is removed

private:
    void add_tabs();
    void dress_list();
    void init_editor_units(int32_t kind);
    void list_units();
    void read_team();
    void move_up_down(bool up, std::function<void()> arrived = {});

    Weak<PlacedTeam> team_;
    const PlacementRoster& roster_;
    std::unique_ptr<PlacementEditorLayout> ui_;
    QvBatTeam placed_;  // as the field has it now
    int32_t kind_ = 0, hero_race_ = 0;
    std::vector<int64_t> hero_order_;  // it outlasts a look at another tab
    Vec2 rest_;
    bool up_ = true;
};
