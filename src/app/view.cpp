#include "app/view.h"

#include <algorithm>
#include <utility>

#include "app/sounds.h"
#include "base/game_text.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/label.h"
#include "engine/panel.h"
#include "engine/picture.h"
#include "engine/theme.h"
#include "engine/touch_catcher.h"

namespace {

constexpr int kPopAction = 1001;

/// "点击空白处关闭": just below a tip's panel, which may still grow; at the foot where the panel fills the screen.
class CloseHint : public Label {
public:
    explicit CloseHint(const Node& layout) : Label(get_game_text(1070, "点击空白处关闭"), "name"), layout_(layout) {
        set_name("CloseTip");
        follow();
    }
    void tick(double) override { follow(); }

private:
    void follow() {
        const Size screen = layout_.size();
        const float foot = screen.h * 0.08f;
        const float panel = layout_.children().empty() ? 0 : layout_.children().back()->bounding_box().y;
        set_position({screen.w / 2, panel > foot ? std::max(foot, panel - 60) : foot});
    }

    const Node& layout_;
};

}  // namespace

void BaseView::take_layout(Owned<Node> layout, Fit fit) {
    set_label_defalut(*layout);
    if (fit == Fit::Screen) {
        layout->set_size({layout->size().w + screen().dw, layout->size().h + screen().dh});
    }
    set_size(layout->size());
    layout->set_anchor({0.5f, 0.5f});
    layout->set_position({size().w / 2, size().h / 2});
    layout_ = &add(std::move(layout), layout_z_);
    if (fit == Fit::Own) return;
    for (const char* name : {"btn_back", "btn_close"}) {
        if (auto* button = getWidgetByName<Button>(layout_, name)) button->on_click([this] { onClose(); });
    }
}

void BaseView::onActionScale(double seconds) {
    if (layout_ == this || layout_->runs_action(kPopAction)) return;
    const Vec2 rest = layout_->scale();
    layout_->run(sequence({scale_to(seconds, rest * 1.1f), scale_to(seconds, rest)}), kPopAction);
}

void BaseView::addCustomScheduler(std::string_view name, std::function<void()> callback, double interval) {
    every(
        interval * beat_ / 60, [callback = std::move(callback)](double) { callback(); }, name);
}
void BaseView::addOnceScheduler(std::string_view name, std::function<void()> callback, double interval) {
    after(interval * beat_ / 60, std::move(callback), name);
}

void BaseView::setJsonScaleBySize(Size size) {
    set_size(size);
    layout_->set_position({size.w / 2, size.h / 2});
    layout_->set_scale(Vec2{size.w / layout_->size().w, size.h / layout_->size().h});
}

Widget& BaseView::add_touch_layout(bool auto_close) {
    Widget& behind = add(make_node<TouchCatcher>(), 1);
    behind.set_name("BaseTchLck");
    if (auto_close) {
        behind.on_click([this] {
            play_sfx_space_close();
            onClose();
        });
    }
    return behind;
}

void BaseView::has_left() {
    if (const auto callback = std::exchange(exit_call_, nullptr)) callback();
}

void QVBaseUI::has_left() {
    BaseView::has_left();
    drop_unused_pictures();
}

void BaseTip::set_visible(bool visible) {
    const bool shown_again = visible && !this->visible();
    BaseNode::set_visible(visible);
    if (shown_again && pop_) onActionScale();
}

void BaseTip::cover_behind() {
    auto& dim = add(make_node<Panel>(size()), 0);
    dim.set_color(theme_color("black"));
    dim.set_opacity(0.6f);
    add_touch_layout(!locked_);
    if (pop_) onActionScale();
    if (!locked_) add(make_node<CloseHint>(layout()), 1000);
}
