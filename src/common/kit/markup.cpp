#include "common/kit/markup.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "base/text.h"
#include "engine/action.h"
#include "engine/theme.h"

namespace {

constexpr float kSmallest = 10, kLargest = 120;  // of letters
constexpr float kWidest = 1000;                  // of pictures
constexpr size_t kLongestTag = 1000;

float readable(double size) { return std::clamp(static_cast<float>(size), kSmallest, kLargest); }

/// The whole text as a number that one can reckon with.
std::optional<double> number(std::string_view text) {
    const auto value = to_number(trim(text));
    return value && std::isfinite(*value) ? value : std::nullopt;
}

Size size_of(std::string_view width, std::string_view height) {
    const auto side = [](std::string_view text) {
        return std::clamp(static_cast<float>(number(text).value_or(0)), 0.f, kWidest);
    };
    const Size size{side(width), side(height)};
    return size.w > 0 && size.h > 0 ? size : Size{};
}

std::optional<RichElement> picture(std::string_view path, Size size = {}, std::string_view link = {}) {
    path = trim(path);
    if (path.empty() || !has_picture(path)) return {};
    return RichPicture{find_picture(std::string(path)), size, std::string(link)};
}

/// "images.png", or with a size "_50*50 image.png".
std::optional<RichElement> tagged_picture(std::string_view spec) {
    spec = trim(spec);
    if (!spec.starts_with('_')) return picture(spec);
    const size_t star = spec.find('*'), space = spec.find(' ');
    if (space == spec.npos) return picture(spec);
    const Size size =
        star < space ? size_of(spec.substr(1, star - 1), spec.substr(star + 1, space - star - 1)) : Size{};
    return picture(spec.substr(space), size);
}

std::optional<RichElement> emoji(std::string_view value, float size) {
    const auto id = to_integer(value);
    if (!id || *id < 0 || *id > 999) return {};
    const std::string digits = std::to_string(*id);
    return picture("chat/emoji/images/EmojiOne_" + std::string(digits.size() < 2, '0') + digits + ".png",
                   {size + 2, size + 2});
}

/// Words that never rest.
std::optional<RichElement> moving_words(std::string_view tag, const TextStyle& style) {
    const size_t space = tag.find(' ');
    const std::string_view kind = tag.substr(0, space);
    if (space == tag.npos || (kind != "blink" && kind != "rotate" && kind != "scale")) return {};
    auto label = make_node<Label>(tag.substr(space + 1), style);
    label->set_anchor({0.5f, 0.5f});
    label->run(repeat_forever(kind == "blink"    ? blink(10, 10)
                              : kind == "rotate" ? rotate_by(0.1, 5)
                                                 : sequence({scale_to(1, 0.1f), scale_to(1, 1.f)})));
    // In a box of its own, so that the text around it keeps still.
    auto box = make_node<Node>();
    box->set_size(label->size());
    label->set_position({label->size().w / 2, label->size().h / 2});
    box->add(std::move(label));
    return RichNode{std::move(box)};
}

/// Blanks beside a tag go; the end of the line before it stays.
std::string trim_beside_tag(std::string_view words) {
    const size_t line = words.find_last_of("\n\t") + 1;
    return std::string(words.substr(0, line)).append(trim(words.substr(line)));
}

/// Reads a text with tags in angle brackets.
class TagReader {
public:
    enum class Kind { Table, Line, Player };
    TagReader(const TextStyle& style, const OwnTag& own, Kind kind)
        : start_(style), now_(style), own_(own), kind_(kind) {}

    std::vector<RichElement> read(std::string_view text) {
        size_t begin = 0, open = 0, close = 0;  // the words since the last tag begin at `begin`
        while ((open = text.find('<', open)) != text.npos) {
            if (close <= open) close = text.find('>', open);
            if (close == text.npos) break;
            const TextStyle style = now_;
            const size_t place = elements_.size();
            const std::string_view tag = trim(text.substr(open + 1, close - open - 1));
            const bool known = tag.size() <= kLongestTag && take(tag);
            if (!known && kind_ != Kind::Table) {
                ++open;  // just a bracket
                continue;
            }
            const std::string_view words = text.substr(begin, open - begin);
            put(kind_ == Kind::Line ? trim_beside_tag(words) : words, style, place);
            begin = open = close + 1;
        }
        if (kind_ == Kind::Table) text = text.substr(0, open);
        put(text.substr(begin), now_, elements_.size());
        return std::move(elements_);
    }

private:
    bool plain() const { return kind_ == Kind::Player; }

    void put(std::string_view words, const TextStyle& style, size_t place) {
        if (words.empty()) return;
        std::string text(words);
        if (kind_ == Kind::Table) text = replace_all(replace_all(std::move(text), "&lt;", "<"), "&gt;", ">");
        text = replace_all(std::move(text), "\t", kind_ == Kind::Table ? "　　" : "\n");
        elements_.insert(elements_.begin() + static_cast<std::ptrdiff_t>(place), RichWords{std::move(text), style});
    }

    bool put(std::optional<RichElement> element) {
        if (element) elements_.push_back(std::move(*element));
        return element.has_value();
    }

    bool take(std::string_view tag) {
        if (!plain() && (style(tag) || tag.empty())) return true;
        if (!plain() && (tag.starts_with("img ") || tag.starts_with("img_"))) return put(tagged_picture(tag.substr(3)));
        if (kind_ != Kind::Table && tag.starts_with("/emoji_")) return put(emoji(tag.substr(7), now_.size));
        if (kind_ != Kind::Table && tag == "/k") return put(RichWords{" ", now_});
        if (own_ && (!plain() || tag.starts_with("goto_")) && put(own_(tag, now_))) return true;
        return !plain() && put(moving_words(tag, now_));
    }

    bool style(std::string_view tag) {
        if (tag.size() == 4 || tag.size() == 7) {
            if (const auto color = color_from_hex(tag)) return now_.color = *color, true;
        }
        if (tag == "!") return now_ = start_, true;
        if (tag.starts_with("font ") || tag.starts_with("font_")) return now_.font = trim(tag.substr(4)), true;
        if (tag.empty()) return false;
        const bool reckons = std::string_view("+-*/").find(tag.front()) != std::string_view::npos;
        const auto value = number(reckons ? tag.substr(1) : tag);
        if (value) now_.size = readable(reckons ? reckon(tag.front(), now_.size, *value) : *value);
        return value.has_value();
    }

    static double reckon(char sign, double size, double by) {
        switch (sign) {
            case '+': return size + by;
            case '-': return size - by;
            case '*': return size * by;
            default: return by == 0 ? size : size / by;
        }
    }

    const TextStyle start_;
    TextStyle now_;
    const OwnTag& own_;
    Kind kind_;
    std::vector<RichElement> elements_;
};

}  // namespace

std::vector<RichElement> read_tags(std::string_view text, const TextStyle& style, const OwnTag& own) {
    return TagReader(style, own, TagReader::Kind::Table).read(text);
}
std::vector<RichElement> read_line_tags(std::string_view text, const TextStyle& style, const OwnTag& own) {
    return TagReader(style, own, TagReader::Kind::Line).read(text);
}
std::vector<RichElement> read_player_text(std::string_view text, const TextStyle& style, const OwnTag& own) {
    return TagReader(style, own, TagReader::Kind::Player).read(text);
}

// Descriptors in braces ----------------------------------------------------------------------------------------------

namespace {

/// A descriptor's value such as "|#0f0|30", field by field; one that isn't there is none.
class Fields {
public:
    explicit Fields(std::string_view text) : fields_(string_split(text, '|')) {}
    std::string_view text(size_t place) const { return place < fields_.size() ? fields_[place] : std::string_view(); }
    void color(size_t place, Color& value) const {
        if (place < fields_.size()) value = color_from_hex(fields_[place]).value_or(Color{0, 0, 0, 255});
    }
    void number(size_t place, float& value) const {
        if (const auto read = ::number(text(place))) value = static_cast<float>(*read);
    }

private:
    std::vector<std::string_view> fields_;
};

using Descriptor = std::map<std::string, std::string>;

const std::string& value_of(const Descriptor& descriptor, const char* key) {
    static const std::string none;
    const auto found = descriptor.find(key);
    return found == descriptor.end() ? none : found->second;
}

RichWords describe(const Descriptor& descriptor, std::string_view text, TextStyle style) {
    const Fields letters(value_of(descriptor, "fi")), outline(value_of(descriptor, "oi")),
        shadow(value_of(descriptor, "si")), effects(value_of(descriptor, "ei"));
    if (!letters.text(0).empty()) style.font = letters.text(0);
    letters.color(1, style.color);
    letters.number(2, style.size);
    style.size = readable(style.size);
    outline.color(0, style.outline_color);
    outline.number(1, style.outline);
    style.outline = std::clamp(style.outline, 0.f, 10.f);
    if (descriptor.contains("gi") && style.outline == 0) {  // a glow
        Fields(value_of(descriptor, "gi")).color(0, style.outline_color);
        style.outline = 2;
    }
    float blur = 0;
    shadow.number(3, blur);
    if (blur > 0) {
        shadow.color(0, style.shadow_color);
        shadow.number(1, style.shadow.x);
        shadow.number(2, style.shadow.y);
    }
    RichWords words{std::string(text), style, value_of(descriptor, "ai")};
    for (size_t i = 0; !effects.text(i).empty(); ++i) {
        if (effects.text(i) == "u") words.underlined = true;
        if (effects.text(i) == "del") words.struck = true;
        if (effects.text(i) == "i") words.style.italic = true;
        if (effects.text(i) == "b") words.style.bold = true;
    }
    return words;
}

/// Pictures and line ends take no words, so what follows them is plain again.
bool put_sign(std::vector<RichElement>& elements, const Descriptor& descriptor) {
    const std::string& kind = value_of(descriptor, "tp");
    if (kind == "br") elements.emplace_back(RichBreak{});
    if (kind == "img") {
        const Fields image(value_of(descriptor, "img"));
        auto shown = picture(image.text(0), size_of(image.text(1), image.text(2)), image.text(3));
        if (shown) elements.push_back(std::move(*shown));
    }
    return kind == "br" || kind == "img";
}

}  // namespace

std::vector<RichElement> read_descriptors(std::string_view text, const TextStyle& style) {
    std::vector<RichElement> elements;
    Descriptor pending;
    const auto put = [&](std::string_view words) {
        const std::string& kind = value_of(pending, "tp");
        if ((kind.empty() || kind == "font") && !words.empty()) elements.push_back(describe(pending, words, style));
    };
    size_t begin = 0;  // of the words or the group that is being read
    bool open = false;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '{') {
            put(text.substr(begin, i - begin));
            pending.clear();
            begin = i;
            open = true;
        } else if (text[i] == '}' && open) {
            pending = StrToTable(text.substr(begin, i + 1 - begin)).value_or(Descriptor());
            begin = i + 1;
            open = false;
            if (put_sign(elements, pending)) pending.clear();
        }
    }
    put(text.substr(begin));
    return elements;
}

// Tags for the next words --------------------------------------------------------------------------------------------

namespace {

struct WordTag {
    std::string_view mark;
    void (*apply)(const std::string& value, TextStyle& next, std::vector<RichElement>& elements);
};

void add_small_picture(std::vector<RichElement>& elements, std::optional<RichElement> shown) {
    if (!shown) return;
    std::get<RichPicture>(*shown).size = {26, 26};
    elements.push_back(std::move(*shown));
}

constexpr std::array kWordTags{
    WordTag{"/emoji",
            [](const std::string& value, TextStyle&, auto& elements) { add_small_picture(elements, emoji(value, 0)); }},
    WordTag{"/img",
            [](const std::string& value, TextStyle&, auto& elements) { add_small_picture(elements, picture(value)); }},
    WordTag{"/fonts",
            [](const std::string& value, TextStyle& next, auto&) {
                if (const auto size = number(value)) next.size = readable(*size);
            }},
    WordTag{"/font", [](const std::string& value, TextStyle& next, auto&) { next.font = "fonts/" + value + ".ttf"; }},
    WordTag{"/italics", [](const std::string& value, TextStyle& next, auto&) { next.italic = lower(value) == "true"; }},
    WordTag{"/bold", [](const std::string& value, TextStyle& next, auto&) { next.bold = lower(value) == "true"; }},
    WordTag{"/blink", [](const std::string&, TextStyle&, auto&) {}},
    WordTag{"/rotate", [](const std::string&, TextStyle&, auto&) {}},
    WordTag{"/scale", [](const std::string&, TextStyle&, auto&) {}},
};

bool apply_word_tag(std::string_view tag, TextStyle& next, std::vector<RichElement>& elements) {
    if (tag.starts_with("br")) return elements.emplace_back(RichBreak{}), true;
    if (const auto color = color_from_hex(tag)) return next.color = *color, true;
    const size_t end = tag.find_first_of("_ ");
    const auto* known = std::ranges::find(kWordTags, tag.substr(0, end), &WordTag::mark);
    if (end == tag.npos || known == kWordTags.end()) return false;
    known->apply(std::string(tag.substr(end + 1)), next, elements);
    return true;
}

}  // namespace

std::vector<RichElement> read_word_tags(std::string_view text, const TextStyle& style) {
    std::vector<RichElement> elements;
    TextStyle next = style;
    const auto put = [&](std::string_view words) {
        if (words.empty()) return;
        elements.push_back(RichWords{std::string(words), next});
        const std::string font = next.font;
        next = style;
        next.font = font;
    };
    while (true) {
        const size_t open = text.find('<'), close = open == text.npos ? open : text.find('>', open);
        if (close == text.npos) break;
        put(text.substr(0, open));
        if (!apply_word_tag(text.substr(open + 1, close - open - 1), next, elements)) {
            put(text.substr(open, close + 1 - open));
        }
        text.remove_prefix(close + 1);
    }
    put(text);
    return elements;
}

// One line -----------------------------------------------------------------------------------------------------------

void end_at_first_line(std::vector<RichElement>& elements) {
    for (size_t i = 0; i < elements.size(); ++i) {
        auto* words = std::get_if<RichWords>(&elements[i]);
        const size_t end = words ? words->text.find('\n') : std::string::npos;
        if (end == std::string::npos) continue;
        words->text = words->text.substr(0, end) + "···";
        elements.resize(i + 1);
        return;
    }
}
