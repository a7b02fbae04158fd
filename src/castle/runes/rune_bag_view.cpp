#include <algorithm>

#include "app/layers.h"
#include "castle/runes/rune_parts.h"
#include "castle/runes/rune_views.h"
#include "common/guide/guide.h"
#include "engine/table_view.h"
#include "player/rune_events.h"

namespace {

// The guide points at the first rune, has it appraised, and points at it again.
constexpr int GUIDE_STEP978 = 978, GUIDE_STEP982 = 982, GUIDE_STEP983 = 983;

constexpr int kRunesInRow = 5, kRowsSeen = 5;

struct BagRuneCell {
    Widget* rune;
    ItemNode* cell;
    Image *state, *grade;
    void bind(Binder& b) { b("rune", rune)("cell", cell)("Image_state", state)("Image_grade", grade); }
    void show(RuneRef ref) const;
};

struct BagRuneRow {
    static constexpr auto kTemplate = "runes";
    std::array<BagRuneCell, kRunesInRow> cells;
    void bind(Binder& b) { b("rune_{n}", cells); }
};

struct RuneBagLayout {
    static constexpr auto kLayout = "castle/RuneBag";
    Widget *grid, *empty, *slots;
    void bind(Binder& b) { b("ListView_10", grid)("emptyNode", empty)("slots", slots).row<BagRuneRow>(); }
};

void BagRuneCell::show(RuneRef ref) const {
    const QvBagRune* shown = ref.find();
    rune->set_visible(shown != nullptr);
    if (!shown) return;
    const bool appraised = shown->mIsValid != 0;
    const TIPS_ST advice = advice_for(*shown);
    const int badge = !appraised ? 1 : advice == TIPS_ST::EQUIP ? 3 : advice == TIPS_ST::CLEAR ? 2 : 0;
    cell->updateView({.mCfgID = shown->mCfgID, .mStar = appraised ? std::optional(0) : std::nullopt});
    cell->setItemNum(appraised ? "" : std::to_string(shown->mCount));
    cell->setItemNumVisible(!appraised);
    state->set_visible(badge != 0);
    if (badge != 0) state->set_picture("institute/rune/FWBB_sx" + std::to_string(badge) + ".png");
    grade->set_visible(appraised);
    grade->set_picture("institute/rune/FWBB_pj" + std::to_string(grade_of(*shown)) + ".png");
    cell->getTouchNode().on_click([ref, appraised, advice] {
        if (appraised) {
            open_rune_tips(ref, advice);
        } else {
            open_rune_options(ref);
        }
    });
}

/// The runes of one kind, each marked with what is best done with it.
class RuneBagView : public BaseTip {
public:
    explicit RuneBagView(int32_t kind);
    void onClose() override;

private:
    TableView& add_table();
    void fill_row(const BagRuneRow& row, int index);
    void show_kind(int32_t kind);

    RuneBagLayout ui_;
    int32_t kind_ = 0;
    std::vector<int32_t> runes_;
    Weak<Node> first_cell_;
    SlotStrip& slots_ = ui_.slots->add(make_node<SlotStrip>(false, [this](int32_t kind) { show_kind(kind); }));
    TableView& table_ = add_table();
};

RuneBagView::RuneBagView(int32_t kind) : ui_(load<RuneBagLayout>()) {
    for (const int step : {GUIDE_STEP978, GUIDE_STEP983}) {
        guide_target(*this, step, [this] { return runes_.empty() ? nullptr : first_cell_.get(); });
    }
    guide_target(*this, GUIDE_STEP982, [this] {
        const QvBagRune* first = runes_.empty() ? nullptr : RuneRef{kind_, runes_.front()}.find();
        return first && first->mIsValid != 0 ? GuideAnswer::already() : GuideAnswer();
    });
    show_kind(kind);
    const auto changed = [this](int32_t changed_kind) {
        if (changed_kind == kind_) show_kind(kind_);
    };
    listen(updateRuneBag, changed);
    listen(updateSlotData, changed);
    on_message(*this, [changed](const JexRuneInfoMsgAck& part) { changed(part.mType); });
}

TableView& RuneBagView::add_table() {
    const Size size = ui_.grid->size();
    TableView& table = ui_.grid->add(create_tableView(
        {.tableSize = size,
         .tableCellSz = {size.w, 184},
         .cellItemNum = kRunesInRow,
         .initCellCall = [this]() -> Owned<Node> { return make_row<BagRuneRow>(*ui_.grid); },
         .updateCellCall = [this](Node& row,
                                  int index) { fill_row(static_cast<RowNode<BagRuneRow>&>(row).row, index); }}));
    table.set_anchor({});
    return table;
}

void RuneBagView::fill_row(const BagRuneRow& row, int index) {
    auto at = static_cast<size_t>(index * kRunesInRow);
    if (index == 0) first_cell_ = row.cells[0].rune;
    for (const BagRuneCell& cell : row.cells) {
        cell.show(at < runes_.size() ? RuneRef{kind_, runes_[at]} : RuneRef{});
        ++at;
    }
}

void RuneBagView::show_kind(int32_t kind) {
    const bool other = std::exchange(kind_, kind) != kind;
    runes_ = list_bag_runes(kind);
    slots_.choose(kind);
    ui_.empty->set_visible(runes_.empty());
    const auto held = static_cast<int>(runes_.size());
    table_.updateView(held == 0 ? 0 : std::max(held, kRowsSeen * kRunesInRow));  // with the bag's empty places
    if (other) table_.set_offset({});
}

void RuneBagView::onClose() {
    events().raise(refreshMainView, kind_);
    remove();
}

}  // namespace

void open_rune_bag(int32_t kind) { add_to_main_center(make_node<RuneBagView>(kind)); }
