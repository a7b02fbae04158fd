#include "faults.h"

#include <algorithm>
#include <optional>

#include "app/screen.h"
#include "base/text.h"
#include "engine/button.h"
#include "engine/clip_node.h"
#include "engine/image.h"
#include "engine/rich_text.h"
#include "engine/scroll_view.h"
#include "engine/stage.h"
#include "tests/hands/hands.h"
#include "tests/hands/views.h"

namespace {

constexpr float kLeeway = 3;  // design units: glyphs don't fill their boxes

Rect in_world(const Node& node, const Rect& box) {
    const Vec2 a = node.to_world({box.x, box.y}), b = node.to_world({box.x + box.w, box.y + box.h});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}
Rect in_world(const Node& node) { return in_world(node, {0, 0, node.size().w, node.size().h}); }
Vec2 centre_of(const Rect& box) { return {box.x + box.w / 2, box.y + box.h / 2}; }

/// By how many design units a box juts out of another one.
float beside(const Rect& inner, const Rect& outer) {
    return std::max(outer.x - inner.x, inner.x + inner.w - outer.x - outer.w) / screen().scale;
}
float beyond(const Rect& inner, const Rect& outer) {
    return std::max(outer.y - inner.y, inner.y + inner.h - outer.y - outer.h) / screen().scale;
}

/// A text as it stands on the screen.
struct Words {
    Rect box;  // of the glyphs
    int lines = 1;
    float too_high = 0;  // for the widget's own box
};

Words measure(const Node& node) {
    const Size size = node.size();
    if (const auto* label = dynamic_cast<const Label*>(&node)) {
        const Size text = label->text_size();
        const Vec2 corner{(size.w - text.w) * static_cast<float>(label->align_x()) / 2,
                          (size.h - text.h) * static_cast<float>(label->align_y()) / 2};
        return {in_world(node, {corner.x, corner.y, text.w, text.h}), label->lines(), text.h - size.h};
    }
    const auto& rich = dynamic_cast<const RichText&>(node);
    const Size text = rich.text_size();
    // Its alignment is its secret; the middle is the one that blames it least.
    return {in_world(node, {(size.w - text.w) / 2, size.h - text.h, text.w, text.h}), rich.lines(), text.h - size.h};
}

bool is_gap(std::string_view text) {
    for (size_t at = text.find("lost"); at != text.npos; at = text.find("lost", at + 1)) {
        const std::string_view rest = text.substr(at + 4);
        if (rest.starts_with("Txt") || (!rest.empty() && rest[0] >= '0' && rest[0] <= '9')) return true;
    }
    return false;
}

bool holds_placeholder(std::string_view text) {
    const auto has = [text](std::string_view mark) { return text.find(mark) != text.npos; };
    return has("%d") || has("%s") || has("%.") || has("{0x") || has("<#") || has("{tp");
}

std::string name_of(const Node& node) {
    std::string path = hands::title_of(node);
    int names = 0;
    for (const Node* above = node.parent(); above && names < 2; above = above->parent()) {
        if (!above->name().empty() && ++names) path = above->name() + "/" + path;
    }
    const std::string words = hands::own_text(node);
    Utf8Reader reader(words);
    std::string beginning;
    for (int i = 0; i < 16 && !reader.at_end(); ++i) append_utf8(beginning, reader.next());
    return path + " \"" + replace_all(beginning, "\n", " ") + "\"";
}

/// Walks a view in the order of drawing, and remembers what lies below the text that it comes to.
class TextSearch {
public:
    struct Finding {
        Weak<Node> text;
        Rect at;
        std::string fault;
    };
    std::vector<Finding> findings;

    void search(Node& view) { visit(view, {.seen = {0, 0, stage().frame().w, stage().frame().h}}); }

private:
    struct Around {
        Rect seen;
        bool free_across = false, free_up = false;  // it can be moved that way, so it may be cut there
        Button* button = nullptr;
    };

    static Around inside(Node& node, Around around) {
        const Rect box = in_world(node);
        const auto* scroll = dynamic_cast<const ScrollView*>(&node);
        const bool clips = scroll || dynamic_cast<const ClipNode*>(&node);
        if (clips && !node.shows({-1, -1})) around.seen = around.seen.meet(box);
        if (clips && !scroll) around.free_across = around.free_up = true;  // a window onto what code moves
        around.free_across |=
            box.w > stage().frame().w * 1.02f || (scroll && scroll->direction() != Direction::Vertical);
        around.free_up |= box.h > stage().frame().h * 1.02f || (scroll && scroll->direction() != Direction::Horizontal);
        if (auto* button = dynamic_cast<Button*>(&node)) around.button = button;
        return around;
    }

    void visit(Node& node, const Around& around) {
        if (!node.visible() || node.opacity() <= 0 || node.rotation() != 0) return;
        if (dynamic_cast<Label*>(&node) || dynamic_cast<RichText*>(&node)) look_at(node, around);
        const auto* image = dynamic_cast<const Image*>(&node);
        const bool passes_by = node.runs_action(0);  // such as the mark that slides to the chosen tab
        if (image && image->picture().insets.any() && !passes_by) plates_.push_back(in_world(node));
        const size_t plates = plates_.size();
        const Around below = node.children().empty() ? around : inside(node, around);
        for (const auto& child : node.children()) visit(*child, below);
        plates_.resize(plates);
    }

    void look_at(Node& node, const Around& around) {
        const std::string text = hands::own_text(node);
        if (text.empty()) return;
        const Words words = measure(node);
        std::optional<std::string> fault = misplaced(node, words, around);
        if (holds_placeholder(text)) fault = "holds a placeholder or a markup";
        if (is_gap(text)) fault = "is missing in the tables";
        if (fault) findings.push_back({&node, in_world(node), name_of(node) + " " + *fault});
    }

    std::optional<std::string> misplaced(Node& node, const Words& words, const Around& around) const {
        const auto leaves = [](std::string what, float by) {
            return "leaves " + what + " by " + std::to_string(static_cast<int>(by));
        };
        const Rect seen = around.seen.meet(words.box);
        if (seen.w <= 0 || seen.h <= 0) return {};
        if (words.lines > 1 && words.too_high > 4 * kLeeway) return leaves("its own box", words.too_high);
        if (const auto holder = button_around(node, words, around)) {
            const float by = std::max(beside(words.box, *holder), words.lines > 1 ? beyond(words.box, *holder) : 0);
            if (by > kLeeway) return leaves("its button", by);
        }
        const bool stands_there = around.seen.contains(centre_of(words.box));  // and isn't scrolled away below it
        if (const auto plate = plate_below(words); plate && stands_there && !around.free_across) {
            const bool tall = words.lines > 1 && !around.free_up;
            const float by = std::max(beside(words.box, *plate), tall ? beyond(words.box, *plate) : 0);
            if (by > kLeeway) return leaves("its box", by);
        }
        const float by = std::max(around.free_across ? 0 : beside(words.box, around.seen),
                                  around.free_up ? 0 : beyond(words.box, around.seen) - kLeeway);
        if (by > kLeeway) return leaves("the screen or its list", by);
        return {};
    }

    /// A title belongs on its button, and so does whatever stands on a broad one; an icon's caption may be wider.
    static std::optional<Rect> button_around(const Node& node, const Words& words, const Around& around) {
        if (!around.button) return {};
        const Rect box = in_world(*around.button);
        const bool is_title = !around.button->title_text().empty() && &around.button->title() == &node;
        if (!box.contains(centre_of(words.box)) || (!is_title && box.w < 1.5f * box.h)) return {};
        const bool on_badge = !is_title && node.parent() != around.button && beyond(in_world(*node.parent()), box) > 0;
        return on_badge ? std::nullopt : std::optional(box);
    }

    /// The last picture with edges that was drawn below the middle of the text.
    std::optional<Rect> plate_below(const Words& words) const {
        const auto holds = [&](const Rect& plate) {
            const bool is_line = plate.h < words.box.h / static_cast<float>(words.lines) / 2;
            return !is_line && plate.contains(centre_of(words.box));
        };
        const auto found = std::find_if(plates_.rbegin(), plates_.rend(), holds);
        return found == plates_.rend() ? std::nullopt : std::optional(*found);
    }

    std::vector<Rect> plates_;
};

}  // namespace

std::vector<std::string> faults_of_texts() {
    TextSearch search;
    for (Node* view : hands::open_views()) search.search(*view);
    std::vector<std::string> faults;
    if (!search.findings.empty()) hands::pass(1.0 / 60);
    for (const auto& [text, at, fault] : search.findings) {
        const bool placed = fault.find("\" leaves ") != fault.npos;
        if (!placed || (text && in_world(*text.get()) == at)) faults.push_back(fault);
    }
    return faults;
}

std::vector<std::string> faults_in_log(const std::string& log) {
    constexpr std::string_view kSigns[] = {"Layout:", "Theme:",  "read_rig:", "notPainted", "notThere",
                                           "noFile",  "noRules", "noPicture", "lost",       "replaces"};
    std::vector<std::string> faults;
    for (const std::string_view line : string_split(log, '\n')) {
        const auto has = [line](std::string_view sign) { return line.find(sign) != line.npos; };
        if (std::ranges::any_of(kSigns, has) && !has("lostApplyCb")) faults.emplace_back(line);
    }
    return faults;
}
