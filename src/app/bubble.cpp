#include "app/bubble.h"

#include <algorithm>

#include "app/root_node.h"
#include "app/screen.h"
#include "engine/image.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "tables/item.h"

namespace {

constexpr float kWidest = 540, kMargin = 24, kGap = 10;

Owned<Image> make_bubble(std::string_view text, std::string_view title, int32_t item) {
    auto bubble = make_node<Image>("common/RZ_ditu.png");
    bubble->set_anchor({});
    RichText& words = bubble->add(make_node<RichText>());
    words.set_wrap(kWidest);
    make_rich_text(words, text, theme_text("body"));
    if (item > 0) {
        TELL_ITEM_WAYS.ask(words, item);
        bubble->on_click([shown = bubble.get()] { shown->remove(); });  // who misses a way touches nothing below
    }
    words.set_position({kMargin, kMargin});
    Size inside = words.size();
    if (!title.empty()) {
        Label& heading = bubble->add(make_node<Label>(title, "heading"));
        inside = {std::max(inside.w, heading.size().w), inside.h + kGap + heading.size().h};
        heading.set_position({kMargin + inside.w / 2, kMargin + inside.h - heading.size().h / 2});
    }
    bubble->set_size({inside.w + 2 * kMargin, inside.h + 2 * kMargin});
    return bubble;
}

/// The lower-left corner of a bubble that is centred on a node and stays on the screen.
Vec2 place_beside(const Node& node, Size bubble, const Node& layer) {
    const auto [w, h] = node.size();
    const Vec2 above = layer.from_world(node.to_world({w / 2, h})), below = layer.from_world(node.to_world({w / 2, 0}));
    const float left = -screen().dw / 2, right = kDesignSize.w + screen().dw / 2;
    const float top = kDesignSize.h + screen().dh / 2 - kGap;
    return {std::clamp(above.x - bubble.w / 2, left, std::max(left, right - bubble.w)),
            above.y + bubble.h > top ? below.y - bubble.h : above.y};
}

Node* show_bubble(const Node& node, std::string_view text, std::string_view title, int32_t item = 0) {
    DORoruSCN* root = get_dororu_scene();
    if (!root) return nullptr;
    auto bubble = make_bubble(text, title, item);
    bubble->set_position(place_beside(node, bubble->size(), root->layer(Layer::Bubble)));
    return &root->show(Layer::Bubble, std::move(bubble), {Place::Own});
}

}  // namespace

Node* add_base_tip(const Node& node, std::string_view text, std::string_view title) {
    return show_bubble(node, text, title);
}

Node* add_item_tip(const Node& node, int32_t item) {
    const JXItemCsv* row = get_item_of(item);
    return row ? show_bubble(node, row->get_item_desc(), row->get_item_name(), item) : nullptr;
}

void add_base_tip2(Widget* widget, int32_t item) {
    if (!widget) return;
    widget->on_click([widget, item] { add_item_tip(*widget, item); });
}

void add_base_tip3(Widget* widget, std::string text, std::string title) {
    if (!widget) return;
    widget->on_click(
        [widget, text = std::move(text), title = std::move(title)] { add_base_tip(*widget, text, title); });
}
