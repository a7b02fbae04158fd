#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/widget.h"

class Json;

/// A layout file says what a screen consists of; code only fills it. It is a small JSON text that a person writes, see
/// content/layouts/README.md:
///
///     {"widgets": [
///         {"kind": "window", "title": "酒馆"},
///         {"kind": "button", "name": "btn_one", "text": "召唤", "at": ["centre", "bottom 180"]},
///         {"kind": "label", "name": "txt_num1", "style": "price", "at": ["after btn_one 12", "centre btn_one"]}]}

// Loading -------------------------------------------------------------------------------------------------------------

/// A tree of named widgets, or none (and one log line) where the file is missing or no layout.
Owned<Node> loadJsonUI(std::string_view file);                                        // "BagView.json"
Owned<Node> loadQvJsonUI(std::string_view file);                                      // "logins/DwnPack.xui"
Owned<Node> load_ui_layout(std::string_view name, std::string_view sub_folder = {});  // either, whichever there is
void prefer_own_layouts(bool on);  // where there are both: those of loadQvJsonUI

/// Reads the kit anew: an update brought another.
void reload_kit();

/// Puts in the texts whose ids stand in the widgets' tags. A button without a title stays without one.
void set_label_defalut(Node& root);

/// Look-ups start at a given widget, because names repeat. None where there is no such widget, or one of another kind.
template <class T = Node>
T* getWidgetByName(Node* parent, std::string_view name) {
    return parent ? dynamic_cast<T*>(parent->find(name)) : nullptr;
}

/// A widget of a layout made again, by its name or by that of a template: its looks, sizes, names, tags and nesting,
/// nobody's handlers, and visible. `near` is any widget of the layout. Never none: a missing one is an empty panel.
Owned<Node> make_from_template(const Node& near, std::string_view name);

/// Lets layouts contain widgets of another kind, with fields of their own: {"kind": "skeleton", "file": "…"}.
void add_widget_kind(std::string_view kind, std::initializer_list<std::string_view> fields,
                     std::function<Owned<Node>(const Json& fields)> make);

// Binding -------------------------------------------------------------------------------------------------------------

/// Connects the widgets of a layout with the fields of a struct beside the view:
///
///     struct TavernLayout {
///         static constexpr auto kLayout = "tavern";
///         Button* draw; Label* price; std::array<Image*, 5> stars; List* heroes;
///         void bind(Binder& b) { b("btn_one", draw)("txt_num1", price)("star_{n}", stars)("list",
///         heroes).row<HeroRow>(); }
///     };
///
/// A widget that is missing, or of another kind, is reported by layout and name, and a harmless stand-in takes its
/// place: a screen never crashes for its looks, and a bound pointer is never null. Where names repeat, a path leads to
/// the right one: "card_2/icon".
class Binder {
public:
    enum class Rows { Skip, Check };
    Binder(Node& root, std::string_view layout, Rows rows = Rows::Skip) : root_(root), layout_(layout), rows_(rows) {}

    template <class T>
    Binder& operator()(std::string_view path, T*& field) {
        Node* found = find(path);
        field = dynamic_cast<T*>(found);
        if (!field) {
            report(path, found ? "has another kind" : "is missing");
            field = &root_.add(make_node<T>());
            field->set_visible(false);
        }
        return *this;
    }

    /// Numbered widgets or parts, from 1: {n} stands for the number.
    template <class T, size_t count>
    Binder& operator()(std::string_view path, std::array<T, count>& fields) {
        for (size_t i = 0; i < count; ++i) (*this)(numbered(path, i + 1), fields[i]);
        return *this;
    }

    /// A widget with a struct for what is in it, such as a piece of the kit: b("btn_one", one) for a PriceButton one.
    template <class Part>
    requires requires(Part& part, Binder& binder) { part.bind(binder); }
    Binder& operator()(std::string_view path, Part& part);

    /// The widget as a whole: what a row is clicked on.
    Binder& self(Widget*& field) { return (*this)("", field); }

    /// Names a row type of this layout, so that the test which binds all layouts binds its template too.
    template <class Row>
    Binder& row();

    const std::vector<std::string>& faults() const { return faults_; }

private:
    template <class Part>
    Binder& bind_inside(Node& root, std::string_view name, Part& part);
    Node* find(std::string_view path) const;
    static std::string numbered(std::string_view path, size_t number);
    void report(std::string_view path, std::string_view fault);

    Node& root_;
    std::string layout_;
    Rows rows_;
    std::vector<std::string> faults_;
};

/// A layout with its struct: `auto ui = load_bound<TavernLayout>(); ui->price->set_text("300");`
template <class Widgets>
struct Bound {
    Owned<Node> node;  // moved into the tree by the view
    Widgets widgets;
    Widgets* operator->() { return &widgets; }
};

template <class Widgets>
Bound<Widgets> load_bound();

// Rows ----------------------------------------------------------------------------------------------------------------

/// What a row type is in: it lives as long as the row, so its callbacks may use `this`. It takes touches and passes
/// them on, as cells do, and is as large as its template.
template <class Row>
struct RowNode;

/// A row, cell or card, made from the template that its type names, and bound:
///
///     struct HeroRow {
///         static constexpr auto kTemplate = "hero_row";
///         Label* name; Widget* cell;
///         void bind(Binder& b) { b("name", name).self(cell); }
///         void show(const Hero& hero) { name->set_text(hero.name); }
///     };
///     panel.add(make_row<HeroRow>(panel)).row.show(hero);      // or in a list: list.add_row<HeroRow>().show(hero)
template <class Row>
Owned<RowNode<Row>> make_row(const Node& near);

/// Loads and binds every layout that this program uses, without building a view: one line for each widget that is
/// missing. What `load_bound` is called for is known by itself.
std::vector<std::string> find_layout_faults();

#include "engine/layout_inline.h"
