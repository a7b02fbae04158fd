#include "common/popups/web_page.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <optional>
#include <utility>

#include "base/text.h"

namespace {

/// "p" of `p class="a"`, "/p" of `/p`.
std::string_view name_of(std::string_view tag) {
    const auto end = std::ranges::find_if(tag.substr(std::min<size_t>(1, tag.size())),
                                          [](unsigned char c) { return !std::isalnum(c); });
    return tag.substr(0, static_cast<size_t>(end - tag.begin()));
}

/// What begins with this tag; none where it stands inside a line.
std::optional<PageBlock::Kind> block_after(std::string_view tag) {
    const bool closes = tag.starts_with('/');
    if (closes) tag.remove_prefix(1);
    if (tag.size() == 2 && tag[0] == 'h' && tag[1] != 'r') return closes ? PageBlock::Text : PageBlock::Heading;
    if (tag == "li") return closes ? PageBlock::Text : PageBlock::Point;
    if (tag == "p" || tag == "div" || tag == "tr" || tag == "hr") return PageBlock::Text;
    return std::nullopt;
}

/// The character behind "amp" or "#x57ce"; 0 where it is none.
char32_t sign_named(std::string_view name) {
    constexpr std::pair<std::string_view, char32_t> kSigns[] = {
        {"nbsp", ' '},   {"lt", '<'},     {"gt", '>'},     {"quot", '"'},    {"amp", '&'},    {"apos", '\''},
        {"ldquo", U'“'}, {"rdquo", U'”'}, {"mdash", U'—'}, {"hellip", U'…'}, {"middot", U'·'}};
    for (const auto& [known, sign] : kSigns) {
        if (known == name) return sign;
    }
    if (!name.starts_with('#')) return 0;
    const bool hex = name.starts_with("#x");
    uint32_t number = 0;
    std::from_chars(name.data() + (hex ? 2 : 1), name.data() + name.size(), number, hex ? 16 : 10);
    return number >= ' ' && number <= 0x10ffff ? number : 0;
}

class PageReader {
public:
    explicit PageReader(std::string_view html) : html_(html), low_(lower(html)) {}

    std::vector<PageBlock> read() {
        while (at_ < html_.size() && !is_long_enough()) {
            if (begins_tag()) {
                read_tag();
            } else if (html_[at_] != '&' || !read_sign()) {
                read_letter();
            }
        }
        end_row();
        return std::move(blocks_);
    }

private:
    /// Nobody reads on for so long, and laying it out would take minutes. It never ends inside a character.
    bool is_long_enough() const {
        constexpr size_t kMostLetters = 20'000;
        return letters_ >= kMostLetters && (html_[at_] & 0xc0) != 0x80;
    }
    /// "等级<30" has none.
    bool begins_tag() const {
        const unsigned char next = at_ + 1 < low_.size() ? low_[at_ + 1] : ' ';
        return html_[at_] == '<' && (std::isalpha(next) || next == '/' || next == '!' || next == '?');
    }
    /// A place of its own costs as much as many letters.
    void take_place() { letters_ += 20; }

    void read_letter() {
        const char letter = html_[at_++];
        std::string& words = block_.words;
        if (!std::isspace(static_cast<unsigned char>(letter))) {
            words += letter, ++letters_;
        } else if (!words.empty() && words.back() != '\n' && words.back() != ' ') {
            words += ' ';
        }
    }

    bool read_sign() {
        constexpr size_t kLongestName = 9;
        const std::string_view rest = std::string_view(low_).substr(at_ + 1, kLongestName);
        const size_t length = rest.find(';');
        const char32_t sign = length == rest.npos ? 0 : sign_named(rest.substr(0, length));
        if (sign == 0) return false;
        append_utf8(block_.words, sign);
        ++letters_;
        at_ += length + 2;
        return true;
    }

    void read_tag() {
        if (low_.compare(at_, 4, "<!--") == 0) return skip_past("-->");
        const std::string_view tag = name_of(std::string_view(low_).substr(at_ + 1));
        if (tag == "style" || tag == "script" || tag == "noscript" || tag == "title")
            skip_past("</" + std::string(tag));
        const size_t begin = at_;
        skip_past(">");
        const std::string_view whole = html_.substr(begin, at_ - begin);
        const bool ends = tag.starts_with('/');
        if (tag == "br") break_line();
        if (tag == "img") add_picture(whole);
        if (tag == "table" || tag == "tr" || tag == "/tr" || tag == "/table") return end_row();
        if (tag == "td" || tag == "th" || tag == "/td" || tag == "/th") return end_cell(!ends);
        if (const auto kind = block_after(tag)) {
            if (in_cell_) {
                break_line();
            } else {
                begin_block(*kind);
            }
        }
    }

    void break_line() {
        block_.words += '\n';
        take_place();
    }

    void add_picture(std::string_view tag) {
        constexpr size_t kMostPictures = 12;
        const size_t name = lower(tag).find("src=");
        if (name == tag.npos || ++pictures_ > kMostPictures) return;
        std::string_view address = tag.substr(name + 4, tag.size() - name - 5);
        const char quote = address.empty() ? ' ' : address.front();
        const bool quoted = quote == '"' || quote == '\'';
        if (quoted) address.remove_prefix(1);
        address = address.substr(0, quoted ? address.find(quote) : address.find_first_of(" \t\n"));
        if (address.starts_with("data:")) return;
        if (!in_cell_) begin_block(PageBlock::Text);
        blocks_.push_back({PageBlock::Picture, replace_all(std::string(address), "&amp;", "&"), {}});
    }

    void end_cell(bool another) {
        if (std::exchange(in_cell_, another)) {
            cells_.emplace_back(trim(block_.words));
            take_place();
        } else {
            begin_block(PageBlock::Text);
        }
        block_ = {};
    }

    void end_row() {
        end_cell(false);
        const bool says_something = std::ranges::any_of(cells_, [](const std::string& cell) { return !cell.empty(); });
        if (says_something) blocks_.push_back({PageBlock::Row, {}, cells_});
        cells_.clear();
    }

    void skip_past(std::string_view end) {
        const size_t found = low_.find(end, at_);
        at_ = found == low_.npos ? low_.size() : found + end.size();
    }

    void begin_block(PageBlock::Kind kind) {
        const std::string_view words = trim(block_.words);
        if (!words.empty()) {
            blocks_.push_back({block_.kind, std::string(words), {}});
            take_place();
        }
        block_ = {kind, {}, {}};
    }

    std::string_view html_;
    std::string low_;  // the same in small letters: tags may be written either way
    size_t at_ = 0, letters_ = 0;
    PageBlock block_;
    std::vector<PageBlock> blocks_;
    std::vector<std::string> cells_;  // of the row that isn't over
    bool in_cell_ = false;
    size_t pictures_ = 0;
};

}  // namespace

std::vector<PageBlock> read_web_page(std::string_view html) { return PageReader(html).read(); }

bool needs_scripts(std::string_view html) {
    const std::string low = lower(html);
    return low.find("<noscript") != low.npos || (low.find("<script") != low.npos && read_web_page(html).empty());
}

std::string address_in_page(std::string_view page, std::string_view address) {
    if (address.find("://") != address.npos) return std::string(address);
    const size_t host = page.find("://") + 3;
    if (address.starts_with("//")) return std::string(page.substr(0, host - 2)) + std::string(address);
    const std::string_view path = page.substr(0, page.find_first_of("?#"));
    const size_t first = path.find('/', host), last = path.rfind('/');
    if (first == path.npos) return std::string(path) + (address.starts_with('/') ? "" : "/") + std::string(address);
    return std::string(path.substr(0, address.starts_with('/') ? first : last + 1)) + std::string(address);
}
