#pragma once

#include <array>

#include "app/view.h"
#include "engine/button.h"

class Label;

struct LordAffairLayout {
    static constexpr auto kLayout = "territory/LandAffairNode";
    std::array<Node*, 3> panels;
    std::array<Button*, 4> games;
    Button *inn, *dragons;
    Label *buffs, *no_buff;
    void bind(Binder& b) {
        b("Panel_travel", panels[0])("game_{n}", games)("Button_inn", inn);
        b("Panel_buff", panels[1])("Label_buffs", buffs)("Label_not", no_buff);
        b("Panel_dragon", panels[2])("Button_five", dragons);
    }
};

/// The territory's side panel, which unfolds below the top bar: the little games, the springs that strengthen the
/// player, or the five dragons. One of them at most; beside it, fingers reach the map.
class LordAffairNode : public BaseNode {
public:
    enum Panel { Travel, Buff, Dragon };

    LordAffairNode();

    void toggle(Panel panel);
    void hideSubLayer();
    Node* getTagartNode() const;  // the open panel, or none

private:
    void leads_to(Widget& widget, int32_t system);
    void list_buffs();

    LordAffairLayout ui_;
};
