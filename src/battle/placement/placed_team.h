#pragma once

#include <array>

#include "battle/placement/placed_unit.h"
#include "battle/placement/placement.h"
#include "player/events.h"

class Image;

/// The player's team while he places it: who stands where, what a finger does with them, and the marks on the ground.
/// It is a child of the field, as all of that is. Touching a unit raises EVN_CHANGE_PKPAGE.
class PlacedTeam : public Node {
public:
    PlacedTeam(Node& field, BattleWorld& world, const PlacementGround& ground, const PlacementRoster& roster);
    ~PlacedTeam() override;

    // Who comes and goes
    void load_members(const QvBatTeam& saved);  // exactly where they stood
    void pvp_copy_from_battle_main();
    /// The editor's touch: a member leaves, a leader takes the other one's place, anybody else joins if there is room.
    void apply_hero_change(int64_t unit);
    std::function<void()> on_change;  // after that

    // Who is there
    void write_to(QvBatTeam& team) const;
    int32_t get_join_counts(int32_t kind) const;
    bool has_same_pvp_unit(int32_t kind, int32_t unit) const;  // another one of the same
    double get_my_bat_power() const;                           // with castle and archers
    bool mbDirty = false;  // it isn't as it was loaded or saved

    void stop_all_push_move();
    /// For the battle. Their figures lose their badges and stay when this is removed.
    std::map<int32_t, std::vector<BattleMember>> march_out();

    void tick(double dt) override;
    void draw(Canvas& canvas) override;
    void onCleanup() override;

private:
    struct Slot {
        Widget* node = nullptr;
        Node *ring = nullptr, *free = nullptr;
    };

    QvPvPObj* put(int32_t kind, int64_t unit, Vec2 place, int32_t wanted_slot = 0);
    QvPvPObj* add_pvp_team_obj(int32_t kind, int64_t unit, std::optional<Vec2> place);
    void remove_pvp_team_obj(PlacedKey who);

    void add_slots();
    QvPvPObj* building_on(int32_t slot) const;
    int32_t get_build_inf(int32_t wanted) const;  // that one if it is free, else any free one, else 0
    void attach_my_data(QvPvPObj& building, int32_t slot);
    void show_slots();

    void OnEvnTouch(PlacedKey who, const Touch& touch);
    void OnEvnBuildTouch(int32_t slot, const Touch& touch);
    int32_t slot_near(Vec2 finger, int32_t own) const;
    Vec2 finger_moved(const Touch& touch);

    void select(std::optional<PlacedKey> who);
    void update_sel_flag_pos();
    void show_prop_tips(const QvPvPObj* hero);
    void update_prop_tips(const QvPvPObj& hero);
    Node& keep(Owned<Node> part, int z);  // in the field, for as long as this is

    Node& field_;
    BattleWorld& world_;
    PlacementGround ground_;
    const PlacementRoster& roster_;
    PlacementCrowd crowd_;
    std::map<PlacedKey, std::unique_ptr<QvPvPObj>> mPlaceOBJ;

    std::array<Slot, MAX_BUILD> mBuildInf;
    int32_t mCurOn = 0;          // the slot onto which a building would drop
    std::optional<int> finger_;  // one at a time
    Vec2 mTch;
    std::optional<PlacedKey> selected_;
    Node *range_ = nullptr, *flag_ = nullptr, *reach_ = nullptr;
    Weak<Node> tip_;
    std::vector<Weak<Node>> parts_;
};
