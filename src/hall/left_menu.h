#pragma once

#include <set>
#include <vector>

#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "hall/menu_buttons.h"
#include "hall/sliding_bar.h"

struct CfgMenuITM;

struct MenuItem {
    static constexpr auto kTemplate = "menu_item";
    Widget* node;
    Button* btn;
    Label *txt, *timeLable, *time_label;  // its name; until an offer ends; until a reward is ripe
    void bind(Binder& b) { b.self(node)("btn", btn)("txt", txt)("timeLable", timeLable)("time_label", time_label); }
};

struct LeftMenuLayout {
    static constexpr auto kLayout = "hall/MainLeft";
    Node* items;
    Button* upBtn;
    Image* tipNode;
    void bind(Binder& b) { b("items", items)("upBtn", upBtn)("tipNode", tipNode).row<MenuItem>(); }
};

/// The features that have a button at the left edge: offers, events, rewards that wait. There is one such column in the
/// city and a shorter one beside the campaign. The player may fold it to its first two buttons.
class LeftMenu : public SlidingBar {
public:
    enum Place { City, Campaign };
    explicit LeftMenu(Place place);

    void init_menu_view() { buttons_.build(); }  // anew, and asks the server for what only it knows
    void add_more_btns() { buttons_.add_more_btns(); }
    void remove_menu_btn(std::string_view name) { buttons_.remove(name); }
    void reset_menu_item_pos();  // as a change of its buttons leaves it

private:
    struct Entry {
        int32_t system, red;
        MenuItem item;
    };

    void greet_server();
    Entry add_menu_item(const CfgMenuITM& row);
    void expend_menu(bool unfold);
    void update_clocks();
    void update_up_btn_tips();
    void on_custom_first_recharge();

    Place place_;
    LeftMenuLayout ui_;
    MenuButtons buttons_{[this] { reset_menu_item_pos(); }};
    std::vector<Entry> mMenuBtns;  // those that it shows, from the top
    bool mbExpend = true;
    std::set<int32_t> isFirst;  // what has already wanted to open by itself
    int32_t mRechFirst = 0;     // and what waits for that now
};
