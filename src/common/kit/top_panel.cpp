#include "common/kit/top_panel.h"

#include <utility>

#include "app/view.h"
#include "base/owner.h"
#include "common/kit/view_slot.h"
#include "engine/panel.h"
#include "engine/theme.h"

namespace {

class TopShowPanel : public BaseNode {
public:
    explicit TopShowPanel(std::function<void()> closed) {
        set_name("TopVew");
        on_click([this, closed = std::move(closed)] {
            const auto then = closed;
            remove();
            if (then) then();
        });
    }

    void onEnter() override {
        set_size(screen().whole());
        set_position({-screen().dw / 2, -screen().dh / 2});
    }
    void attach_content_view(Owned<Node> content, bool mask) {
        if (mask) {
            auto& dim = add(make_node<Panel>(size()), 10);
            dim.set_color(theme_color("black"));
            dim.set_opacity(0.5f);
            dim.set_name("mybkg");
        }
        content->set_visible(true);
        content->set_position(from_world(content->position()));
        add(std::move(content), 500).set_name("cnts");
    }
};

ViewSlot<TopShowPanel>& slot() { return session().get<ViewSlot<TopShowPanel>>(); }

}  // namespace

Node* show_top_panel(std::function<void()> closed, Owned<Node> content, bool mask) {
    remove_top_panel();
    if (!content) return nullptr;
    TopShowPanel* panel =
        slot().open(Layer::Tip, [&] { return make_node<TopShowPanel>(std::move(closed)); }, {.place = Place::Own});
    if (panel) panel->attach_content_view(std::move(content), mask);
    return panel;
}

void remove_top_panel() { slot().close(); }
