#include "engine/list.h"

#include <algorithm>
#include <cmath>
#include <ranges>

/// Hangs at the list's start, so that rows added further down move nobody.
class List::Box : public Node {
public:
    explicit Box(List& list) : list_(list) {}
    void child_changed(Node& child) override { list_.row_changed(child); }
    void draw_children(Canvas& canvas) override {
        for (size_t i = list_.seen_begin_; i < list_.seen_end_; ++i) draw_child(*list_.rows_[i].node, canvas);
    }
    void spare(size_t from, size_t to, bool unseen) {
        for (size_t i = from; i < std::min(to, list_.rows_.size()); ++i) spare_child(*list_.rows_[i].node, unseen);
    }

private:
    List& list_;
};

List::List(Direction direction) : ScrollView(direction) { box_ = &inner().add(make_node<Box>(*this)); }

// Rows ----------------------------------------------------------------------------------------------------------------

Node* List::row(int index) const {
    return index >= 0 && index < count() ? rows_[static_cast<size_t>(index)].node : nullptr;
}

int List::index_of(const Node& row) const {
    const auto found = std::ranges::find(rows_ | std::views::reverse, &row, &Row::node);  // mostly the latest
    return static_cast<int>(rows_.rend() - found) - 1;
}

void List::put(int index, Owned<Node> row) {
    insert_at_ = index >= 0 && index < count() ? static_cast<size_t>(index) : rows_.size();
    box_->add(std::move(row));
}

void List::add_space(float length) {
    auto space = make_node<Node>();
    space->set_size(vertical() ? Size{0, length} : Size{length, 0});
    push(std::move(space));
}

void List::remove_row(int index) {
    if (Node* found = row(index)) found->remove();
}

void List::remove_children() {
    rows_.clear();
    drawn_ = false;
    box_->remove_children();
    arrange(0);
}

void List::row_changed(Node& row) {
    const int found = index_of(row);
    const bool here = row.parent() == box_;
    const Rect box = row.bounding_box();
    const Size size{box.w, box.h};
    if (found < 0) {
        if (!here) return;
        rows_.insert(rows_.begin() + static_cast<ptrdiff_t>(insert_at_), {&row, size, 0, -1});
        return arrange(insert_at_);
    }
    const auto index = static_cast<size_t>(found);
    if (!here) {
        rows_.erase(rows_.begin() + found);
    } else if (std::exchange(rows_[index].size, size) == size) {
        return;
    }
    arrange(index);
}

// Places --------------------------------------------------------------------------------------------------------------

void List::set_gap(float gap) {
    gap_ = gap;
    arrange(0);
}
void List::set_margin(float start, float end) {
    start_ = start, end_ = end;
    arrange(0);
}
void List::set_columns(int columns) {
    columns_ = static_cast<size_t>(std::max(1, columns));
    arrange(0);
}

void List::set_stretch(bool on) {
    stretch_ = on;
    arrange(0);
}

void List::set_spread(bool on) {
    spread_ = on;
    arrange(0);
}

void List::resized() {
    ScrollView::resized();
    arrange(0);
}

/// What lies free beside each line of rows, if all are seen at once.
float List::spare_room() const {
    float room = along_list(size()) - start_ - end_ + gap_;
    int places = 1;
    for (size_t first = 0; first < rows_.size(); first += columns_, ++places) {
        float length = 0;
        for (size_t i = first; i < std::min(first + columns_, rows_.size()); ++i)
            length = std::max(length, along_list(rows_[i].size));
        room -= length + gap_;
    }
    return std::floor(std::max(room, 0.f) / static_cast<float>(places));
}

/// Places the rows from one on. What the player looks at stays where it is, also when something above it changes.
void List::arrange(size_t from) {
    from = spread_ ? 0 : from - from % columns_;
    const auto kept = first_seen(from);
    const float kept_begin = kept ? rows_[*kept].begin : 0;

    const float spare = spread_ ? spare_room() : 0;
    float begin = from == 0 ? start_ + spare : rows_[from - 1].begin + rows_[from - 1].length + gap_;
    for (size_t first = from; first < rows_.size(); first += columns_) {
        begin += arrange_line(first, std::min(first + columns_, rows_.size()), begin) + gap_ + spare;
    }
    const float whole = rows_.empty() ? 0 : rows_.back().begin + rows_.back().length + end_ + spare;
    const float moved = kept ? rows_[*kept].begin - kept_begin : 0;
    regrow(vertical() ? Size{size().w, whole} : Size{whole, size().h}, vertical() ? Vec2{0, moved} : Vec2{moved, 0});
    box_->set_position({0, inner().size().h});
    rows_stale_ = true;
}

/// The first row that the player sees, where it may move now; none where nothing before it changes.
std::optional<size_t> List::first_seen(size_t changed) const {
    if (!drawn_) return {};
    const auto unseen = [this](const Row& row) { return row.begin + row.length <= seen_from(); };
    const auto changes = rows_.begin() + static_cast<ptrdiff_t>(changed);
    if (std::partition_point(rows_.begin(), changes, unseen) != changes) return {};
    const auto first =
        std::find_if(changes, rows_.end(), [&](const Row& row) { return row.length >= 0 && !unseen(row); });
    return first == rows_.end() ? std::nullopt : std::optional(static_cast<size_t>(first - rows_.begin()));
}

/// One row, or so many side by side as there are columns. Returns how much of the list it takes.
float List::arrange_line(size_t first, size_t end, float begin) {
    float length = 0;
    if (stretch_) stretch(first, end);
    for (size_t i = first; i < end; ++i) length = std::max(length, along_list(rows_[i].size));
    const float across = (vertical() ? size().w : size().h) / static_cast<float>(columns_);
    for (size_t i = first; i < end; ++i) {
        Row& row = rows_[i];
        row.begin = begin;
        row.length = length;
        const auto column = static_cast<float>(i - first);
        const Vec2 corner = vertical() ? Vec2{across * column + (across - row.size.w) / 2, -begin - row.size.h}
                                       : Vec2{begin, -across * column - (across + row.size.h) / 2};
        const Rect box = row.node->bounding_box();
        row.node->set_position(row.node->position() + corner - Vec2{box.x, box.y});
    }
    return length;
}

void List::stretch(size_t first, size_t end) {
    const float across = (vertical() ? size().w : size().h) / static_cast<float>(columns_);
    for (size_t i = first; i < end; ++i) {
        Row& row = rows_[i];
        const Size wanted = vertical() ? Size{across, row.node->size().h} : Size{row.node->size().w, across};
        (vertical() ? row.size.w : row.size.h) = across;  // first: the row tells of its change
        row.node->set_size(wanted);
    }
}

void List::jump_to(int index, float place, double seconds) {
    if (!row(index)) return;
    const Row& target = rows_[static_cast<size_t>(index)];
    const float room = along_list(size()) - target.length;
    const float at = target.begin - room * place;
    scroll_to(vertical() ? Vec2{0, at} : Vec2{at, 0}, seconds);
}

// Drawing -------------------------------------------------------------------------------------------------------------

void List::draw_children(Canvas& canvas) {
    if (rows_stale_ || seen_stale_) spare_unseen();
    drawn_ = true;
    ScrollView::draw_children(canvas);
}

void List::spare_unseen() {
    const float from = seen_from(), to = from + along_list(size());
    const auto begin =
        std::ranges::partition_point(rows_, [&](const Row& row) { return row.begin + row.length <= from; });
    // Until it is scrolled, a list doesn't end in a stray line of the next row.
    const float line = vertical() && from <= 0 ? 32 : 0;
    const auto end = std::partition_point(
        begin, rows_.end(), [&](const Row& row) { return row.begin < to - std::min(line, row.length / 6); });
    if (std::exchange(rows_stale_, false)) seen_begin_ = 0, seen_end_ = rows_.size();
    const auto first = static_cast<size_t>(begin - rows_.begin()), last = static_cast<size_t>(end - rows_.begin());
    box_->spare(seen_begin_, std::min(seen_end_, first), true);  // those that stay in sight aren't disturbed
    box_->spare(std::max(seen_begin_, last), seen_end_, true);
    box_->spare(first, last, false);
    seen_begin_ = first, seen_end_ = last;
    seen_stale_ = false;
}
