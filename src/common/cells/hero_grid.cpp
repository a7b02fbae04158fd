#include "common/cells/hero_grid.h"

#include <algorithm>
#include <cmath>

#include "common/cells/free_place.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_half.h"
#include "common/kit/names.h"
#include "common/kit/wide.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/table_view.h"
#include "player/battle_bag.h"
#include "player/events.h"

namespace {

struct RaceBarLayout {
    static constexpr auto kLayout = "common/RaceBar";
    std::array<Widget*, 7> buttons;
    std::array<Image*, 7> marks;
    Node* tip;
    Label* name;
    void bind(Binder& b) {
        for (size_t race = 0; race < buttons.size(); ++race) {
            const std::string button = "btn_" + std::to_string(race);
            b(button, buttons[race])(button + "/tag", marks[race]);
        }
        b("Image_raceBg", tip)("Label_raceName", name);
    }
};

constexpr Size kSmallHeroCell{190, 236};
constexpr float kGridGap = 16, kGridEdge = 8;  // what a cell bears at its corner stands out a little
constexpr float kRaceName = 60;                // the chosen race's name stands above its bar, over the grid's foot

/// All that a cell of the grid shows of a hero.
auto looks_in_grid(const QvBagHERO& hero, HeroLevelKind level) {
    return std::tuple(hero.mDbID, hero.mCfgID, hero.mHeroLv, hero.mHeroUseLv, hero.mColor, hero.mLvWake,
                      hero.mIsValHero, hero.mBatTag, get_battle_bag().is_in_standing_team(hero.mDbID),
                      hero.mTerrAppoint, level);
}

}  // namespace

RaceBar::RaceBar() {
    const auto ui = load<RaceBarLayout>(Fit::Own);
    buttons_ = ui.buttons, marks_ = ui.marks, tip_ = ui.tip, name_ = ui.name;
    for (int32_t race = 0; race < std::ssize(buttons_); ++race) {
        buttons_[static_cast<size_t>(race)]->on_click([this, race] {
            choose(race);
            if (on_choice_) on_choice_(race);
        });
    }
}

void RaceBar::choose(int32_t race) {
    race_ = race > 0 && race < std::ssize(buttons_) ? race : 0;
    for (size_t i = 0; i < marks_.size(); ++i) marks_[i]->set_visible(i == static_cast<size_t>(race_));
    tip_->set_visible(race_ > 0);
    if (race_ == 0) return;
    name_->set_text(get_race_name_with_id(race_));
    const Widget& button = *buttons_[static_cast<size_t>(race_)];
    const float middle = layout().from_world(button.to_world({button.size().w / 2, 0})).x;
    tip_->set_position({middle + (tip_->anchor().x - 0.5f) * tip_->size().w, tip_->position().y});
}

void RaceBar::set_open(int32_t race, bool open) {
    if (race < 0 || race >= std::ssize(buttons_)) return;
    buttons_[static_cast<size_t>(race)]->set_grey(!open);
    buttons_[static_cast<size_t>(race)]->set_touch_enabled(open);
}

NodeState lock_mark(int64_t hero) {
    const QvBagHERO* own = get_battle_bag().get_bag_hero(hero);
    return own && !own->IsHeroUnlock() ? NS_LOCK : NS_NORMAL;
}

void RaceBar::offer(std::span<const int32_t> races) {
    constexpr float kButton = 104, kEnds = 32;
    size_t shown = 1;  // all of them
    for (size_t race = 1; race < buttons_.size(); ++race) {
        const bool offered = std::ranges::count(races, static_cast<int32_t>(race)) > 0;
        buttons_[race]->set_visible(offered);
        shown += offered;
    }
    resize_bar(*this, {kEnds + kButton * static_cast<float>(shown), size().h});
}

// The grid ------------------------------------------------------------------------------------------------------------

class HeroGrid::Row : public Node {
public:
    struct Place {
        Cell* cell = nullptr;  // made when it is first needed
        decltype(looks_in_grid({}, {})) looks;
        int64_t hero() const { return std::get<0>(looks); }
    };
    std::vector<Place> places;
};

HeroGrid::HeroGrid(int columns, bool cards) : least_(std::max(columns, 1)), columns_(least_), cards_(cards) {}

Size HeroGrid::largest_cell() const { return cards_ ? HeroHalf::kSize : kSmallHeroCell; }

float HeroGrid::pitch() const { return (size().w - 2 * kGridEdge) / static_cast<float>(columns_); }

Size HeroGrid::cell_size() const {
    const Size own = largest_cell();
    const float width = pitch() - kGridGap;
    return {width, width * own.h / own.w};
}

/// Where the grid would end with a mere sliver of the next row, it ends between two.
float HeroGrid::row_height() const {
    const float height = cell_size().h + kGridGap, whole = std::floor(size().h / height);
    return whole > 0 && size().h - whole * height < height / 7 ? size().h / whole : height;
}

Vec2 HeroGrid::middle_of(size_t column) const {
    return {kGridEdge + pitch() * (static_cast<float>(column) + 0.5f), row_height() / 2 - kGridGap / 4};
}

int HeroGrid::places() const {
    const int heroes = static_cast<int>(seen_.size());
    const int rows = static_cast<int>(std::ceil(size().h / row_height() - 0.01f));
    return free_places_ && heroes > 0 ? std::max(heroes, rows * columns_) : heroes;
}

void HeroGrid::resized() {
    if (!table_) return;
    std::exchange(table_, nullptr)->remove();
    make_table();
}

void HeroGrid::make_table() {
    columns_ = std::max(least_, static_cast<int>((size().w - 2 * kGridEdge) / (largest_cell().w + kGridGap)));
    TableParams params{.tableSize = size(),
                       .tableCellSz = {size().w, row_height()},
                       .cellItemNum = columns_,
                       .data = places(),
                       .margin = kRaceName};
    params.initCellCall = [this] {
        auto row = make_node<Row>();
        for (int column = 0; free_places_ && column < columns_; ++column)
            add_free_place(*row, column, middle_of(static_cast<size_t>(column)), cell_size(), "common/nobody.png");
        return row;
    };
    params.updateCellCall = [this](Node& row, int index) { fill(static_cast<Row&>(row), index); };
    table_ = &add(create_tableView(std::move(params)));
    table_->set_anchor({});
}

void HeroGrid::show(std::vector<int64_t> heroes) {
    all_ = std::move(heroes);
    refresh();
}

void HeroGrid::list_by(std::function<std::vector<int64_t>()> choose) {
    const auto look = [this, choose = std::move(choose)] { show(choose()); };
    candidates_ = events().on(HERO_NUM_UPDATE, look);
    look();
}

void HeroGrid::follow(RaceBar& bar, std::function<void(int32_t)> then) {
    bar_ = &bar;
    bar.on_choice([grid = Weak(this), then = std::move(then)](int32_t race) {
        if (!grid) return;
        if (grid->table_) grid->table_->set_offset({});
        grid->refresh();
        if (then) then(race);
    });
}

void HeroGrid::refresh() {
    const int32_t race = bar_ ? bar_->race() : 0;
    const size_t before = seen_.size();
    seen_.clear();
    for (const int64_t id : all_) {
        const QvBagHERO* hero = hero_of(id);
        if (hero && (race == 0 || hero->get_unit_race() == race)) seen_.push_back(id);
    }
    if (!table_) return make_table();
    if (seen_.size() != before) return table_->updateView(places());
    for (int index = 0; index < table_->rows(); ++index) {
        if (Node* row = table_->cellAtIndex(index)) fill(static_cast<Row&>(*row), index);
    }
}

const QvBagHERO* HeroGrid::hero_of(int64_t hero) const {
    return find_ ? find_(hero) : get_battle_bag().get_bag_hero(hero);
}

std::optional<int> HeroGrid::index_of(int64_t hero) const {
    const auto found = std::ranges::find(seen_, hero);
    return found == seen_.end() ? std::nullopt : std::optional(static_cast<int>(found - seen_.begin()));
}

HeroGrid::Row* HeroGrid::row_of(int entry) const {
    return table_ ? static_cast<Row*>(table_->cellAtIndex(entry / columns_)) : nullptr;
}

void HeroGrid::refresh(int64_t hero) {
    const std::optional<int> entry = index_of(hero);
    if (Row* row = entry ? row_of(*entry) : nullptr) fill_place(*row, *entry);
}

Cell* HeroGrid::cell_of(int64_t hero) const {
    const std::optional<int> entry = index_of(hero);
    const Row* row = entry ? row_of(*entry) : nullptr;
    return row ? row->places[static_cast<size_t>(*entry % columns_)].cell : nullptr;
}

void HeroGrid::jump_to(int64_t hero) {
    if (const std::optional<int> entry = index_of(hero); entry && table_) table_->jumpToIndex(*entry / columns_);
}

void HeroGrid::fill(Row& row, int index) {
    row.places.resize(static_cast<size_t>(columns_));
    for (int column = 0; column < columns_; ++column) fill_place(row, index * columns_ + column);
}

Cell& HeroGrid::add_cell(Row& row, size_t column) {
    Cell& cell = cards_ ? static_cast<Cell&>(row.add(make_node<HeroHalf>())) : row.add(make_node<HeroNode>());
    cell.fit_into(cell_size());
    cell.set_position(middle_of(column));
    cell.getTouchNode().on_click([this, &row, column] {
        if (touched_) touched_(row.places[column].hero());
    });
    return cell;
}

void HeroGrid::fill_place(Row& row, int entry) {
    const auto column = static_cast<size_t>(entry % columns_);
    Row::Place& place = row.places[column];
    const QvBagHERO* hero = entry < std::ssize(seen_) ? hero_of(seen_[static_cast<size_t>(entry)]) : nullptr;
    show_free_place(row, entry % columns_, !hero);
    if (!hero) {
        place.looks = {};
        if (!place.cell) return;
        place.cell->set_name("");
        return place.cell->set_visible(false);
    }
    if (!place.cell) place.cell = &add_cell(row, column);
    if (const auto looks = looks_in_grid(*hero, level_kind_); looks != place.looks) {
        place.looks = looks;
        ++filled_;
        place.cell->set_name("hero_" + std::to_string(hero->mDbID));
        if (cards_) {
            auto& card = static_cast<HeroHalf&>(*place.cell);
            card.updateView(hero->shown(), level_kind_);
            card.showBatTag(hero->get_hero_batTag() == 1);
        } else {
            auto& cell = static_cast<HeroNode&>(*place.cell);
            cell.addLabelTip();
            cell.updateView(hero->shown(), level_kind_);
        }
    }
    if (mark_) place.cell->showNodeState(mark_(hero->mDbID));
    if (dress_) dress_(*place.cell, hero->mDbID);
}
