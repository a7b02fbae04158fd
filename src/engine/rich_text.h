#pragma once

#include <variant>

#include "engine/label.h"
#include "engine/picture.h"

/// What a rich text is made of. Every markup turns its text into a list of these.
struct RichWords {
    std::string text;  // "\n" begins a new line
    TextStyle style;
    std::string link = {};  // what `on_link` is told when somebody touches them
    bool underlined = false, struck = false;
};
struct RichPicture {
    Picture picture;
    Size size;  // 0: its own
    std::string link = {};
};
struct RichBreak {};
struct RichNode {
    Owned<Node> node;
};
using RichElement = std::variant<RichWords, RichPicture, RichBreak, RichNode>;

/// A text of several styles, with pictures and whole nodes in it. A line is as high as its tallest element; a node as
/// wide as the text fills a line of its own. The node is as large as what is in it, right after every change; given a
/// size, it wraps at that width.
class RichText : public Widget {
public:
    RichText();

    void set(std::vector<RichElement> elements);
    template <class... Elements>
    void set_row(Elements... elements) {  // set_row(RichWords{…}, RichBreak{}, RichNode{…})
        std::vector<RichElement> row;
        (row.emplace_back(std::move(elements)), ...);
        set(std::move(row));
    }
    void push(RichElement element);
    void clear() { set({}); }

    void set_wrap(float width, bool by_word = false);  // 0: doesn't
    float wrap() const { return wrap_; }
    void set_align(AlignX align);
    void set_one_line(bool on);  // cuts with "···" what goes beyond the width
    int lines() const { return static_cast<int>(lines_.size()); }
    float last_line_width() const { return lines_.empty() ? 0 : lines_.back().size.w; }
    Size text_size() const { return text_size_; }
    std::string text() const;  // its words, without their styles and what lies between them

    void on_link(std::function<void(const std::string& link)> callback);

    void remove_children() override { clear(); }
    void touched(const Touch& touch) override;
    bool hit(Vec2 world) const override;  // its links only, where somebody waits for them
    void resized() override;
    void child_changed(Node& child) override;
    void draw(Canvas& canvas) override;

private:
    struct Entry {
        RichElement element;
        Weak<Node> node = {};  // of a RichNode, which hangs in the text
    };
    struct Piece {  // of one line
        const RichElement* element;
        Size size;
        Vec2 at;
        TextBlock words = {};
        Node* node = nullptr;
    };
    struct Line {
        size_t first;  // piece
        Size size;
    };
    class Setter;

    Entry hold(RichElement element);
    void lay_out();
    void place_pieces();
    const std::string* link_at(Vec2 world) const;

    std::vector<Entry> entries_;
    std::vector<Piece> pieces_;
    std::vector<Line> lines_;
    Size text_size_;
    float wrap_ = 0;
    AlignX align_ = AlignX::Left;
    bool by_word_ = false, one_line_ = false, laying_out_ = false;
    std::function<void(const std::string&)> on_link_;
};

/// Fills a rich text from the markup of the game's tables: "\n", and `{0xRRGGBBtext}` for words of another colour.
void make_rich_text(RichText& node, std::string_view text, const TextStyle& style);
void make_rich_text(RichText& node, std::string_view text, float size, Color color, std::string_view font = {});
std::vector<RichElement> read_color_runs(std::string_view text, const TextStyle& style);

/// Shows a text with that markup in a label's place and style. The label hides; an earlier replacement goes.
RichText& create_rich_txt_node(std::string_view text, Label& label, std::string_view name = "replaceLabelRich");
