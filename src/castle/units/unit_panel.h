#pragma once

#include <array>
#include <functional>
#include <string>

#include "common/cells/hero_half.h"
#include "common/cells/tab_bar.h"
#include "common/cells/upgrade_panel.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"

struct JXUnitDT;
struct SkillCsv;

struct UnitPanelLayout {
    struct Stat {
        Widget* box;
        Label* value;
        void bind(Binder& b) { b.self(box)("Label_value", value); }
    };
    /// A picture, a headline and a few lines: a skill, an aura, or who the unit is.
    struct Note {
        Widget* box;
        Image* icon;
        Label *name, *text;
        void bind(Binder& b) { b.self(box)("Image_skill", icon)("Label_skillName", name)("Label_skillDesc", text); }
        void show(const std::string& picture, const std::string& headline, const std::string& words) const;
        void show(const SkillCsv* skill) const;  // none hides it
    };

    static constexpr auto kLayout = "castle/UnitPanel";
    Image *art, *talent_icon;
    HeroHalf* card;
    Label *name, *title, *lore, *talent_in;
    Widget *ground, *front, *power, *step, *talent_bar, *back_page;
    Stat level, attack, life, defence, command;
    std::array<Note, 2> notes;
    Progress* talent_progress;
    TabBar* tabs;
    void bind(Binder& b);
};

/// The pop-up of one leader, army or building: its picture and values, and the step that unlocks or raises it. It keeps
/// only the unit's id, and shows what the store says of it.
class UnitPanel : public BaseTip {
public:
    /// Not after an unlock: the announcement takes over then.
    void on_closed(std::function<void()> callback) { closed_ = std::move(callback); }
    void onClose() override;

protected:
    UnitPanel(int32_t unit, const std::string& art);

    bool is_locked() const;
    /// Attack, life and defence, as far as the unit shows them; without those of the temple and the runes if locked.
    struct Values {
        double attack = 0, life = 0, defence = 0;
    };
    Values values() const;
    void show_values(const Values& values);  // with level and power
    void show_tabs(bool shown);              // without them the pop-up is shorter
    void flash();
    void announce_unlock();
    /// The server has told of the unit anew. After a lost reply it may be a step further than the button says.
    void catch_up();
    virtual void show_anew() = 0;

    const int32_t unit_;
    const bool was_locked_ = is_locked();
    UnitPanelLayout ui_;
    UpgradePanel& step_;

private:
    std::function<void()> closed_;
};

Owned<UnitPanel> make_army_panel(int32_t army);
Owned<UnitPanel> make_leader_panel(int32_t leader);
Owned<UnitPanel> make_building_panel(int32_t building);

/// The golden card that lists, panels and the announcement show of such a unit; level 0 shows none.
void show_unit_card(HeroHalf& card, int32_t unit, int32_t level = 0);
