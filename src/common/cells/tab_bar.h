#pragma once

#include <functional>
#include <string>
#include <vector>

#include "common/cells/cell_kinds.h"
#include "engine/widget.h"

class Image;
class Label;

/// Tabs inside a window, side by side over its whole width. In layouts: {"kind": "tabs", "name": "pages"}.
///
///     ui.pages->set_tabs({{1, "装备"}, {2, "饰品"}}, 1, [this](int tag) { show_page(tag); });
class TabBar : public Widget {
public:
    struct Tab {
        int tag = 0;
        std::string name;
    };

    TabBar();
    /// The callback hears of every touch, also of one on the tab that is chosen already.
    void set_tabs(const std::vector<Tab>& tabs, int current, std::function<void(int tag)> on_touch = {});
    void choose(int tag);  // without a word to the callback
    int selectTag() const { return chosen_; }
    Widget* tab(int tag) const;  // where a red dot may hang; none for an unknown one

    void resized() override;

private:
    struct Shown {
        int tag;
        Widget* place;
        Image* light;
        Label* name;
    };

    std::vector<Shown> tabs_;
    Image* ground_ = nullptr;
    int chosen_ = 0;
};
