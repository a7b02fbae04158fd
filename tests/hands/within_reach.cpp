#include "tests/hands/within_reach.h"

#include <algorithm>
#include <ranges>

#include "engine/stage.h"

namespace {

void collect_touchable(Node& node, std::vector<Widget*>& all) {
    if (!node.visible()) return;
    for (const auto& child : node.children() | std::views::reverse) collect_touchable(*child, all);
    auto* widget = dynamic_cast<Widget*>(&node);
    if (widget && widget->touch_enabled()) all.push_back(widget);
}

}  // namespace

std::vector<Widget*> hands::within_reach() {
    std::vector<Widget*> all, reached;
    collect_touchable(stage().root(), all);
    for (Widget* widget : all) {
        const Vec2 middle = centre_of(*widget);
        const auto in_the_way = [&](Widget* other) {
            return other == widget || (other->swallows() && other->hit(middle));
        };
        if (stage().root().holds_world_point(middle) && *std::ranges::find_if(all, in_the_way) == widget) {
            reached.push_back(widget);
        }
    }
    return reached;
}

std::string hands::names_within_reach() {
    std::string names;
    for (const Widget* widget : within_reach()) names += widget->parent()->name() + "/" + widget->name() + " ";
    return names;
}

std::vector<Widget*> hands::ways_out() {
    const auto widgets = within_reach();
    std::vector<Widget*> ways;
    for (const char* name : {"btn_ok", "btn_close", "btn_back", "btnClose", "btnBack", "Button_close", "Button_back",
                             "backBTN", "back", "Leave", "btnPause"}) {
        if (const auto found = std::ranges::find(widgets, name, &Node::name); found != widgets.end())
            ways.push_back(*found);
    }
    return ways;
}

Widget* hands::way_out() {
    const auto ways = ways_out();
    return ways.empty() ? nullptr : ways.front();
}

void hands::flick(Vec2 point) {
    stage().finger_down(0, point);
    stage().finger_up(0, point);
}

Vec2 hands::centre_of(const Node& node) { return node.to_world({node.size().w / 2, node.size().h / 2}); }
