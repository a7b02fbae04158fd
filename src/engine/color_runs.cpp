#include <charconv>

#include "base/text.h"
#include "engine/rich_text.h"

namespace {

/// "{0xff0000" at the beginning of a text: its colour.
std::optional<Color> run_color(std::string_view text) {
    constexpr size_t kMark = 3, kDigits = 6;
    if (!text.starts_with("{0x") || text.size() < kMark + kDigits) return {};
    uint32_t rgb = 0;
    const char* const end = text.data() + kMark + kDigits;
    const auto read = std::from_chars(text.data() + kMark, end, rgb, 16);
    return read.ptr == end ? std::optional(Color::hex(rgb)) : std::nullopt;
}

}  // namespace

std::vector<RichElement> read_color_runs(std::string_view marked, const TextStyle& style) {
    const std::string whole = replace_all(std::string(marked), "\\n", "\n");  // as tables write it
    std::vector<RichElement> runs;
    const auto push = [&](std::string_view words, const TextStyle& look) {
        if (!words.empty()) runs.push_back(RichWords{std::string(words), look});
    };
    std::string_view text = whole;
    while (true) {
        const size_t open = text.find("{0x");
        const size_t close = open == text.npos ? open : text.find('}', open);
        if (close == text.npos) break;
        const auto color = run_color(text.substr(open, close - open));
        push(text.substr(0, color ? open : close + 1), style);
        if (color) {
            TextStyle look = style;
            look.color = *color;
            push(text.substr(open + 9, close - open - 9), look);
        }
        text.remove_prefix(close + 1);
    }
    push(text, style);
    return runs;
}

void make_rich_text(RichText& node, std::string_view text, const TextStyle& style) {
    node.set(read_color_runs(text, style));
}

void make_rich_text(RichText& node, std::string_view text, float size, Color color, std::string_view font) {
    make_rich_text(node, text, {.font = std::string(font), .size = size, .color = color});
}

RichText& create_rich_txt_node(std::string_view text, Label& label, std::string_view name) {
    Node& parent = *label.parent();
    if (Node* earlier = parent.child(name)) earlier->remove();
    auto rich = make_node<RichText>();
    rich->set_name(name);
    // It lies where the label's text did, and grows from there.
    const Vec2 part{static_cast<float>(label.align_x()) / 2, static_cast<float>(label.align_y()) / 2};
    const Rect box = label.bounding_box();
    rich->set_anchor(part);
    rich->set_position({box.x + box.w * part.x, box.y + box.h * part.y});
    rich->set_align(label.align_x());
    rich->set_wrap(label.box_width());
    make_rich_text(*rich, text, label.style());
    label.set_visible(false);
    return parent.add(std::move(rich), label.z());
}
