#pragma once

#include <cstdint>
#include <functional>
#include <map>

#include "base/owner.h"
#include "common/tab_scene.h"
#include "common/unlock_tip.h"
#include "tables/battle_config.h"
#include "tables/system_ids.h"

struct BatMsgSCStart;
struct LevelSkip;

/// The campaign's tab as the features around it know it: battles and their results, settings, chat, the journey.
class CampaignTab : public TabScene {
public:
    /// The idle show anew, for the stage that is now the last one passed; also after "BatAutoOn" or "ArchOn" changed.
    virtual void prepaire_battle_auto() = 0;
    virtual void enable_auto_battle(bool enable) = 0;  // off while a battle of the main stage has the screen
    /// The result of a main stage was closed. `bGo`: the next one begins at once.
    virtual void auto_continue_battle(bool bGo) = 0;
    virtual const LevelSkip& get_jump_inf() const = 0;

    virtual void updateChatBtnTips() = 0;               // more or fewer lines are unread
    virtual Vec2 get_adventure_entry_wpos() const = 0;  // on the main layer: the journey's window grows out of it

protected:
    CampaignTab();
};

/// None before the campaign's tab was chosen for the first time, and after the world has gone.
CampaignTab* get_auto_battle_scene();

/// A battle of the main stage. It lies over the campaign's tab, and gives that back by `enable_auto_battle(true)`
/// before it removes itself.
class MainBattle : public QVBaseUI {
public:
    virtual void set_inf_jump(const LevelSkip& next) = 0;  // how hard it is; comes before the start
    virtual void start_battle_main(const BatMsgSCStart& accepted) = 0;
};

/// What the campaign's tab asks of those features, as needs.h does for the common windows.
struct CampaignNeeds {
    /// The server has agreed to the next stage. With none the idle show goes on.
    std::function<Owned<MainBattle>(CampaignTab&)> create_battle_main = [](CampaignTab&) {
        show_coming_soon(BAT_KND_MAIN);
        return Owned<MainBattle>();
    };

    // The line-up's editor: the player has touched a slot for this kind of unit, in which `unit` stands or 0.
    std::function<void(int32_t unit_kind, int64_t unit, int32_t slot)> create_unit_change =
        [](int32_t, int64_t, int32_t) { show_coming_soon("布阵"); };
    std::function<void(bool animated)> remove_unit_change = [](bool) {};

    std::function<std::map<int32_t, int32_t>()> getChatUnreadNumTbl = [] {  // by channel
        return std::map<int32_t, int32_t>();
    };
    std::function<void()> createMainTaskView = [] { show_coming_soon(SID_TASK_ID); };  // the rewards for stages
    /// The journey's bar. It comes hidden, and shows itself when it has something to say.
    std::function<Owned<Widget>()> create_adventure_entry = make_node<Widget>;

    std::function<void()> create_qvcsv_reload = reload_at_once;  // for developers: all tables anew

private:
    static void reload_at_once();
};

inline CampaignNeeds& campaign_needs() { return session().get<CampaignNeeds>(); }
