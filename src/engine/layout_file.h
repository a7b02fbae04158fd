#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/json.h"
#include "engine/node.h"

/// A layout file as it was read. The trees made from it keep it, since rows are made from its templates later.
struct LayoutFile {
    std::string name;  // for the log
    Json json;

    static bool exists(std::string_view path);
    static std::shared_ptr<const LayoutFile> read(std::string_view path);    // none where it is missing or no layout
    static std::shared_ptr<const LayoutFile> in_use(std::string_view path);  // one that somebody holds, or none
    static const LayoutFile& kit();                                          // the templates that all layouts share

    /// What makes this template, or any widget of that name; null where there is none.
    Json find_template(std::string_view name) const;
};

/// The file that this widget's view was loaded from, "layouts/tavern/Draw.json"; "" where it has none.
std::string layout_around(const Node& node);

/// Makes widgets from what a file says.
class LayoutBuilder {
public:
    explicit LayoutBuilder(const LayoutFile& file) : file_(file) {}
    Owned<Node> build(const Json& widget);      // alone: shown, and in no place
    void fill(Node& node, const Json& widget);  // what the file says of a widget, and its children

private:
    /// What a use of a template stands for, kept in `made`; any other widget is itself.
    const Json& expand(const Json& use, Json& made);
    bool has_room(std::string_view kind);  // for one more
    Owned<Node> make(const Json& widget);
    void add_child(Node& node, const Json& widget, class Places& places, bool flows);
    void report(std::string_view subject, std::string_view fault);

    const LayoutFile& file_;
    int depth_ = 0, count_ = 0;
    bool full_ = false;
};

/// What a use of a template says put into the template: "$title" stands for the whole value, {title} for its text.
/// Arguments that the use doesn't give have the template's defaults; whatever else it says holds for the outermost
/// widget, and its "widgets" go where the template has its "slot".
Json expand_template(const Json& from, const Json& use);
Json put_arguments(const Json& value, const Json& arguments);

/// Makes one of the engine's widgets, or one that was added; none for an unknown kind.
Owned<Node> make_widget(std::string_view kind, const Json& fields);
/// What every kind has: name, anchor, colour and so on.
void set_common_fields(Node& node, const Json& fields);
bool is_widget_field(std::string_view name);
