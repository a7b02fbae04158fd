#pragma once

#include <string>

#include "battle/course/battle_host.h"
#include "battle/wall/manager.h"
#include "engine/widget.h"

class BattleWorld;
struct CopyBatCsv;
struct StageStrength;

/// The battle behind the campaign tab: the player's castle with everybody of his line-up, and waves that come for ever.
/// Nobody has to do anything, and nothing can go wrong. Its world ends with it.
class IdleBattle : public Widget, private WallScene {
public:
    IdleBattle(int32_t kind, std::string world, BattleHost& host);
    ~IdleBattle() override;

    /// Sets the stage anew: the copy's land, the castle and its defenders, and these waves in place of earlier ones.
    void prepaire_battle_model(const CopyBatCsv& copy, const StageStrength& strength);
    void start_auto_model();  // the first wave comes a moment later

    // Before the first preparation these do nothing.
    void update_battle_member(TeamMemberType group);  // others stand in its slots, or they have grown
    void update_battle_archer();
    void update_castle_atr();  // life and armour of the castle, with what its heroes add
    void change_line_up();     // the editor opens

    void take_no_touch(double seconds);

    void hide_other_slots();  // those for a kind of unit of which the player has none

    // Either way it rests and isn't seen, and the editor closes.
    void set_bat_background(bool on);  // another tab is shown
    void pause_battle_world(bool on);  // another battle is

    BattleWorld* get_cpp_world() const override;   // none before the first preparation
    const Node& field() const { return *field_; }  // the space of the places that its events tell

    void onCleanup() override;

private:
    Node& get_battle_ui() override { return *field_; }
    int32_t get_sysid_bat() const override { return kind_; }
    float get_wall_y() const override;
    void on_edit_mask(bool up) override;
    void remove_unit_change();
    void rest();

    int32_t kind_;
    std::string world_;
    BattleHost& host_;
    Node* field_ = nullptr;             // 1080 wide, in the middle of what is seen
    std::unique_ptr<QvBatMgr> mBatMgr;  // none before the first preparation
    Weak<Node> shield_;                 // keeps touches from the slots
    bool background_ = false, paused_ = false, lifted_ = false;
    Subscription still_;
};

/// The battle of this kind, as large as the screen, with a world of this name.
Owned<IdleBattle> create_model_battle(int32_t kind, std::string name, BattleHost& host);
