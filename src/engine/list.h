#pragma once

#include <optional>

#include "engine/layout.h"
#include "engine/scroll_view.h"

/// Rows one below the other (or cells side by side, or a grid) that scroll. Rows may differ in size; one that grows
/// pushes the others at once. Only what is seen is drawn and ticked, so a thousand rows cost about what twenty do.
///
///     for (const Hero& hero : heroes) list.add_row<HeroRow>().show(hero);
class List : public ScrollView {
public:
    explicit List(Direction direction = Direction::Vertical);

    /// Made from the template that the row type names; see engine/layout.h.
    template <class Row>
    Row& add_row(int index = -1) {
        return insert(index, make_row<Row>(*this)).row;
    }
    template <class T>
    T& push(Owned<T> row) {
        return insert(-1, std::move(row));
    }
    template <class T>
    T& insert(int index, Owned<T> row) {
        T& added = *row;
        put(index, Owned<Node>(std::move(row)));
        return added;
    }
    void add_space(float length);

    int count() const { return static_cast<int>(rows_.size()); }
    Node* row(int index) const;           // none beyond the end
    int index_of(const Node& row) const;  // -1: not here
    void remove_row(int index);
    void clear() { remove_children(); }

    void set_gap(float gap);  // between rows, and between columns
    void set_margin(float start, float end);
    void set_columns(int columns);
    void set_stretch(bool on);  // rows as wide as the list, or as their column
    void set_spread(bool on);   // what the rows leave free lies between them, before the first and after the last

    /// `place`: 0 shows the row at the start, 0.5 in the middle, 1 at the end.
    void jump_to(int index, float place = 0, double seconds = 0);
    void jump_to_start() { scroll_to({}, 0); }
    void jump_to_end() { scroll_to(most_offset(), 0); }

    void remove_children() override;
    void resized() override;
    void draw_children(Canvas& canvas) override;

protected:
    void scrolled() override { seen_stale_ = true; }

private:
    struct Row {
        Node* node;
        Size size;            // of its bounding box
        float begin, length;  // of its line, from the start of the list; below 0 until it has been placed
    };
    class Box;  // what the rows hang in

    bool vertical() const { return direction() != Direction::Horizontal; }
    float along_list(Size size) const { return vertical() ? size.h : size.w; }
    float seen_from() const { return vertical() ? offset().y : offset().x; }
    void put(int index, Owned<Node> row);
    void row_changed(Node& row);
    void arrange(size_t from);
    void stretch(size_t first, size_t end);
    float spare_room() const;
    float arrange_line(size_t first, size_t end, float begin);
    std::optional<size_t> first_seen(size_t before) const;
    void spare_unseen();

    Box* box_ = nullptr;
    std::vector<Row> rows_;
    size_t insert_at_ = 0, seen_begin_ = 0, seen_end_ = 0;
    float gap_ = 0, start_ = 0, end_ = 0;
    size_t columns_ = 1;
    bool stretch_ = false, spread_ = false;
    bool drawn_ = false;  // the player has seen it, so it mustn't jump
    bool rows_stale_ = true, seen_stale_ = true;
};
