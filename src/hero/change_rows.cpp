#include "hero/change_rows.h"

#include "base/game_text.h"
#include "base/numbers.h"
#include "engine/action.h"
#include "engine/label.h"
#include "tables/attribute_show.h"

namespace {

struct ChangeRowWidgets {
    static constexpr auto kTemplate = "AtrInf";
    Node* ground;
    Label *name, *before, *after;
    void bind(Binder& b) { b("bg", ground)("txt_name", name)("txt_v_front", before)("txt_v_back", after); }
};

struct ChangeRowsLayout {
    static constexpr auto kLayout = "hero/ChangeRows";
    void bind(Binder& b) { b.row<ChangeRowWidgets>(); }
};

constexpr Size kChangeRow{760, 64};
constexpr Color kRisen{50, 217, 64}, kWillRise{196, 118, 210};

std::string name_of_change(int32_t row) {
    if (row == kPowerRow) return get_game_text(3041, "战斗力");
    return row == kLevelCapRow ? get_game_text(3040, "等级上限") : get_attr_name(row);
}

std::vector<ChangeRows::Line> lines_of(std::span<const HeroChangeRow> changes) {
    const auto number = [](int64_t value) { return get_num_show_by_type(static_cast<double>(value), NUM_SHOW_TYPE8); };
    std::vector<ChangeRows::Line> lines;
    for (const HeroChangeRow& row : changes) {
        lines.push_back({name_of_change(row.propId), number(row.lastVal), number(row.curVal)});
    }
    return lines;
}

}  // namespace

ChangeRows::ChangeRows(std::span<const HeroChangeRow> changes, Look look) : ChangeRows(lines_of(changes), look) {}

ChangeRows::ChangeRows(const std::vector<Line>& lines, Look look) {
    load<ChangeRowsLayout>(Fit::Own);
    set_size({kChangeRow.w, kChangeRow.h * static_cast<float>(lines.size())});
    set_anchor({});
    for (const Line& line : lines) {
        const size_t index = rows_.size();
        auto& made = add(make_row<ChangeRowWidgets>(layout()));
        made.set_anchor({});
        made.set_position({0, size().h - kChangeRow.h * static_cast<float>(index + 1)});
        made.row.name->set_text(line.name);
        made.row.before->set_text(line.before);
        made.row.after->set_text(line.after);
        if (line.before != line.after) {
            made.row.after->set_color(look == Look::Result || index == 0 ? kRisen : kWillRise);
        }
        made.row.ground->set_visible(look == Look::Result || index % 2 == 0);
        rows_.push_back(&made);
    }
}

void ChangeRows::hide_rows() {
    for (Node* row : rows_) row->set_visible(false);
}

void ChangeRows::fly_in(double delay, double apart) {
    for (Node* row : rows_) {
        row->stop_actions();
        row->set_visible(false);
        row->set_position({-kDesignSize.w, row->position().y});
        row->run(sequence({wait(delay), show(true), ease_back_in(move_by(0.4, {kDesignSize.w, 0}))}));
        delay += apart;
    }
}
