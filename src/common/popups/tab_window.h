#pragma once

#include <functional>
#include <string>
#include <vector>

#include "common/hub/city_windows.h"

class Button;
class Label;
struct TabWindowLayout;

struct WindowTab {
    int32_t page = 0;    // by which others ask for it
    int32_t system = 0;  // gives it its name and its rules; it is there once that is shown
    std::string button;  // the name of its widget
    std::string icon;    // without ".png"; the chosen one's ends in "_on.png"
    int32_t red = 0;
    std::function<Owned<Node>()> make;  // its page, at the first look; it fills the screen and brings its own ground
    std::string title;                  // "": its system's name
};

/// A house of the town from within: pages that fill the screen, a title with the rules above them, and their tabs
/// beside the way back. Pages keep the upper 150 and the lower 190 units free, and live as long as the window.
///
///     add_city_window(SID_TRAIN, [](int32_t page) { return make_node<TabWindow>(training_tabs(), page, TTAG_ARCHER);
///     });
class TabWindow : public CityWindow {
public:
    /// `usual_page` is shown in place of one that it doesn't have.
    TabWindow(std::vector<WindowTab> tabs, int32_t page, int32_t usual_page);
    ~TabWindow() override;

    void sim_click_btn(int32_t page) override;
    void onExit() override;
    void update_btn_show();  // each tab is there as its system says now

    /// Tells whoever has to know when the window goes, whoever closes it, if this level is another than now.
    void tell_at_closing(std::function<int64_t()> level, std::function<void()> changed);

private:
    struct Page {
        WindowTab tab;
        Node* place = nullptr;  // in the row, which closes up when it is hidden
        Button* button = nullptr;
        Label* name = nullptr;
        Node* view = nullptr;
    };

    void add_button(Page& page);
    void show_chosen(Page& page, bool chosen);
    Page* find_page(int32_t number);

    std::unique_ptr<TabWindowLayout> ui_;
    std::vector<Page> pages_;
    Page* current_ = nullptr;
    int32_t usual_page_;
    std::vector<std::function<void()>> at_closing_;
};
