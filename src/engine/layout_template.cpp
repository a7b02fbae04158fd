#include "base/text.h"
#include "engine/layout_file.h"

namespace {

constexpr size_t kLongestText = 10'000;

bool put_into_slot(Json& widget, const Json::List& widgets) {
    if (!widget["slot"].flag()) {
        Json::List children = widget["widgets"].list();
        for (Json& child : children) {
            if (!put_into_slot(child, widgets)) continue;
            widget.set("widgets", std::move(children));
            return true;
        }
        return false;
    }
    Json::List children = widget["widgets"].list();
    children.insert(children.end(), widgets.begin(), widgets.end());
    widget.set("widgets", std::move(children));
    return true;
}

}  // namespace

Json put_arguments(const Json& value, const Json& arguments) {
    if (value.is_text()) {
        const std::string& text = value.text();
        if (text.starts_with('$') && arguments.has(text.substr(1))) return arguments[text.substr(1)];
        if (text.find('{') == text.npos) return value;
        std::string filled = text;
        for (const auto& [name, argument] : arguments.fields()) {
            const std::string words = argument.as_text();
            if (filled.size() + words.size() > kLongestText) break;  // a template that swells from level to level
            filled = replace_all(std::move(filled), "{" + name + "}", words);
        }
        return filled;
    }
    if (value.is_list()) {
        Json::List list;
        for (const Json& entry : value.list()) list.push_back(put_arguments(entry, arguments));
        return list;
    }
    if (value.is_object()) {
        Json::Fields fields;
        for (const auto& [name, field] : value.fields()) fields.emplace_back(name, put_arguments(field, arguments));
        return fields;
    }
    return value;
}

Json expand_template(const Json& from, const Json& use) {
    Json arguments{Json::Fields()};
    for (const auto& [name, fallback] : from["args"].fields())
        arguments.set(name, use.has(name) ? use[name] : fallback);
    Json::Fields kept;
    for (const auto& field : from.fields()) {
        if (field.first != "args") kept.push_back(field);
    }
    Json widget = put_arguments(kept, arguments);
    for (const auto& [name, field] : use.fields()) {
        if (name != "kind" && name != "widgets" && !arguments.has(name)) widget.set(name, field);
    }
    if (const auto& widgets = use["widgets"].list(); !widgets.empty() && !put_into_slot(widget, widgets)) {
        widget.set("slot", true);
        put_into_slot(widget, widgets);
    }
    return widget;
}
