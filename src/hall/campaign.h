#pragma once

#include <memory>

#include "common/tab_scene.h"
#include "protocol/formation.h"

class CampaignEntries;
class IdleBattle;
class Label;
class LevelBar;
class MainStart;
struct BatMsgSCStart;

/// The campaign: the player's castle, in front of which a battle plays by itself, what idling has brought, and the way
/// to the next main stage. The game begins here.
class QvAutoBattle : public TabScene {
public:
    QvAutoBattle();
    ~QvAutoBattle() override;

    void set_visible(bool show) override;
    void on_world_ready() override;

    void prepaire_battle_auto();           // the show anew, for the stage that is now the last one passed
    void enable_auto_battle(bool enable);  // off while a battle of the main stage has the screen

    /// The result of a main stage was closed. `bGo`: the next one begins at once.
    void auto_continue_battle(bool bGo);

private:
    void refresh_team(TeamMemberType group);
    void show_castle();
    void ref_main_jump_inf();
    void begin_main_battle(const BatMsgSCStart& accepted);

    IdleBattle* mBatCore = nullptr;
    LevelBar* top_ = nullptr;
    Label *txt_life_ = nullptr, *txt_armour_ = nullptr;
    std::unique_ptr<MainStart> start_;
    std::unique_ptr<CampaignEntries> entries_;
};

/// None before the campaign's tab was chosen for the first time.
QvAutoBattle* get_auto_battle_scene();
