#pragma once

#include <memory>

#include "battle/wall/idle_battle.h"
#include "common/hub/campaign_tab.h"

class CampaignDebug;
class CampaignEntries;
class LevelBar;
class MainStart;

/// The campaign: the player's castle, in front of which a battle plays by itself, what idling has brought, and the way
/// to the next main stage. The game begins here.
class QvAutoBattle : public CampaignTab, private BattleHost {
public:
    QvAutoBattle();
    ~QvAutoBattle() override;

    void set_visible(bool show) override;
    bool may_leave() const override { return !battle_; }
    void on_world_ready() override;

    void prepaire_battle_auto() override;
    void enable_auto_battle(bool enable) override;
    void auto_continue_battle(bool bGo) override;
    void on_uiover_closed(bool success) override;
    void change_line_up() override { mBatCore->change_line_up(); }
    const LevelSkip& get_jump_inf() const override;
    Vec2 get_adventure_entry_wpos() const override;

    IdleBattle& get_battle_core() const { return *mBatCore; }

private:
    void hear_changes();
    void on_battle_evn(const BattleNews& news) override;
    void init_core_pos();
    void try_enable_show_guaji();
    void refresh_team(TeamMemberType group);
    void ref_main_jump_inf();
    void enter_main_battle(const BatMsgSCStart& accepted);
    void show_auto_battle_child(bool show);
    void update_level_top();
    void once_free(std::function<void()> go_on);
    void switch_debug(bool on);

    IdleBattle* mBatCore = nullptr;
    Node* overlay_ = nullptr;  // the level bar, and what developers have
    LevelBar* top_ = nullptr;
    CampaignDebug* debug_ = nullptr;  // none until debug mode is on for the first time
    Weak<Node> battle_;               // of the main stage, while there is one
    std::unique_ptr<MainStart> start_;
    std::unique_ptr<CampaignEntries> entries_;
};

Owned<TabScene> create_auto_battle();
