#include "common/popups/tab_window.h"

#include <algorithm>

#include "app/decor.h"
#include "common/hub/red_dot.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "tables/module_rules.h"
#include "tables/system.h"

struct TabWindowLayout {
    struct Tab {
        static constexpr auto kTemplate = "tab";
        Button* button;
        Label* name;
        void bind(Binder& b) { b("button", button)("button/Label_name", name); }
    };

    static constexpr auto kLayout = "common/TabWindow";
    Label* title;
    Button* help;
    Node *tabs, *light;
    void bind(Binder& b) { b("Label_48", title)("Button_help", help)("tabs", tabs)("Image_light", light).row<Tab>(); }
};

namespace {

std::string title_of(const WindowTab& tab) {
    const SystemCsv* system = get_system_cfg(tab.system);
    return tab.title.empty() && system ? system->mSystemNa : tab.title;
}

}  // namespace

TabWindow::TabWindow(std::vector<WindowTab> tabs, int32_t page, int32_t usual_page)
    : ui_(std::make_unique<TabWindowLayout>(load<TabWindowLayout>())), usual_page_(usual_page) {
    show_touch_mask(*this).set_z(0);
    for (WindowTab& tab : tabs) pages_.push_back({std::move(tab)});
    for (Page& each : pages_) add_button(each);
    update_btn_show();
    ui_->help->on_click([this] {
        if (current_) openRuleDescView(current_->tab.system);
    });
    sim_click_btn(page);
}

TabWindow::~TabWindow() = default;

void TabWindow::add_button(Page& page) {
    auto& tab = ui_->tabs->add(make_row<TabWindowLayout::Tab>(*ui_->tabs));
    page.place = &tab, page.button = tab.row.button, page.name = tab.row.name;
    page.button->set_sound(page.button->name());
    page.button->set_name(page.tab.button);
    page.name->set_text(title_of(page.tab));
    page.button->on_click([this, number = page.tab.page] { sim_click_btn(number); });
    update_red_func2(*page.button, page.tab.red);
    show_chosen(page, false);
}

void TabWindow::update_btn_show() {
    for (const Page& page : pages_) {
        page.place->set_visible(!get_system_cfg(page.tab.system) || get_modoule_ShowSt(page.tab.system));
    }
}

TabWindow::Page* TabWindow::find_page(int32_t number) {
    const auto found = std::ranges::find(pages_, number, [](const Page& page) { return page.tab.page; });
    return found == pages_.end() ? nullptr : &*found;
}

void TabWindow::sim_click_btn(int32_t number) {
    Page* page = find_page(number) ? find_page(number) : find_page(usual_page_);
    if (!page || page == current_) return;
    if (current_) show_chosen(*current_, false);
    current_ = page;
    if (!page->view) page->view = &add(page->tab.make(), 1);
    show_chosen(*page, true);
    ui_->title->set_text(title_of(page->tab));
    Node& light = page->button->parent()->add(ui_->light->detach(), -1);
    light.set_position(page->button->position());
}

void TabWindow::show_chosen(Page& page, bool chosen) {
    page.button->set_picture(page.tab.icon + (chosen ? "_on.png" : ".png"));
    page.button->set_touch_enabled(!chosen);
    page.name->set_color(theme_color(chosen ? "gold_light" : "mist"));
    if (page.view) page.view->set_visible(chosen);
}

void TabWindow::tell_at_closing(std::function<int64_t()> level, std::function<void()> changed) {
    at_closing_.push_back([before = level(), level, changed = std::move(changed)] {
        if (level() != before) changed();
    });
}

void TabWindow::onExit() {
    CityWindow::onExit();
    if (!find_battle_bag()) return;  // the session ends
    for (const auto& tell : std::exchange(at_closing_, {})) tell();
}
