#pragma once

#include "engine/text_block.h"
#include "engine/widget.h"

/// A text in one style. It is as large as its text, until it is given a box or a width to wrap at; its size is right
/// after every setter. Texts of several styles: engine/rich_text.h.
class Label : public Widget {
public:
    explicit Label(std::string_view text = {}, const TextStyle& style = {});
    Label(std::string_view text, std::string_view style);  // of the theme

    const std::string& text() const { return text_; }
    void set_text(std::string_view text);

    const TextStyle& style() const { return style_; }
    void set_style(const TextStyle& style);
    void set_style(std::string_view name);
    void set_font_size(float size);
    void set_color(Color color) override;
    void set_outline(float width, Color color);

    /// Wraps at this width and grows in height; 0: as wide as its text.
    void set_wrap(float width, bool by_word = false);
    /// A fixed box, where the text is aligned. `set_size` does the same.
    void set_box(Size box);
    void set_align(AlignX x, AlignY y = AlignY::Centre);
    void set_one_line(bool on);  // cuts with "···" what goes beyond the box

    Size text_size() const { return block_.size(); }  // as it is wrapped or cut; may be more than the box
    AlignX align_x() const { return how_.align; }
    AlignY align_y() const { return align_y_; }
    float box_width() const { return box_.w; }  // 0: as wide as its text
    int lines() const { return block_.lines(); }

    void draw(Canvas& canvas) override;
    void resized() override;

private:
    void lay_out();

    std::string text_;
    TextStyle style_;
    TextBox how_;
    AlignY align_y_ = AlignY::Centre;
    Size box_;  // 0: as needed
    Size laid_out_;
    TextBlock block_;
    bool laying_out_ = false;
};
