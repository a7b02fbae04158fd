#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "app/events.h"
#include "app/view.h"
#include "base/event.h"

/// What stands behind one of the five tabs at the foot of the hall. It is made when the player chooses its tab for the
/// first time; from then on it is only hidden and shown, and keeps its state. A feature joins with one line in
/// game.cpp:
///
///     add_tab_scene("advBTN", [] { return make_node<QvMainAdvace>(); });
///
/// The hall's bars, the top bar and the tab's sound follow the chosen tab by themselves.
class TabScene : public QVBaseUI {
public:
    /// Its tab was chosen, or left. A new scene hangs in the world by then: its pictures are found there.
    void set_visible(bool show) override;
    virtual void defaultShow() {}                     // chosen again; comes before `set_visible`
    virtual void set_focus(const TerritoryFocus&) {}  // where the player wants to look; before `set_visible` too
    virtual bool may_leave() const { return true; }   // false: no other tab can be chosen now
    /// All of the player's data have come for the first time, and this is the tab that the game begins with.
    virtual void on_world_ready() {}

    /// The player's data were fetched anew, after a break. Seen, the scene looks at them at once, else when it is
    /// shown.
    void set_update_dirty();

    bool is_veiled() const { return veil_ > 0; }  // its pictures are still coming, or have just come
    void draw_children(Canvas& canvas) override;

protected:
    virtual void refresh_data() {}

private:
    void await_pictures();
    /// The fortress's crest in the night: it is seen until the pictures are there, and fades then.
    void draw_veil(Canvas& canvas, float opacity);

    bool mDirtyDT = false;
    bool complete_ = false;  // its pictures are there; until then the game goes on without it
    float veil_ = 0;         // what hides it meanwhile, and lifts then
};

/// The tabs by their buttons' names: "cityBTN", "lordBTN" (territory), "batBTN" (campaign), "advBTN" (heroes),
/// "guildBTN" (shop). A maker that gives none refuses, and the player stays where he is.
using TabMaker = std::function<Owned<TabScene>()>;
void add_tab_scene(std::string_view tab, TabMaker make);
const TabMaker* find_tab_maker(std::string_view tab);

/// Brings a tab to the front, as if the player had touched it.
inline void switch_bottom_button(std::string tab) { events().raise(EVN_BTM_TO, std::move(tab)); }

/// The player looks at the territory: the features behind its gates look at their red dots again.
inline constexpr EventKey<> LORD_TAB_SHOWN{"LordTabShown"};
