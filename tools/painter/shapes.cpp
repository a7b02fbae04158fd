#include "shapes.h"

#include <algorithm>
#include <ranges>

#include "base/files.h"
#include "base/mistakes.h"
#include "base/text.h"

struct Shapes::Drawing {
    std::string svg;
    std::set<std::string>& faults;
    std::string shape;
    const Values* colours;
    int ids = 0;
    int depth = 0;
};

namespace {

std::string padded(int64_t value, size_t width) {
    std::string text = std::to_string(value);
    return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

/// Cuts `name="value"` pairs out of a tag's inside.
Values attributes_of(std::string_view tag) {
    Values attributes;
    while (true) {
        const size_t equals = tag.find("=\"");
        if (equals == std::string_view::npos) return attributes;
        const size_t end = std::min(tag.find('"', equals + 2), tag.size());
        attributes.set(trim(tag.substr(0, equals)), std::string(tag.substr(equals + 2, end - equals - 2)));
        tag.remove_prefix(std::min(end + 1, tag.size()));
    }
}

bool find_own(const Values& values, std::string_view name) {
    return std::ranges::any_of(values.own, [&](const auto& pair) { return pair.first == name; });
}

/// The '>' that ends a tag: not one that stands in an attribute.
size_t end_of_tag(std::string_view text, size_t at) {
    bool quoted = false;
    for (; at < text.size(); ++at) {
        if (text[at] == '"') quoted = !quoted;
        if (text[at] == '>' && !quoted) return at;
    }
    return std::string_view::npos;
}

/// Where the element that is open ends, counting elements of the same name inside it.
size_t find_close(std::string_view text, std::string_view tag) {
    const std::string open = "<:" + std::string(tag), close = "</:" + std::string(tag) + ">";
    int depth = 1;
    for (size_t at = 0; at < text.size(); ++at) {
        if (text.substr(at).starts_with(open)) ++depth;
        if (text.substr(at).starts_with(close) && --depth == 0) return at;
    }
    return text.size();
}

}  // namespace

std::vector<std::string> range_of(std::string_view text) {
    std::vector<std::string> values;
    for (const auto part : string_split(text, ',')) {
        const size_t dots = part.find("..");
        if (dots == std::string_view::npos) {
            values.emplace_back(part);
            continue;
        }
        const auto first = part.substr(0, dots);
        const int64_t from = to_integer(first).value_or(0), to = to_integer(part.substr(dots + 2)).value_or(from);
        const size_t width = first.starts_with('0') ? first.size() : 0;
        for (int64_t i = from; i <= to; ++i) values.push_back(padded(i, width));
    }
    return values;
}

Shapes::Shapes(const std::filesystem::path& folder, const Marks& marks) : marks_(marks) {
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() == ".svg") shapes_[entry.path().stem().string()] = read_file(entry.path());
    }
}

std::string Shapes::draw(std::string_view shape, Values& values, std::set<std::string>& faults) const {
    Drawing drawing{.faults = faults, .shape = std::string(shape), .colours = values.outer};
    Values none;
    expand_tag(shape, values, {}, none, drawing);
    return std::move(drawing.svg);
}

void Shapes::expand(std::string_view text, Values& values, Drawing& drawing) const {
    std::vector<std::string> unknown;
    while (!text.empty()) {
        const size_t open = text.find("<:");
        drawing.svg += fill_in(text.substr(0, open), values, unknown);
        if (open == std::string_view::npos) break;
        const size_t end = end_of_tag(text, open);
        if (end == std::string_view::npos) break;
        auto inside = text.substr(open + 2, end - open - 2);
        text.remove_prefix(end + 1);

        const bool closed = inside.ends_with('/');
        if (closed) inside.remove_suffix(1);
        const auto tag = inside.substr(0, inside.find_first_of(" \n"));
        Values attributes = attributes_of(inside.substr(tag.size()));
        const bool defaults = tag == "default";
        if (defaults || tag == "let") {
            for (const auto& [name, value] : attributes.own) {  // one after the other: they may use each other
                if (!defaults || !find_own(values, name)) values.set(name, fill_in(value, values, unknown));
            }
            continue;
        }
        for (auto& [name, value] : attributes.own) value = fill_in(value, values, unknown);

        std::string_view body;
        if (!closed) {
            const size_t close = find_close(text, tag);
            body = text.substr(0, close);
            text.remove_prefix(std::min(close + tag.size() + 4, text.size()));
        }
        expand_tag(tag, attributes, body, values, drawing);
    }
    for (const auto& word : unknown) drawing.faults.insert(drawing.shape + ": nothing is called '" + word + "'");
}

void Shapes::expand_tag(std::string_view tag, Values& given, std::string_view body, Values& values,
                        Drawing& drawing) const {
    const auto attribute = [&](std::string_view name) {
        const auto* value = given.find(name);
        return value ? *value : std::string();
    };
    if (tag == "each") {
        for (const auto& [name, range] : std::vector(given.own)) {
            for (auto& value : range_of(range)) {
                values.set(name, std::move(value));
                expand(body, values, drawing);
            }
        }
    } else if (tag == "if") {
        if (is_true(attribute("test"))) expand(body, values, drawing);
    } else if (tag == "mark") {
        const std::string name = attribute("name");
        if (!marks_.empty() && !marks_.has(name)) {
            drawing.faults.insert("there is no mark '" + name + "'" + suggest(name, marks_.names()));
        }
        drawing.svg += marks_.body(name);
    } else if (const auto shape = shapes_.find(tag); shape != shapes_.end() && drawing.depth < 16) {
        given.outer = drawing.colours;
        given.set("id", "g" + std::to_string(++drawing.ids));
        const std::string outside = std::exchange(drawing.shape, std::string(tag));
        ++drawing.depth;
        expand(shape->second, given, drawing);
        --drawing.depth;
        drawing.shape = outside;
    } else {
        const auto names = std::views::keys(shapes_);
        drawing.faults.insert("there is no shape '" + std::string(tag) + "'" +
                              suggest(tag, {names.begin(), names.end()}));
    }
}
