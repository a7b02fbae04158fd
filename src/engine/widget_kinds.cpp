#include <map>
#include <set>

#include "engine/board.h"
#include "engine/button.h"
#include "engine/check_box.h"
#include "engine/clip_node.h"
#include "engine/edit_box.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/layout_file.h"
#include "engine/list.h"
#include "engine/panel.h"
#include "engine/progress.h"
#include "engine/rich_text.h"
#include "engine/skeleton.h"
#include "engine/slider.h"
#include "engine/theme.h"
#include "engine/touch_catcher.h"

namespace {

using Make = std::function<Owned<Node>(const Json&)>;

float number(const Json& value, float fallback = 0) { return static_cast<float>(value.number(fallback)); }
Vec2 pair(const Json& value, Vec2 fallback = {}) {
    return {number(value[0], fallback.x), number(value[1], fallback.y)};
}
Picture picture(const Json& path) { return path.text().empty() ? Picture() : find_picture(path.text()); }

/// "left", "right", "top", "bottom"; what isn't said is centred.
void read_align(const Json& value, AlignX& x, AlignY& y) {
    const auto read = [&](const std::string& word) {
        if (word == "left") x = AlignX::Left;
        if (word == "right") x = AlignX::Right;
        if (word == "top") y = AlignY::Top;
        if (word == "bottom") y = AlignY::Bottom;
    };
    read(value.text());
    for (const Json& word : value.list()) read(word.text());
}

TextStyle read_style(const Json& json, std::string_view fallback) {
    TextStyle style = theme_text(json.has("style") ? std::string_view(json["style"].text()) : fallback);
    if (json.has("colour")) style.color = theme_color(json["colour"].text());
    style.size = number(json["font_size"], style.size);
    return style;
}

Owned<Node> make_label(const Json& json) {
    auto label = make_node<Label>(json["text"].as_text(), read_style(json, "body"));
    AlignX x = AlignX::Centre;
    AlignY y = AlignY::Centre;
    read_align(json["align"], x, y);
    label->set_align(x, y);
    if (json.has("wrap")) label->set_wrap(number(json["wrap"]));
    if (json.has("one_line")) label->set_one_line(json["one_line"].flag());
    return label;
}

Owned<Node> make_button(const Json& json) {
    auto button = make_node<Button>();
    button->set_picture(picture(json["picture"]), picture(json["pressed"]), picture(json["dimmed"]));
    if (json.has("text")) {
        button->title().set_style(theme_text(json.has("style") ? std::string_view(json["style"].text()) : "button"));
        button->set_title(json["text"].as_text());
    }
    if (json.has("font_size")) button->title().set_font_size(number(json["font_size"]));
    if (json.has("zoom")) button->set_zoom(number(json["zoom"]));
    button->set_sound(json["sound"].text());
    return button;
}

void set_scrolling(ScrollView& view, const Json& json) {
    view.set_bounce(json["bounce"].flag(true));
    view.set_bar(json["bar"].flag(true));
    view.set_clipping(json["clipping"].flag(true));
    view.set_scrolling(json["scrolling"].flag(true));
}

Direction direction(const Json& json) {
    return json["direction"].text() == "across" ? Direction::Horizontal
           : json["direction"].text() == "both" ? Direction::Both
                                                : Direction::Vertical;
}

Owned<Node> make_list(const Json& json) {
    auto list = make_node<List>(direction(json));
    set_scrolling(*list, json);
    list->set_gap(number(json["gap"]));
    list->set_margin(number(json["margin"][0]), number(json["margin"][1]));
    list->set_stretch(json["stretch"].flag());
    list->set_spread(json["spread"].flag());
    list->set_columns(static_cast<int>(json["columns"].integer(1)));
    return list;
}

Owned<Node> make_scroll(const Json& json) {
    auto view = make_node<ScrollView>(direction(json));
    set_scrolling(*view, json);
    const Vec2 inner = pair(json["inner"]);
    view->set_inner_size({inner.x, inner.y});
    return view;
}

Owned<Node> make_progress(const Json& json) {
    auto bar = make_node<Progress>(json["picture"].text(), json["back"].text());
    bar->set_edge(number(json["edge"]));
    bar->set_percent(number(json["percent"], 100));
    if (json["grows"].text() == "up") bar->set_bar({}, {0, 1});
    if (json["grows"].text() == "round") bar->set_radial();
    return bar;
}

Owned<Node> make_edit(const Json& json) {
    auto edit = make_node<EditBox>();
    edit->set_style(read_style(json, "field"));
    edit->set_placeholder(json["placeholder"].text());
    edit->set_limit(static_cast<size_t>(std::max<int64_t>(0, json["limit"].integer())));
    edit->set_text(json["text"].text());
    return edit;
}

Owned<Node> make_rich(const Json& json) {
    const TextStyle style = read_style(json, "body");
    auto rich = make_node<RichText>();
    if (json.has("wrap")) rich->set_wrap(number(json["wrap"]));
    make_rich_text(*rich, json["text"].as_text(), style);
    return rich;
}

Owned<Node> make_moving_picture(const Json& json) {
    auto skeleton = make_skeleton(json["picture"].text());
    skeleton->setAnimation(0, json["animation"].text(), json["loop"].flag(true));
    return skeleton;
}

Owned<Node> make_panel(const Json&) { return make_node<Panel>(); }

std::map<std::string, Make, std::less<>> engine_kinds() {
    return {
        {"", make_panel},
        {"panel", make_panel},
        {"row", make_panel},
        {"column", make_panel},
        {"grid", make_panel},
        {"catcher", [](const Json&) { return make_node<TouchCatcher>(); }},
        {"image", [](const Json& json) { return make_node<Image>(picture(json["picture"])); }},
        {"board", [](const Json& json) { return make_node<Board>(picture(json["picture"])); }},
        {"digits",
         [](const Json& json) { return make_node<DigitImage>(json["picture"].text(), json["text"].as_text()); }},
        {"label", make_label},
        {"rich", make_rich},
        {"button", make_button},
        {"list", make_list},
        {"scroll", make_scroll},
        {"progress", make_progress},
        {"skeleton", make_moving_picture},
        {"slider", [](const Json&) { return make_node<Slider>(); }},
        {"check", [](const Json&) { return make_node<CheckBox>(); }},
        {"edit", make_edit},
        {"clip",
         [](const Json& json) {
             return json.has("picture") ? make_node<ClipNode>(json["picture"].text()) : make_node<ClipNode>();
         }},
    };
}

struct Kinds {
    std::map<std::string, Make, std::less<>> makers = engine_kinds();
    std::set<std::string, std::less<>> more_fields;
};

/// Part of the program, like the views that need them: no client's end takes them away.
Kinds& kinds() {
    static Kinds known;
    return known;
}

}  // namespace

void add_widget_kind(std::string_view kind, std::initializer_list<std::string_view> fields, Make make) {
    kinds().makers.insert_or_assign(std::string(kind), std::move(make));
    kinds().more_fields.insert(fields.begin(), fields.end());
}

Owned<Node> make_widget(std::string_view kind, const Json& fields) {
    const auto& makers = kinds().makers;
    const auto found = makers.find(kind);
    return found == makers.end() ? Owned<Node>() : found->second(fields);
}

void set_common_fields(Node& node, const Json& json) {
    node.set_name(json["name"].text());
    node.set_tag(static_cast<int>(json["tag"].integer()));
    node.set_extra_tag(static_cast<int>(json["extra_tag"].integer()));
    node.set_z(static_cast<int>(json["z"].integer()));
    if (json.has("anchor")) node.set_anchor(pair(json["anchor"]));
    if (json.has("size")) {
        const Vec2 size = pair(json["size"], {node.size().w, node.size().h});
        node.set_size({size.x, size.y});
    }
    if (json.has("scale")) node.set_scale(number(json["scale"]));
    if (json.has("rotation")) node.set_rotation(number(json["rotation"]));
    if (json.has("colour")) node.set_color(theme_color(json["colour"].text()));
    if (json.has("opacity")) node.set_opacity(number(json["opacity"]));
    node.set_grey(json["grey"].flag());
    node.set_visible(!json["hidden"].flag());
    node.set_mirrored(json["mirrored"].flag());
    auto* widget = dynamic_cast<Widget*>(&node);
    if (!widget) return;
    if (json.has("touch")) widget->set_touch_enabled(json["touch"].flag());
    if (json.has("swallow")) widget->set_swallow(json["swallow"].flag());
}

/// A misspelt field would be nobody's; so each is known here.
bool is_widget_field(std::string_view name) {
    static const std::set<std::string_view> known{
        "kind",      "name",    "tag",       "extra_tag", "z",           "anchor",   "size",      "scale",
        "rotation",  "colour",  "opacity",   "grey",      "hidden",      "mirrored", "touch",     "swallow",
        "at",        "widgets", "templates", "slot",      "if",          "text",     "style",     "font_size",
        "align",     "wrap",    "one_line",  "picture",   "pressed",     "dimmed",   "zoom",      "direction",
        "gap",       "margin",  "columns",   "bounce",    "bar",         "clipping", "scrolling", "inner",
        "back",      "edge",    "percent",   "grows",     "placeholder", "limit",    "spread",    "stretch",
        "animation", "loop",    "sound"};
    return known.contains(name) || kinds().more_fields.contains(name);
}
