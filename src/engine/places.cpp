#include "engine/places.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "base/log.h"
#include "base/mistakes.h"
#include "base/text.h"

// What the file says --------------------------------------------------------------------------------------------------

namespace {

struct SideWord {
    std::string_view word;
    PlaceRule::Side across, up;
};

std::span<const SideWord> side_words() {
    using enum PlaceRule::Side;
    static constexpr SideWord kWords[] = {
        {"left", Start, Start},     {"right", End, End},      {"bottom", Start, Start}, {"top", End, End},
        {"centre", Centre, Centre}, {"fill", Fill, Fill},     {"after", After, Before}, {"before", Before, After},
        {"above", After, After},    {"below", Before, Before}};
    return kWords;
}

}  // namespace

PlaceRule PlaceRule::parse(const Json& text, bool upwards) {
    PlaceRule place;
    if (text.is_number()) {
        place.side = Start;
        place.distance = static_cast<float>(text.number());
        return place;
    }
    const auto words = string_split(text.text(), ' ');
    int numbers = 0;
    for (size_t i = 0; i < words.size(); ++i) {
        const auto side = std::ranges::find(side_words(), words[i], &SideWord::word);
        if (i == 0 && side != side_words().end()) {
            place.side = upwards ? side->up : side->across;
        } else if (const auto number = to_number(words[i])) {
            (numbers++ == 0 ? place.distance : place.second) = static_cast<float>(*number);
        } else if (const auto part =
                       words[i].ends_with('%') ? to_number(words[i].substr(0, words[i].size() - 1)) : std::nullopt) {
            place.part = static_cast<float>(*part) / 100 - 0.5f;
        } else if (!words[i].empty()) {
            place.other = words[i];
        }
    }
    if (numbers < 2) place.second = place.distance;
    return place;
}

void Places::add(Node& child, const Json& at) {
    const Json& x = at.is_list() ? at[0] : at;
    const Json& y = at.is_list() ? at[1] : at;
    const bool flows = flow_.kind != Flow::None && at.is_null();
    entries_.push_back({Weak<Node>(&child), {PlaceRule::parse(x, false)}, {PlaceRule::parse(y, true)}, flows});
}

std::map<std::string, std::string> Places::unknown_words(const Node& parent) const {
    std::map<std::string, std::string> unknown;
    for (const Entry& entry : entries_) {
        for (const Axis* axis : {&entry.x, &entry.y}) {
            const std::string& other = axis->place.other;
            if (!other.empty() && !parent.child(other)) unknown.emplace(other, "");
        }
    }
    if (unknown.empty()) return unknown;
    std::vector<std::string_view> known;
    for (const SideWord& side : side_words()) known.push_back(side.word);
    for (const auto& child : parent.children()) known.push_back(child->name());
    for (auto& [word, meant] : unknown) meant = suggest(word, known);
    return unknown;
}

void Places::arrange(Node& parent) {
    if (std::exchange(busy_, true)) return;  // it is this that changes the children
    std::erase_if(entries_, [&](const Entry& entry) { return !entry.node || entry.node->parent() != &parent; });
    if (flow_.kind != Flow::None) {
        take_new(parent);
        put_flow(parent);
    }
    for (Entry& entry : entries_) {
        if (!entry.flows) put(parent, entry);
    }
    busy_ = false;
}

// One widget ----------------------------------------------------------------------------------------------------------

namespace {

struct Span {
    float begin, length;
};

/// Where the lower or left edge comes to lie.
float edge(const PlaceRule& place, Span around, float length) {
    switch (place.side) {
        case PlaceRule::Start:
        case PlaceRule::Fill: return around.begin + place.distance;
        case PlaceRule::End: return around.begin + around.length - length - place.distance;
        case PlaceRule::Before: return around.begin - length - place.distance;
        case PlaceRule::After: return around.begin + around.length + place.distance;
        case PlaceRule::Centre: break;
    }
    return around.begin + (around.length - length) / 2 + place.part * around.length + place.distance;
}

/// Whether a value is still the one that was put there, and not the code's own.
bool still(const std::optional<float>& put, float now) { return !put || std::abs(*put - now) < 0.01f; }

}  // namespace

void Places::move(Entry& entry, Vec2 corner) {
    Node& node = *entry.node.get();
    const Rect box = node.bounding_box();
    Vec2 position = node.position();
    if (still(entry.x.position, position.x)) entry.x.position = position.x += corner.x - box.x;
    if (still(entry.y.position, position.y)) entry.y.position = position.y += corner.y - box.y;
    node.set_position(position);
}

void Places::put(Node& parent, Entry& entry) {
    Node& node = *entry.node.get();
    const auto around = [&](const Axis& axis) {
        const Node* other = axis.place.other.empty() ? nullptr : parent.child(axis.place.other);
        return other ? other->bounding_box() : Rect{0, 0, parent.size().w, parent.size().h};
    };
    const Rect x = around(entry.x), y = around(entry.y);
    const auto fill = [](Axis& axis, float room, float scale, float length) {
        if (axis.place.side != PlaceRule::Fill || scale == 0 || !still(axis.length, length)) return length;
        length = std::max(0.f, room - axis.place.distance - axis.place.second) / std::abs(scale);
        axis.length = length;
        return length;
    };
    node.set_size(
        {fill(entry.x, x.w, node.scale().x, node.size().w), fill(entry.y, y.h, node.scale().y, node.size().h)});
    const Rect box = node.bounding_box();
    move(entry, {edge(entry.x.place, {x.x, x.w}, box.w), edge(entry.y.place, {y.y, y.h}, box.h)});
}

// Rows, columns and grids ---------------------------------------------------------------------------------------------

struct Places::Line {
    std::vector<Entry*> entries;
    Size size;
};

std::vector<Places::Line> Places::lines() {
    const size_t most = flow_.kind == Flow::Row      ? entries_.size()
                        : flow_.kind == Flow::Column ? 1
                                                     : static_cast<size_t>(std::max(1, flow_.columns));
    std::vector<Line> lines;
    for (Entry& entry : entries_) {
        if (!entry.flows || !entry.node->visible()) continue;
        if (lines.empty() || lines.back().entries.size() == most) lines.emplace_back();
        Line& line = lines.back();
        const Rect box = entry.node->bounding_box();
        line.size = {line.size.w + box.w + (line.entries.empty() ? 0 : flow_.gap), std::max(line.size.h, box.h)};
        line.entries.push_back(&entry);
    }
    return lines;
}

/// What code has added without a place of its own.
void Places::take_new(const Node& parent) {
    for (const auto& child : parent.children()) {
        const auto is_it = [&](const Entry& entry) { return entry.node.get() == child.get(); };
        if (child->position() != Vec2{} || std::ranges::any_of(entries_, is_it)) continue;
        const Weak<Node> node(child.get());  // none in a removed view, which lasts until the frame ends
        if (node) entries_.push_back({.node = node, .x = {}, .y = {}, .flows = true});
    }
}

/// A few entries fill a tall screen too, without growing out of shape.
void Places::stretch_column(Size room) {
    constexpr float kMost = 4.f / 3;
    float whole = 0;
    for (Entry& entry : entries_) {
        if (!entry.flows || !entry.node->visible()) continue;
        const float now = entry.node->size().h;
        if (!entry.y.length || !still(entry.y.length, now)) entry.y.own = now;
        whole += entry.y.own;
        room.h -= flow_.gap;
    }
    if (whole <= 0) return;
    const float growth = std::clamp((room.h + flow_.gap) / whole, 1.f, kMost);
    for (Entry& entry : entries_) {
        if (!entry.flows || !entry.node->visible()) continue;
        entry.y.length = entry.y.own * growth;
        entry.node->set_size({room.w, *entry.y.length});
    }
}

void Places::put_flow(Node& parent) {
    const bool apart = flow_.spread && flow_.kind != Flow::Column;
    if (flow_.stretch && flow_.kind == Flow::Column && !flow_.fit) stretch_column(parent.size());
    auto lines = this->lines();
    Size whole;
    for (const Line& line : lines) {
        whole = {std::max(whole.w, line.size.w), whole.h + line.size.h + (whole.h > 0 ? flow_.gap : 0)};
    }
    if (flow_.fit) parent.set_size({apart ? parent.size().w : whole.w, whole.h});
    const Size room = parent.size();
    const float free =
        flow_.spread && !apart ? std::max(0.f, room.h - whole.h) / static_cast<float>(lines.size() + 1) : 0;
    float top = free > 0 ? room.h - free : (room.h + whole.h) / 2;
    for (Line& line : lines) {
        const float width = flow_.kind == Flow::Grid ? whole.w : line.size.w;  // a grid's last line begins at its left
        const auto cells =
            static_cast<float>(flow_.kind == Flow::Grid ? static_cast<size_t>(flow_.columns) : line.entries.size());
        float x = apart ? 0 : (room.w - width) * flow_.align;
        for (Entry* entry : line.entries) {
            const Rect box = entry->node->bounding_box();
            const float cell = apart ? room.w / cells : box.w;
            move(*entry, {x + (cell - box.w) / 2, top - (line.size.h + box.h) / 2});
            x += cell + (apart ? 0 : flow_.gap);
        }
        top -= line.size.h + flow_.gap + free;
    }
}
