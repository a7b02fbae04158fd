#include "engine/edit_box.h"

#include <cmath>

#include "base/clock.h"
#include "base/text.h"
#include "engine/canvas.h"
#include "engine/node_tree.h"
#include "engine/stage.h"
#include "engine/theme.h"

namespace {

constexpr float kMargin = 16;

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

void EditBox::set_text(std::string_view text) {
    text_ = limit_ > 0 ? first_characters(text, limit_) : std::string(text);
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
    const size_t characters = count_utf8(text_);
    if (characters == 0) return;
    text_ = first_characters(text_, characters - 1);
    tell(Event::Changed);
}

void EditBox::tell(Event event) {
    if (const auto callback = on_edit_) callback(event);
}

void EditBox::touched(const Touch& touch) {
    if (touch.phase == TouchPhase::Ended) begin_writing();
}

/// The end of a long text stays in sight.
void EditBox::draw(Canvas& canvas) {
    const bool empty = text_.empty() && composing_.empty();
    TextStyle style = style_;
    if (empty) style.color.a /= 2;
    const TextBlock text(empty && !writing() ? placeholder_ : text_ + composing_, style);
    const float room = size().w - 2 * kMargin, low = (size().h - text.size().h) / 2;
    const float x = kMargin + std::min(0.f, room - text.size().w);

    canvas.clip(Rect{kMargin / 2, 0, size().w - kMargin, size().h});
    text.draw(canvas, {x, low});
    const float end = x + text.size().w;
    if (!composing_.empty()) {
        const float begin = end - TextBlock(composing_, style).size().w;
        canvas.fill({begin, low, end - begin, 2}, style.color);
    }
    const bool blinks = std::fmod(game_clock().steady(), 1.0) < 0.5;
    if (writing() && blinks) canvas.fill({end + 2, (size().h - style.size) / 2, 3, style.size}, style.color);
    canvas.unclip();
}
