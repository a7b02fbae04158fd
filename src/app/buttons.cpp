#include "app/buttons.h"

#include "engine/layout.h"

Widget* add_btn_node_sfx_click(Widget* widget, ClickHandler handler, std::optional<int> tag) {
    if (!add_sfx_touch_node_click(widget, {}, tag)) return nullptr;
    if (handler.call) widget->on_click([widget, call = std::move(handler.call)] { call(*widget); });
    return widget;
}

Widget* add_btn_name_sfx_click(std::string_view name, ClickHandler handler, Node* parent, std::optional<int> tag) {
    return add_btn_node_sfx_click(getWidgetByName<Widget>(parent, name), std::move(handler), tag);
}

Widget* add_sfx_touch_node_click(Widget* widget, TouchHandler handler, std::optional<int> tag) {
    if (!widget) return nullptr;
    if (tag) widget->set_extra_tag(*tag);
    widget->on_click({});
    widget->on_touch([widget, handler = std::move(handler)](const Touch& touch) {
        if (handler) handler(*widget, touch);
    });
    return widget;
}

Widget* add_btn_cb(std::string_view name, TouchHandler handler, Node* parent) {
    return add_sfx_touch_node_click(getWidgetByName<Widget>(parent, name), std::move(handler));
}

bool is_in_node(const Node& node, Vec2 world) {
    return node.parent() && node.bounding_box().contains(node.parent()->from_world(world));
}

void offset_btn_title(Button& button, Vec2 way) { button.title().set_position(button.title().position() + way); }

void change_btn_normal(Button& button, bool selected, const std::string& on, const std::string& off) {
    button.set_picture(selected ? on : off);
}

Owned<Button> create_back_btn(std::function<void()> on_click) {
    auto button = make_node<Button>("temple/YL_fanhui.png");
    button->set_position({71, 69});
    button->on_click(std::move(on_click));
    return button;
}

Owned<Button> cerate_debug_btn(std::string_view title, float font_size, Size size) {
    auto button = make_node<Button>("pubres/toumi2.png", title);
    button->set_size(size);
    button->title().set_font_size(font_size);
    return button;
}
