#pragma once

#include <array>
#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "app/view.h"
#include "common/cells/cell.h"
#include "common/cells/cell_kinds.h"
#include "tables/hero_level.h"

class Image;
class Label;
class TableView;
struct QvBagHERO;

/// Seven round buttons, 760 × 104: all races, then each. The chosen race says its name above its button. In layouts it
/// is a widget: {"kind": "race_bar", "name": "races"}.
class RaceBar : public BaseNode {
public:
    RaceBar();
    /// Hears of every touch, also of one on the race that is chosen already. 0 stands for all.
    void on_choice(std::function<void(int32_t race)> callback) { on_choice_ = std::move(callback); }
    void choose(int32_t race);                   // without a word to the callback
    void set_open(int32_t race, bool open);      // a closed one is grey and takes no touches
    void offer(std::span<const int32_t> races);  // the others have no button at all
    int32_t race() const { return race_; }

private:
    std::array<Widget*, 7> buttons_{};
    std::array<Image*, 7> marks_{};
    Node* tip_ = nullptr;
    Label* name_ = nullptr;
    int32_t race_ = 0;
    std::function<void(int32_t)> on_choice_;
};

/// The player's heroes in rows that scroll. Only the rows that are seen exist, and a cell is filled only when its hero
/// looks different, so three hundred cost what twenty do. In layouts it is a widget:
///
///     {"kind": "hero_grid", "name": "heroes", "columns": 5, "cards": false, "at": "fill"}      cards: the tall ones
///
///     ui.heroes->on_hero([this](int64_t hero) { toggle(hero); ui.heroes->refresh(); });
///     ui.heroes->mark_by([this](int64_t hero) { return chosen_.contains(hero) ? NS_SELELCT : lock_mark(hero); });
///     ui.heroes->follow(*ui.races);
///     ui.heroes->show(candidates);
///
/// Its cells are called "hero_" and the hero's id.
class HeroGrid : public Widget {
public:
    explicit HeroGrid(int columns = 5, bool cards = false);

    /// These, in this order; who has left the bag is left out. The list keeps its place where it can.
    void show(std::vector<int64_t> heroes);
    /// Those that `choose` gives, asked anew whenever heroes come or go.
    void list_by(std::function<std::vector<int64_t>()> choose);
    void refresh();  // looks at the same heroes, and their marks, again
    void refresh(int64_t hero);
    /// From now on only those are seen that are of the bar's race. It takes the bar's callback; `then` hears in its
    /// place.
    void follow(RaceBar& bar, std::function<void(int32_t race)> then = {});
    const std::vector<int64_t>& seen() const { return seen_; }

    void on_hero(std::function<void(int64_t hero)> touched) { touched_ = std::move(touched); }
    void mark_by(std::function<NodeState(int64_t hero)> mark) { mark_ = std::move(mark); }
    /// Whatever else a screen puts on a cell, such as a red dot. Called whenever the cell is looked at again.
    void dress_by(std::function<void(Cell& cell, int64_t hero)> dress) { dress_ = std::move(dress); }
    void set_level_kind(HeroLevelKind kind) { level_kind_ = kind; }  // at first the one that they fight with
    /// For heroes that aren't the store's.
    void find_by(std::function<const QvBagHERO*(int64_t hero)> find) { find_ = std::move(find); }
    const QvBagHERO* hero_of(int64_t hero) const;
    void jump_to(int64_t hero);
    Cell* cell_of(int64_t hero) const;  // none while it isn't seen
    /// Comes before the first showing: one sees where more heroes would stand, down to the foot of the grid.
    void show_free_places() { free_places_ = true; }

    int64_t cells_filled() const { return filled_; }  // so far; for who measures
    void resized() override;

private:
    class Row;
    std::optional<int> index_of(int64_t hero) const;
    Row* row_of(int entry) const;  // none while it isn't seen
    void make_table();
    void fill(Row& row, int index);
    void fill_place(Row& row, int entry);
    Cell& add_cell(Row& row, size_t column);
    Size largest_cell() const;
    Size cell_size() const;
    float pitch() const;  // from one column to the next
    float row_height() const;
    Vec2 middle_of(size_t column) const;
    int places() const;  // with the free ones

    int least_, columns_;  // a wide screen has room for more
    bool cards_, free_places_ = false;
    HeroLevelKind level_kind_ = LV_TYPE_VHA;
    std::vector<int64_t> all_, seen_;
    Subscription candidates_;
    Weak<RaceBar> bar_;
    TableView* table_ = nullptr;
    int64_t filled_ = 0;
    std::function<const QvBagHERO*(int64_t)> find_;
    std::function<void(int64_t)> touched_;
    std::function<NodeState(int64_t)> mark_;
    std::function<void(Cell&, int64_t)> dress_;
};

/// NS_LOCK for a hero whom the player has locked, else no mark.
NodeState lock_mark(int64_t hero);
