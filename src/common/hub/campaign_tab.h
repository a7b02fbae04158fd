#pragma once

#include "common/hub/tab_scene.h"

struct BatMsgSCStart;
struct LevelSkip;

/// The campaign's tab as the features around it know it: battles and their results, settings, the journey.
class CampaignTab : public TabScene {
public:
    /// The idle show anew, for the stage that is now the last one passed; also after "BatAutoOn" or "ArchOn" changed.
    virtual void prepaire_battle_auto() = 0;
    virtual void enable_auto_battle(bool enable) = 0;  // off while a battle of the main stage has the screen
    /// The result of a main stage was closed. `bGo`: the next one begins at once.
    virtual void auto_continue_battle(bool bGo) = 0;
    /// The same when the player has only closed it. `success`: a countdown may offer the next one, if he has set so.
    virtual void on_uiover_closed(bool success) = 0;
    virtual void change_line_up() = 0;  // the panel of heroes opens over the wall
    virtual const LevelSkip& get_jump_inf() const = 0;

    virtual Vec2 get_adventure_entry_wpos() const = 0;  // on the main layer: the journey's window grows out of it

protected:
    CampaignTab();
};

/// A task has led the player to the battle: a hand points at the button that starts it.
inline constexpr EventKey<> EVN_SHOW_CIRCLE{"btnShowCircle"};

/// None before the campaign's tab was chosen for the first time, and after the world has gone.
CampaignTab* get_auto_battle_scene();

/// A battle of the main stage. It lies over the campaign's tab, and gives that back by `enable_auto_battle(true)`
/// before it removes itself.
class MainBattle : public QVBaseUI {
public:
    virtual void set_inf_jump(const LevelSkip& next) = 0;  // how hard it is; comes before the start
    virtual void start_battle_main(const BatMsgSCStart& accepted) = 0;
};
