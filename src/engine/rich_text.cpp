#include "engine/rich_text.h"

#include <algorithm>

#include "base/text.h"
#include "engine/canvas.h"
#include "engine/font.h"
#include "engine/line_break.h"

/// Puts the elements side by side and begins a new line where one is full.
class RichText::Setter {
public:
    explicit Setter(RichText& text) : text_(text) {
        text.pieces_.clear();
        text.lines_.clear();
        begin_line();
    }

    void set(const Entry& entry) {
        if (cut_) return;
        if (const auto* words = std::get_if<RichWords>(&entry.element)) put_words(entry.element, *words);
        if (const auto* picture = std::get_if<RichPicture>(&entry.element)) {
            const Size size = picture->size.w > 0 ? picture->size : picture->picture.size;
            put_box({&entry.element, size, {}});
        }
        if (std::holds_alternative<RichBreak>(entry.element)) end_line();
        if (Node* node = entry.node.get())
            put_box({&entry.element, {node->bounding_box().w, node->bounding_box().h}, {}, {}, node});
    }

private:
    Line& line() { return text_.lines_.back(); }
    float room() const { return text_.wrap_ > 0 ? text_.wrap_ - text_.lines_.back().size.w : 1e9f; }
    bool fresh() const { return text_.pieces_.size() == text_.lines_.back().first; }
    void begin_line() { text_.lines_.push_back({text_.pieces_.size(), {}}); }
    void end_line() {
        if (text_.one_line_) return;
        line().size.h = std::max(line().size.h, fresh() ? usual_height_ : 0);
        begin_line();
    }

    void put(Piece piece) {
        line().size = {line().size.w + piece.size.w, std::max(line().size.h, piece.size.h)};
        text_.pieces_.push_back(std::move(piece));
    }
    void put_box(Piece piece) {
        if (piece.size.w > room() + 0.01f) {
            if (text_.one_line_) return void(cut_ = true);
            if (!fresh()) end_line();
        }
        put(std::move(piece));
    }

    void put_words(const RichElement& element, const RichWords& words) {
        std::string_view rest = words.text;
        if (text_.one_line_) return put_one_line(element, words);
        while (!rest.empty()) {
            const auto [length, full] = first_part(rest, words.style);
            if (length > 0) put_text(element, rest.substr(0, length), words.style, {});
            rest.remove_prefix(length);
            const bool new_line = rest.starts_with('\n');
            if (new_line) rest.remove_prefix(1);
            if (new_line || full) end_line();
            while (full && !new_line && rest.starts_with(' ')) rest.remove_prefix(1);
        }
    }

    void put_one_line(const RichElement& element, const RichWords& words) {
        const float width = room();
        const bool too_long = TextBlock(words.text, words.style, {.one_line = true}).size().w > width + 0.01f;
        put_text(element, words.text, words.style, {.width = too_long ? std::max(width, 1.f) : 0, .one_line = true});
        cut_ = too_long;
    }

    void put_text(const RichElement& element, std::string_view text, const TextStyle& style, const TextBox& box) {
        TextBlock block(text, style, box);
        const Size size = block.size();
        usual_height_ = size.h;
        put({&element, {text.ends_with(' ') ? size.w + space(style) : size.w, size.h}, {}, std::move(block)});
    }

    float space(const TextStyle& style) { return find_font(style.font, style.bold).advance(' ') * style.size; }

    struct Part {
        size_t length;  // in bytes
        bool full;      // the line ends behind it
    };
    /// What of a text still fits into the line. At least one character where the line is empty.
    Part first_part(std::string_view text, const TextStyle& style) {
        Font& font = find_font(style.font, style.bold);
        const float room = this->room() + 0.01f;
        size_t break_at = 0;
        float width = 0;
        char32_t before = 0;
        for (Utf8Reader reader(text); !reader.at_end();) {
            const size_t at = text.size() - reader.rest().size();
            const char32_t c = reader.next();
            if (c == '\n') return {at, false};
            if (before && may_break(before, c, text_.by_word_)) break_at = at;
            width += font.advance(c) * style.size;
            if (width > room && c != ' ') {
                if (break_at > 0) return {break_at, true};
                if (!fresh()) return {0, true};
                if (at > 0) return {at, true};
            }
            before = c;
        }
        return {text.size(), false};
    }

    RichText& text_;
    float usual_height_ = 36;  // of a line with nothing in it
    bool cut_ = false;
};

// The node ------------------------------------------------------------------------------------------------------------

RichText::RichText() { set_touch_enabled(false); }

RichText::Entry RichText::hold(RichElement element) {
    Entry entry{std::move(element)};
    if (auto* inlay = std::get_if<RichNode>(&entry.element); inlay && inlay->node) {
        entry.node = Weak<Node>(inlay->node.get());
        add(std::move(inlay->node));
    }
    return entry;
}

void RichText::set(std::vector<RichElement> elements) {
    laying_out_ = true;
    entries_.clear();
    Widget::remove_children();
    for (RichElement& element : elements) entries_.push_back(hold(std::move(element)));
    laying_out_ = false;
    lay_out();
}

std::string RichText::text() const {
    std::string all;
    for (const Entry& entry : entries_) {
        if (const auto* words = std::get_if<RichWords>(&entry.element)) all += words->text;
        if (std::holds_alternative<RichBreak>(entry.element)) all += '\n';
    }
    return all;
}

void RichText::push(RichElement element) {
    laying_out_ = true;
    entries_.push_back(hold(std::move(element)));
    laying_out_ = false;
    lay_out();
}

void RichText::set_wrap(float width, bool by_word) {
    wrap_ = width, by_word_ = by_word;
    lay_out();
}
void RichText::set_align(AlignX align) {
    align_ = align;
    lay_out();
}
void RichText::set_one_line(bool on) {
    one_line_ = on;
    lay_out();
}

void RichText::resized() {
    if (laying_out_) return;
    wrap_ = size().w;
    lay_out();
}
void RichText::child_changed(Node&) { lay_out(); }

void RichText::lay_out() {
    if (std::exchange(laying_out_, true)) return;
    Setter setter(*this);
    for (const Entry& entry : entries_) setter.set(entry);
    if (pieces_.empty()) lines_.clear();
    text_size_ = {};
    for (const Line& line : lines_) {
        text_size_ = {std::max(text_size_.w, line.size.w), text_size_.h + line.size.h};
    }
    set_size(text_size_);
    place_pieces();
    laying_out_ = false;
}

void RichText::place_pieces() {
    const float part = align_ == AlignX::Left ? 0 : align_ == AlignX::Centre ? 0.5f : 1;
    float low = size().h;
    for (size_t i = 0; i < lines_.size(); ++i) {
        const Line& line = lines_[i];
        low -= line.size.h;
        float x = (size().w - line.size.w) * part;
        const size_t end = i + 1 < lines_.size() ? lines_[i + 1].first : pieces_.size();
        for (size_t k = line.first; k < end; ++k) {
            Piece& piece = pieces_[k];
            piece.at = {x, low + (line.size.h - piece.size.h) / 2};
            x += piece.size.w;
            if (!piece.node) continue;
            const Rect box = piece.node->bounding_box();
            piece.node->set_position(piece.node->position() + piece.at - Vec2{box.x, box.y});
        }
    }
}

void RichText::draw(Canvas& canvas) {
    for (const Piece& piece : pieces_) {
        const Rect box{piece.at.x, piece.at.y, piece.size.w, piece.size.h};
        if (const auto* picture = std::get_if<RichPicture>(piece.element))
            canvas.picture(picture->picture, box, color());
        const auto* words = std::get_if<RichWords>(piece.element);
        if (!words) continue;
        piece.words.draw(canvas, piece.at, color());
        const float thick = std::max(2.f, words->style.size / 16);
        if (words->underlined) canvas.fill({box.x, box.y + box.h * 0.06f, box.w, thick}, words->style.color);
        if (words->struck) canvas.fill({box.x, box.y + box.h * 0.48f, box.w, thick}, words->style.color);
    }
}

// Links ---------------------------------------------------------------------------------------------------------------

void RichText::on_link(std::function<void(const std::string&)> callback) {
    on_link_ = std::move(callback);
    set_touch_enabled(true);
}

const std::string* RichText::link_at(Vec2 world) const {
    const Vec2 point = from_world(world);
    for (const Piece& piece : pieces_) {
        if (!Rect{piece.at.x, piece.at.y, piece.size.w, piece.size.h}.contains(point)) continue;
        if (const auto* words = std::get_if<RichWords>(piece.element); words && !words->link.empty())
            return &words->link;
        const auto* picture = std::get_if<RichPicture>(piece.element);
        if (picture && !picture->link.empty()) return &picture->link;
    }
    return nullptr;
}

bool RichText::hit(Vec2 world) const { return on_link_ ? link_at(world) != nullptr : Widget::hit(world); }

void RichText::touched(const Touch& touch) {
    const std::string* link = touch.phase == TouchPhase::Ended && on_link_ ? link_at(touch.now) : nullptr;
    if (!link) return;
    const auto callback = on_link_;
    callback(std::string(*link));
}
