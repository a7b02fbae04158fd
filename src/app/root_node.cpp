#include "app/root_node.h"

#include <algorithm>
#include <cmath>

#include "app/screen.h"
#include "app/sdk_events.h"
#include "app/sounds.h"
#include "app/timers.h"
#include "base/owner.h"
#include "device/channel_sdk.h"
#include "engine/image.h"
#include "engine/touch_catcher.h"

namespace {

struct Scene {
    Weak<DORoruSCN> root;
};

constexpr const char* kLayerNames[] = {"MainNd", "GameNdTop", "TipNd", "animLayer", "tipLayer", "GameNdGuide", "MsgNd"};

/// Scales and centres a node of the design's size in the frame.
void fit_into_frame(Node& node) {
    const auto [frame, scale, dw, dh] = screen();
    node.set_size(kDesignSize);
    node.set_scale(scale);
    node.set_position(
        {(frame.w - std::round(kDesignSize.w * scale)) / 2, (frame.h - std::round(kDesignSize.h * scale)) / 2});
}

/// Any touch closes the descriptions that lay here when it began, and still reaches what lies below.
class BubbleLayer : public TouchCatcher {
public:
    BubbleLayer() : TouchCatcher(Then::PassOn) {
        on_touch([this](const Touch& touch) {
            if (touch.phase == TouchPhase::Began) {
                seen_.clear();
                for (const auto& bubble : children()) seen_.emplace_back(bubble.get());
            }
            // Cancelled: a list has taken the finger, and scrolls away what the bubble points at.
            if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) return;
            for (const Weak<Node>& bubble : std::exchange(seen_, {})) {
                if (bubble) bubble->remove();
            }
        });
    }

private:
    std::vector<Weak<Node>> seen_;
};

}  // namespace

DORoruSCN* get_dororu_scene() {
    const Scene* scene = session().find<Scene>();
    return scene ? scene->root.get() : nullptr;
}

void SetBaseNodeVisit(bool show) {
    DORoruSCN* root = get_dororu_scene();
    if (Node* world = root ? root->find_view(Layer::Main, "batWld") : nullptr) world->set_visible(show);
}

DORoruSCN::DORoruSCN(Size frame) {
    set_screen(Screen::fit(frame));
    set_name("DORoruND");
    set_size(frame);

    add_layer(Layer::Main, make_node<Node>(), *this, 50);
    add_layer(Layer::Top, make_node<Node>(), *this, 90);
    Node& tips = add_layer(Layer::Tip, make_node<Node>(), *this, 100);
    add_layer(Layer::Anim, make_node<Node>(), tips, 1);
    add_layer(Layer::Bubble, make_node<BubbleLayer>(), tips, 20000);
    add_layer(Layer::Guide, make_node<Node>(), *this, 200).set_visible(false);
    add_layer(Layer::Message, make_node<Node>(), *this, 400);
    session().get<Scene>().root = this;
    listen(EVN_SDK, on_sdk_event);
    listen(BUTTON_CLICKED, answer_button);
    listen(EVN_PAYING, [](bool paying) { get_packet_mgr().set_paying(paying); });
}

Node& DORoruSCN::add_layer(Layer layer, Owned<Node> node, Node& parent, int z) {
    const auto number = static_cast<size_t>(layer);
    node->set_name(kLayerNames[number]);
    if (&parent == this) {
        fit_into_frame(*node);
    } else {
        node->set_size(kDesignSize);
    }
    layers_[number] = node.get();
    return parent.add(std::move(node), z);
}

/// A picture that covers the whole frame, whatever its shape. It is made when it's needed: most players' top layer is
/// empty for hours.
void DORoruSCN::show_cover() {
    if (cover_) return cover_->set_visible(true);
    cover_ = &add(make_node<TouchCatcher>(), 80);
    cover_->set_size(size());
    Image& picture = cover_->add(make_node<Image>("bkgTop/zhujiemian001.png"));
    picture.set_position({size().w / 2, size().h / 2});
    picture.set_scale(std::max(size().w / picture.size().w, size().h / picture.size().h));
}

Node* DORoruSCN::find_view(Layer layer, std::string_view name) { return this->layer(layer).child(name); }

void DORoruSCN::put(Layer layer, Owned<Node> view, const ShowOptions& options) {
    if (options.place != Place::Own) {
        const bool centred = options.place == Place::Centre;
        view->set_anchor({0.5f, centred ? 0.5f : 0});
        view->set_position(centred ? screen().centre() : Vec2{kDesignSize.w / 2, -screen().dh / 2});
    }
    if (layer == Layer::Main && options.numbered) give_tag(*view, options.hide_before);
    if (layer == Layer::Top) show_cover();
    this->layer(layer).add(std::move(view), options.z ? *options.z : next_zval() + std::max(0, options.more_z));
}

/// Views of the main layer are numbered. The second and third below a view can hide while it is there: the first is
/// still seen through its gaps.
void DORoruSCN::give_tag(Node& view, bool hide_before) {
    view.set_tag(++last_tag_);
    for (const int before : {last_tag_ - 2, last_tag_ - 3}) {
        Node* found = hide_before ? layer(Layer::Main).child(before) : nullptr;
        if (found) view.hold(found->hide());
    }
}

void DORoruSCN::tick(double dt) {
    update_all_timers(dt);
    if (cover_ && cover_->visible() && layer(Layer::Top).children().empty()) cover_->set_visible(false);
}

void DORoruSCN::onExit() { session().drop<Scene>(); }
