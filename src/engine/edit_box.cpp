#include "engine/edit_box.h"

#include <cmath>

#include "base/clock.h"
#include "base/text.h"
#include "engine/canvas.h"
#include "engine/font.h"
#include "engine/node_tree.h"
#include "engine/stage.h"
#include "engine/theme.h"

namespace {

constexpr float kMargin = 16;
constexpr float kPictureSide = 1.15f;  // in a text of size 1

std::string first_characters(std::string_view text, size_t most) {
    std::string kept;
    for (Utf8Reader reader(text); !reader.at_end() && most > 0; --most) append_utf8(kept, reader.next());
    return kept;
}

}  // namespace

EditBox::EditBox(Size size) : style_(theme_text("field")) {
    set_anchor({0.5, 0.5});
    set_size(size);
    set_touch_enabled(true);
}

/// A picture counts as one character.
void EditBox::set_text(std::string_view text) {
    text_ = text;
    if (limit_ == 0) return;
    std::string kept;
    size_t room = limit_;
    for (const Piece& piece : pieces()) {
        if (room == 0) break;
        const std::string part = piece.picture ? std::string(piece.text) : first_characters(piece.text, room);
        room -= piece.picture ? 1 : count_utf8(part);
        kept += part;
    }
    text_ = kept;
}

void EditBox::begin_writing() {
    if (writing()) return;
    const Affine out = to_world();
    const Vec2 low = out({0, 0}), high = out({size().w, size().h});
    keyboard_ =
        stage().on_writing({low.x, low.y, high.x - low.x, high.y - low.y}, [this](const Stage::Writing& writing) {
            if (writing.kind == Stage::Writing::Text) type(writing.text);
            if (writing.kind == Stage::Writing::Composing) composing_ = writing.text;
            if (writing.kind == Stage::Writing::Backspace && composing_.empty()) erase_last();
            if (writing.kind == Stage::Writing::Done) end_writing();
        });
    touches_ = events().on(TOUCH_BEGAN, [this](Vec2 world) {
        if (!hit(world)) end_writing();
    });
    tell(Event::Began);
}

void EditBox::end_writing() {
    if (!writing()) return;
    composing_.clear();
    keyboard_.end();
    touches_.end();
    tell(Event::Ended);
}

void EditBox::type(std::string_view text) {
    composing_.clear();
    const std::string before = text_;
    set_text(text_ + std::string(text));
    if (text_ != before) tell(Event::Changed);
}

void EditBox::erase_last() {
    if (text_.empty()) return;
    const Piece last = pieces().back();
    const std::string_view kept = std::string_view(text_).substr(0, text_.size() - last.text.size());
    text_ = last.picture ? std::string(kept) : first_characters(text_, count_utf8(text_) - 1);
    tell(Event::Changed);
}

void EditBox::tell(Event event) {
    if (const auto callback = on_edit_) callback(event);
}

void EditBox::touched(const Touch& touch) {
    if (touch.phase == TouchPhase::Ended) begin_writing();
}

std::vector<EditBox::Piece> EditBox::pieces() const {
    std::vector<Piece> all;
    std::string_view rest = text_;
    for (size_t at = 0; inlay_ && at < rest.size();) {
        const Inlay inlay = inlay_(rest.substr(at));
        if (inlay.length == 0) {
            ++at;
            continue;
        }
        if (at > 0) all.push_back({rest.substr(0, at)});
        all.push_back({rest.substr(at, inlay.length), inlay.picture});
        rest.remove_prefix(at + inlay.length);
        at = 0;
    }
    if (!rest.empty()) all.push_back({rest});
    return all;
}

float EditBox::Piece::width(const TextStyle& style) const {
    if (picture) return style.size * kPictureSide;
    const size_t blanks = text.size() - std::min(text.size(), text.find_last_not_of(' ') + 1);
    const float blank = find_font(style.font, style.bold).advance(' ') * style.size;
    return TextBlock(text, style).size().w + static_cast<float>(blanks) * blank;
}

/// The end of a long text stays in sight.
void EditBox::draw(Canvas& canvas) {
    const bool empty = text_.empty() && composing_.empty();
    TextStyle style = style_;
    if (empty) style.color.a /= 2;
    std::vector<Piece> line = pieces();
    if (empty && !writing()) line.push_back({placeholder_});
    if (!composing_.empty()) line.push_back({composing_});

    float width = 0;
    for (const Piece& piece : line) width += piece.width(style);
    const float middle = size().h / 2, low = middle - TextBlock("", style).size().h / 2;
    float x = kMargin + std::min(0.f, size().w - 2 * kMargin - width);
    canvas.clip(Rect{kMargin / 2, 0, size().w - kMargin, size().h});
    for (const Piece& piece : line) {
        const float wide = piece.width(style);
        if (piece.picture) {
            canvas.picture(*piece.picture, {x, middle - wide / 2, wide, wide});
        } else {
            TextBlock(piece.text, style).draw(canvas, {x, low});
        }
        x += wide;
    }
    if (!composing_.empty()) canvas.fill({x - line.back().width(style), low, line.back().width(style), 2}, style.color);
    const bool blinks = std::fmod(game_clock().steady(), 1.0) < 0.5;
    if (writing() && blinks) canvas.fill({x + 2, middle - style.size / 2, 3, style.size}, style.color);
    canvas.unclip();
}
