#include "base/log.h"
#include "engine/layout_file.h"
#include "engine/list.h"
#include "engine/panel.h"
#include "engine/places.h"

namespace {

constexpr int kMostDepth = 24, kMostWidgets = 5000, kMostValues = 20'000;  // more come from nobody who means well

/// What is left of this many values when those of a JSON are taken off; none are counted further than needed.
int without(int left, const Json& json) {
    --left;
    for (const Json& value : json.list()) {
        if (left <= 0) break;
        left = without(left, value);
    }
    for (const auto& [name, value] : json.fields()) {
        if (left <= 0) break;
        left = without(left, value);
    }
    return left;
}

/// Where the children of a widget go: what scrolls has an inner panel.
Node& home_of(Node& node) {
    auto* view = dynamic_cast<ScrollView*>(&node);
    return view ? view->inner() : node;
}

/// What has no size of its own fills its parent, unless the file says otherwise.
bool fills_by_itself(std::string_view kind) {
    return kind.empty() || kind == "panel" || kind == "list" || kind == "scroll" || kind == "clip";
}

Places::Flow read_flow(const Json& widget) {
    const std::string& kind = widget["kind"].text();
    return {.kind = kind == "row"      ? Places::Flow::Row
                    : kind == "column" ? Places::Flow::Column
                    : kind == "grid"   ? Places::Flow::Grid
                                       : Places::Flow::None,
            .columns = static_cast<int>(widget["columns"].integer(1)),
            .gap = static_cast<float>(widget["gap"].number()),
            .align = widget["align"].text() == "left"    ? 0
                     : widget["align"].text() == "right" ? 1
                                                         : 0.5f,
            .spread = widget["spread"].flag(),
            .stretch = widget["stretch"].flag(),
            .fit = !widget.has("size")};
}

}  // namespace

void LayoutBuilder::report(std::string_view subject, std::string_view fault) {
    log_line("Layout", {{"file", file_.name}, {"widget", subject}}, fault);
}

Owned<Node> LayoutBuilder::build(const Json& widget) {
    Json made;
    Owned<Node> node = make(expand(widget, made));
    node->set_visible(true);
    return node;
}

const Json& LayoutBuilder::expand(const Json& use, Json& made) {
    const Json* widget = &use;
    for (int depth = 0; depth < kMostDepth; ++depth) {
        const std::string& kind = (*widget)["kind"].text();
        const Json& own = file_.json["templates"][kind];
        const Json& from = own.is_null() ? LayoutFile::kit().json["templates"][kind] : own;
        if (from.is_null()) return *widget;
        made = expand_template(from, *widget);
        widget = &made;
        if (without(kMostValues, made) <= 0) break;
    }
    report((*widget)["kind"].text(), "is made of itself");
    return made = Json::Fields();
}

bool LayoutBuilder::has_room(std::string_view kind) {
    if (++count_ <= kMostWidgets && depth_ <= kMostDepth) return true;
    if (!std::exchange(full_, true)) report(kind, "is in too many others, or there are too many");
    return false;
}

Owned<Node> LayoutBuilder::make(const Json& widget) {
    const std::string& kind = widget["kind"].text();
    if (!has_room(kind)) return make_node<Panel>();
    Owned<Node> node = make_widget(kind, widget);
    if (!node) {
        report(kind, "is no kind of widget");
        node = make_node<Panel>();
    }
    ++depth_;
    fill(*node, widget);
    --depth_;
    return node;
}

void LayoutBuilder::fill(Node& node, const Json& widget) {
    set_common_fields(node, widget);
    for (const auto& [name, value] : widget.fields()) {
        if (!is_widget_field(name)) report(name, "is no field of a widget");
    }
    const Json::List& children = widget["widgets"].list();
    const Places::Flow flow = read_flow(widget);
    if (children.empty() && flow.kind == Places::Flow::None) return;
    auto places = std::make_unique<Places>(flow);
    for (const Json& child : children) add_child(node, child, *places, flow.kind != Places::Flow::None);
    for (const auto& [word, meant] : places->unknown_words(home_of(node))) {
        report(word, "is neither a place nor a widget beside this one" + meant);
    }
    home_of(node).set_arranger(std::move(places));
}

void LayoutBuilder::add_child(Node& node, const Json& widget, Places& places, bool flows) {
    const Json& condition = widget["if"];
    if (widget.has("if") && !(condition.is_text() ? !condition.text().empty() : condition.flag())) return;
    if (widget.has("repeat")) {
        Json::Fields once;
        for (const auto& field : widget.fields()) {
            if (field.first != "repeat") once.push_back(field);
        }
        const Json::List& values = widget["repeat"].list();  // or only how many
        const int64_t times = values.empty() ? widget["repeat"].integer() : static_cast<int64_t>(values.size());
        for (int64_t n = 1; n <= times && has_room(widget["kind"].text()); ++n) {  // also for what an "if" leaves out
            const Json& value = widget["repeat"][static_cast<size_t>(n - 1)];
            add_child(node, put_arguments(once, Json::Fields{{"n", n}, {"value", value}}), places, flows);
        }
        return;
    }
    Json made;
    const Json& whole = expand(widget, made);
    Owned<Node> child = make(whole);
    if (auto* list = dynamic_cast<List*>(&node)) {
        list->push(std::move(child));
    } else {
        const bool fills = !flows && !whole.has("at") && !whole.has("size") && fills_by_itself(whole["kind"].text());
        places.add(home_of(node).add(std::move(child)), fills ? Json("fill") : whole["at"]);
    }
}
