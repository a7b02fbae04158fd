#include "engine/label.h"

#include "engine/theme.h"

Label::Label(std::string_view text, const TextStyle& style) : text_(text), style_(style) {
    how_.align = AlignX::Centre;
    set_anchor({0.5, 0.5});
    Node::set_color(style.color);
    lay_out();
}
Label::Label(std::string_view text, std::string_view style) : Label(text, theme_text(style)) {}

void Label::set_text(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    lay_out();
}

void Label::set_style(const TextStyle& style) {
    if (style == style_) return;
    style_ = style;
    Node::set_color(style.color);
    lay_out();
}
void Label::set_style(std::string_view name) { set_style(theme_text(name)); }

void Label::set_font_size(float size) {
    TextStyle style = style_;
    style.size = size;
    set_style(style);
}
void Label::set_color(Color color) {
    TextStyle style = style_;
    style.color = color;
    set_style(style);
}
void Label::set_outline(float width, Color color) {
    TextStyle style = style_;
    style.outline = width, style.outline_color = color;
    set_style(style);
}

void Label::set_wrap(float width, bool by_word) {
    how_.by_word = by_word;
    set_box({width, 0});
}
void Label::set_box(Size box) {
    box_ = box;
    lay_out();
}
void Label::set_align(AlignX x, AlignY y) {
    how_.align = x;
    align_y_ = y;
    lay_out();
}
void Label::set_one_line(bool on) {
    how_.one_line = on;
    lay_out();
}

void Label::lay_out() {
    how_.width = box_.w;
    block_.set(text_, style_, how_);
    laid_out_ = {box_.w > 0 ? box_.w : block_.size().w, box_.h > 0 ? box_.h : block_.size().h};
    laying_out_ = true;
    set_size(laid_out_);
    laying_out_ = false;
}

void Label::resized() {
    if (laying_out_) return;
    if (size().w != laid_out_.w) box_.w = size().w;  // who is only given a width still grows in height
    if (size().h != laid_out_.h) box_.h = size().h;
    lay_out();
}

void Label::draw(Canvas& canvas) {
    const float x[] = {0, 0.5f, 1}, y[] = {0, 0.5f, 1};
    block_.draw(canvas, {(size().w - block_.size().w) * x[static_cast<int>(how_.align)],
                         (size().h - block_.size().h) * y[static_cast<int>(align_y_)]});
}
