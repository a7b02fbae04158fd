#include "app/view.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

#include "app/sounds.h"
#include "base/game_text.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/canvas.h"
#include "engine/cover.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "engine/touch_catcher.h"

namespace {

constexpr int kPopAction = 1001;
constexpr auto kBehind = "BaseTchLck", kHint = "CloseTip";

/// What lies behind a view's own widgets. Like its catching, its dimming knows no edge: it reaches the screen's,
/// however small the view is and wherever it lies.
class Behind : public TouchCatcher {
public:
    Behind() { set_name(kBehind); }
    void dim() {
        set_color(theme_color("black"));
        set_opacity(0.6f);
        dimmed_ = true;
    }

    void draw(Canvas& canvas) override {
        if (!dimmed_) return;
        canvas.look.transform = {};
        canvas.fill({0, 0, screen().frame.w, screen().frame.h}, color());
    }

private:
    bool dimmed_ = false;
};

bool lies_in(const Node* node, const Node& outer) {
    while (node && node != &outer) node = node->parent();
    return node;
}

/// Among the children of `ground`: above the node, or above the one in which it lies.
bool is_window_above(const Node& node, const Node& ground) {
    for (const Owned<Node>& one : std::views::reverse(ground.children())) {
        if (lies_in(&node, *one)) return false;
        if (one->visible() && (one->child(kBehind) || dynamic_cast<const BaseTip*>(one.get()))) return true;
    }
    return false;
}

/// "点击空白处关闭": just below a panel, which may still grow. Where it fills the screen, a tip says so at the foot.
/// It has a ground of its own, since it lies over the words of the screen behind.
class CloseHint : public Image {
public:
    CloseHint(const Node& tip, const Node& layout) : Image("kit/pill.png"), tip_(tip), layout_(layout) {
        set_name(kHint);
        set_anchor({0.5f, 0.5f});
        Label& words = add(make_node<Label>(get_game_text(1070, "点击空白处关闭"), "name"));
        set_size({words.size().w + 56, words.size().h + 14});
        words.set_position({size().w / 2, size().h / 2});
        follow();
    }
    void tick(double) override { follow(); }
    void move(float way) {
        moved_ += way;
        follow();
    }

private:
    /// The panel is the whole of a small layout, or what lies on top in one that fills the screen.
    float panel_foot() const {
        const float margin = (tip_.size().h - layout_.size().h) / 2;
        return margin > 0 || layout_.children().empty() ? margin : layout_.children().back()->bounding_box().y;
    }
    /// Only the window on top can be closed so. Some lie in a screen with others, not in a layer.
    bool is_covered() const {
        DORoruSCN* root = get_dororu_scene();
        if (!root) return false;
        if (is_window_above(tip_, *tip_.parent())) return true;
        for (const Layer layer : {Layer::Message, Layer::Tip, Layer::Top, Layer::Main}) {
            const Node& ground = root->layer(layer);
            if (is_window_above(tip_, ground)) return true;
            if (lies_in(&tip_, ground)) return false;
        }
        return false;
    }
    void follow() {
        const bool has_place = panel_foot() > 0 || dynamic_cast<const BaseTip*>(&tip_);
        set_visible(has_place && (!tip_.parent() || !is_covered()));
        const float height = std::max(tip_.size().h * 0.08f, panel_foot() - 60) + moved_;
        set_position({tip_.size().w / 2, std::max(height, size().h)});
    }

    const Node &tip_, &layout_;
    float moved_ = 0;
};

}  // namespace

void BaseView::take_layout(Owned<Node> layout, Fit fit) {
    set_label_defalut(*layout);
    if (fit == Fit::Screen) {
        // Margins are whole units, so on some screens they end just before the last pixel.
        const auto missed = [](float frame, float whole) { return std::round(frame / screen().scale - whole); };
        const Size whole = screen().whole(), frame = screen().frame;
        layout->set_size({layout->size().w + screen().dw + std::max(missed(frame.w, whole.w), 0.f),
                          layout->size().h + screen().dh + std::max(missed(frame.h, whole.h), 0.f)});
    }
    set_size(fit == Fit::Centre ? screen().whole() : layout->size());
    layout->set_anchor({0.5f, 0.5f});
    layout->set_position({size().w / 2, size().h / 2});
    layout_ = &add(std::move(layout), layout_z_);
    if (fit == Fit::Own) return;
    for (const char* name : {"btn_back", "btn_close"}) {
        if (auto* button = getWidgetByName<Button>(layout_, name)) button->on_click([this] { onClose(); });
    }
}

Size BaseView::getJsonRealSize() const {
    return {layout_->size().w * layout_->scale().x, layout_->size().h * layout_->scale().y};
}

void BaseView::onActionScale(std::function<void()> callback, double seconds) {
    if (layout_ == this) return;
    if (callback) after(seconds, std::move(callback));
    if (layout_->runs_action(kPopAction)) return;  // a second pop would take the swollen size for the one at rest
    const Vec2 rest = layout_->scale();
    layout_->run(sequence({scale_to(seconds, rest * 1.1f), scale_to(seconds, rest)}), kPopAction);
}

void BaseView::setJsonScaleBySize(Size size) {
    set_size(size);
    if (layout_ == this) return;
    layout_->stop_action(kPopAction);  // it would come back to the old size
    layout_->set_position({size.w / 2, size.h / 2});
    NtfScaleNode(*layout_, size);
}

double BaseView::seconds_of(double interval) const { return std::max(1.0, std::ceil(interval * beat_ - 1e-6)) / 60; }

void BaseView::addCustomScheduler(std::string_view name, std::function<void()> callback, double interval, bool paused) {
    if (!callback) return removeCustomScheduler(name);
    const auto begin = [this, name = std::string(name), callback = std::move(callback), interval] {
        every(
            seconds_of(interval), [callback](double) { callback(); }, name);
    };
    if (paused) {
        after(interval, begin, name);
    } else {
        begin();
    }
}

void BaseView::addOnceScheduler(std::string_view name, std::function<void()> callback, double interval, bool paused) {
    if (!callback) return removeCustomScheduler(name);
    after(seconds_of(interval) + (paused ? interval : 0), std::move(callback), name);
}

Widget& BaseView::add_touch_layout(bool auto_close) {
    auto* behind = dynamic_cast<Behind*>(child(kBehind));
    if (!behind) behind = &add(make_node<Behind>(), -1);
    behind->on_click([this, auto_close] {
        if (!auto_close) return;
        play_sfx_space_close();
        onClose();
    });
    return *behind;
}

Widget& BaseView::add_mask_touch(bool auto_close) {
    auto& behind = static_cast<Behind&>(add_touch_layout(auto_close));
    behind.dim();
    if (auto_close && !child(kHint)) add(make_node<CloseHint>(*this, layout()), 1000);
    return behind;
}

void BaseView::hide_touch_layout(bool shown) {
    if (Node* behind = child(kBehind)) behind->set_visible(shown);
}

void BaseView::add_blure_back() {
    Image& backdrop = fullBgWithImage("bkgTop/zhujiemian001.png");
    backdrop.set_z(-10);
    NtfScaleNodeMax(backdrop, {std::max(size().w, screen().whole().w), std::max(size().h, screen().whole().h)});
}

Image& BaseView::fullBgWithImage(const std::string& picture) {
    Image& image = add(make_node<Image>(picture), 3);
    NtfCenterNode(image, *this);
    return image;
}

/// A pop-up takes the place of one below it that is hardly larger: else title and frame would show twice.
void BaseView::draw_children(Canvas& canvas) {
    const auto takes_its_place = [this](const ReplacedBoard& one) {
        return lies_in(one.board, *this) && !lies_in(one.by, *this);
    };
    if (!replaced_boards.empty() && way_to_cover.empty() && child(kBehind) &&
        std::ranges::any_of(replaced_boards, takes_its_place)) {
        return;
    }
    Widget::draw_children(canvas);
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

void BaseTip::setIsAction(bool pop) {
    pop_ = pop;
    if (running()) return;  // its entrance is over, or under way
    if (pop) {
        onActionScale();
    } else {
        layout().stop_action(kPopAction);
    }
}

void BaseTip::mdy_closetip_y(float way) {
    if (auto* hint = dynamic_cast<CloseHint*>(child(kHint))) hint->move(way);
}

void BaseTip::cover_behind() {
    add_mask_touch(!locked_);
    if (pop_) onActionScale();
}
