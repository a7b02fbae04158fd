#include "common/cells/tab_bar.h"

#include <algorithm>

#include "common/kit/fit.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"

namespace {

constexpr Size kUsual{780, 88};

}  // namespace

TabBar::TabBar() {
    ground_ = &add(make_node<Image>("kit/field.png"), -1);
    ground_->set_anchor({});
    set_size(kUsual);
}

void TabBar::set_tabs(const std::vector<Tab>& tabs, int current, std::function<void(int)> on_touch) {
    for (const Shown& old : tabs_) old.place->remove();
    tabs_.clear();
    const size_t width = std::clamp<size_t>(tabs.size(), 2, 4) - 1;  // the light is drawn for each width
    for (const Tab& tab : tabs) {
        Widget& place = add(make_node<Widget>());
        Image& light = place.add(make_node<Image>("A01Com/TY_tab_bgon_00" + std::to_string(width) + ".png"));
        Label& name = place.add(make_node<Label>(tab.name, "tab"));
        for (Node* part : {static_cast<Node*>(&light), static_cast<Node*>(&name)}) part->set_anchor({0.5f, 0.5f});
        place.on_click([this, tag = tab.tag, on_touch] {
            choose(tag);
            const auto callback = on_touch;  // it may set other tabs
            if (callback) callback(tag);
        });
        tabs_.push_back({tab.tag, &place, &light, &name});
    }
    choose(current);
    resized();
}

void TabBar::choose(int tag) {
    chosen_ = tag;
    for (const Shown& tab : tabs_) {
        tab.light->set_visible(tab.tag == tag);
        tab.name->set_color(theme_color(tab.tag == tag ? "ink" : "lilac"));
    }
}

Widget* TabBar::tab(int tag) const {
    const auto found = std::ranges::find(tabs_, tag, &Shown::tag);
    return found == tabs_.end() ? nullptr : found->place;
}

void TabBar::resized() {
    if (!ground_) return;
    ground_->set_size(size());
    const Size each{size().w / static_cast<float>(std::max<size_t>(tabs_.size(), 1)), size().h};
    const Vec2 middle{each.w / 2, each.h / 2};
    float x = 0;
    for (const Shown& tab : tabs_) {
        tab.place->set_size(each);
        tab.place->set_position({x, 0});
        tab.light->set_size(each);
        tab.light->set_position(middle);
        fit_width(*tab.name, each.w - 30);
        tab.name->set_position(middle);
        x += each.w;
    }
}
