#pragma once

#include <vector>

#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "hall/sliding_bar.h"

struct MenuItem {
    static constexpr auto kTemplate = "menu_item";
    Button* btn;
    Label* txt;
    void bind(Binder& b) { b("btn", btn)("txt", txt); }
};

struct LeftMenuLayout {
    static constexpr auto kLayout = "MainLeft";
    Node* items;
    Button* upBtn;
    Image* tipNode;
    void bind(Binder& b) { b("items", items)("upBtn", upBtn)("tipNode", tipNode).row<MenuItem>(); }
};

/// The features that have a button at the left edge: offers, events, rewards that wait. There is one such column in the
/// city and a shorter one beside the campaign. Buttons come and go with what the server says.
class LeftMenu : public SlidingBar {
public:
    enum Place { City, Campaign };
    explicit LeftMenu(Place place);

    void update_menu();

private:
    struct Entry {
        int32_t system, red;
        MenuItem item;
    };

    std::vector<int32_t> wanted() const;
    void add_menu_item(int32_t system);
    void fold(bool folded);
    void update_clocks();
    void update_up_btn_tips();
    void open_of_itself();

    Place place_;
    LeftMenuLayout ui_;
    std::vector<Entry> entries_;
    bool folded_ = false;
};
