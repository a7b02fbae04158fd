#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/node.h"

/// A layout file says what a screen consists of; code only fills it. It is a small JSON text that a person writes:
///
///     {"size": "screen", "widgets": [
///         {"kind": "window", "title": "酒馆"},
///         {"kind": "button", "name": "btn_one", "text": "召唤", "at": ["centre", "bottom 180"]},
///         {"kind": "label", "name": "txt_num1", "style": "price", "at": ["after btn_one 12", "same btn_one"]}]}
///
/// Kinds that aren't widgets of the engine are templates of content/layouts/kit.json, with arguments.

/// A tree of named widgets, or none (and one log line) where the file is missing or no layout. Layouts are found by
/// name alone, or by sub-folder and name.
Owned<Node> load_ui_layout(std::string_view name, std::string_view folder = {});

/// One widget of a layout's named template, made again: its looks, sizes, names, tags and nesting, nobody's handlers.
Owned<Node> make_from_template(const Node& layout, std::string_view name);

/// Connects the widgets of a layout with the fields of a struct beside the view:
///
///     struct TavernLayout {
///         static constexpr auto kLayout = "tavern";
///         Button* draw; Label* price;
///         void bind(Binder& b) { b("btn_one", draw)("txt_num1", price); }
///     };
///
/// A widget that is missing, or of another kind, is reported by layout and name, and a harmless stand-in takes its
/// place: a screen never crashes for its looks, and a bound pointer is never null.
class Binder {
public:
    Binder(Node& root, std::string_view layout) : root_(root), layout_(layout) {}

    template <class T>
    Binder& operator()(std::string_view name, T*& field) {
        Node* found = root_.find(name);
        field = dynamic_cast<T*>(found);
        if (!field) {
            report(name, found != nullptr);
            field = &root_.add(make_node<T>());
            field->set_visible(false);
        }
        return *this;
    }

    /// A row, cell or card that stands in the layout as a template and is made again by `make_row`.
    template <class Row>
    Binder& row(std::string_view name) {
        check_template(name);
        return *this;
    }

    const std::vector<std::string>& missing() const { return missing_; }

private:
    void report(std::string_view name, bool other_kind);
    void check_template(std::string_view name);

    Node& root_;
    std::string layout_;
    std::vector<std::string> missing_;
};

/// A layout with its struct: `Bound<TavernLayout> ui = load_bound<TavernLayout>(); ui->price->set_text("300");`
template <class Widgets>
struct Bound {
    Owned<Node> node;  // moved into the tree by the view
    Widgets widgets;
    Widgets* operator->() { return &widgets; }
};

template <class Widgets>
Bound<Widgets> load_bound() {
    Bound<Widgets> bound{load_ui_layout(Widgets::kLayout), {}};
    if (!bound.node) bound.node = make_node<Node>();
    Binder binder(*bound.node, Widgets::kLayout);
    bound.widgets.bind(binder);
    return bound;
}
