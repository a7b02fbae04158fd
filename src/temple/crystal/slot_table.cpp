#include "temple/crystal/slot_table.h"

#include <array>

#include "app/countdown.h"
#include "app/skeleton_node.h"
#include "base/game_text.h"
#include "common/cells/hero_cell.h"
#include "common/kit/row_table.h"
#include "common/kit/toast.h"
#include "engine/image.h"
#include "engine/label.h"
#include "player/battle_bag.h"
#include "temple/pages.h"
#include "temple/slots.h"

namespace {

constexpr int kSlotsInRow = 5;

std::string cooldown_words(int64_t left) {
    return format_text("%0.2d:%0.2d:%0.2d", {left / 3600, left / 60 % 60, left % 60});
}

}  // namespace

struct SlotTable::Cell {
    Widget *all, *add, *cold, *max;
    Image *mask, *lock;
    HeroNode* hero;
    Label* time;
    void bind(Binder& b) {
        b("", all)("Image_add", add)("Label_cold", cold)("Label_max", max)("Image_mask", mask)("Image_lock", lock);
        b("hero", hero)("Label_time", time);
    }
};

struct SlotTable::Row {
    static constexpr auto kTemplate = "slots";
    std::array<Cell, kSlotsInRow> cells;
    void bind(Binder& b) {
        for (size_t i = 0; i < cells.size(); ++i) b("cellItem" + std::to_string(i + 1), cells[i]);
    }
};

void SlotTable::bind_rows(Binder& b) { b.row<Row>(); }

SlotTable::SlotTable(Node& place)
    : table_(&add_row_table<Row>(place, [this](Row& row, int index) {
          for (int i = 0; i < kSlotsInRow; ++i) fill(row.cells[static_cast<size_t>(i)], index * kSlotsInRow + i);
      })) {}

void SlotTable::show(int veiled, int revealed) {
    veiled_ = veiled, revealed_ = revealed;
    table_->updateView((crystal_slots().maxSlot() + kSlotsInRow - 1) / kSlotsInRow);
}

void SlotTable::flash(int from, int to) {
    flash_from_ = from, flash_to_ = to;
    show(veiled_, revealed_);
    flash_to_ = 0;
}

bool SlotTable::shows_hero(int place) const {
    const auto& slots = crystal_slots().slots();
    return place < std::ssize(slots) && slots[static_cast<size_t>(place)].mHeroID != 0 &&
           (place >= veiled_ || place < revealed_);
}

int SlotTable::heroes_shown() const {
    int count = 0;
    for (int place = 0; place < std::ssize(crystal_slots().slots()); ++place) count += shows_hero(place);
    return count;
}

void SlotTable::jump_to(int place) { table_->jumpToIndex(place / kSlotsInRow); }

Vec2 SlotTable::world_place(int place) const {
    const float side = table_->size().w / kSlotsInRow;
    const auto column = static_cast<float>(place % kSlotsInRow), row = static_cast<float>(place / kSlotsInRow);
    return table_->to_world({(column + 0.5f) * side, table_->size().h - (row + 0.5f) * side});
}

void SlotTable::fill(Cell& cell, int place) {
    const auto& slots = crystal_slots().slots();
    const CrystalSlots::Slot* slot = place < std::ssize(slots) ? &slots[static_cast<size_t>(place)] : nullptr;
    const QvBagHERO* hero = shows_hero(place) ? get_battle_bag().get_bag_hero(slot->mHeroID) : nullptr;
    const bool empty = slot && !shows_hero(place), cools = empty && slot->free_at != 0, far = place > std::ssize(slots);

    cell.all->set_visible(place < crystal_slots().maxSlot());
    cell.all->on_click([place] { touch(place); });
    cell.all->set_swallow(false);
    if (hero) {
        cell.hero->updateView(hero->shown(), LV_TYPE_VHA);
    } else {
        cell.hero->clear();
    }
    cell.max->set_visible(hero && hero->canShowMax());
    cell.mask->set_visible(!hero);
    cell.mask->set_picture(far ? "temple/YL_kuang01.png" : "temple/YL_kuang02.png");
    cell.lock->set_visible(!slot);
    cell.lock->set_picture(far ? "temple/YL_suo01.png" : "temple/YL_suo02.png");
    cell.add->set_visible(empty && !cools);
    cell.cold->set_visible(cools);
    if (cools) count_down(*cell.time, {slot->free_at, cooldown_words});

    if (!hero || place < flash_from_ || place >= flash_to_) return;
    QvAtlND& light = cell.all->add(create_skeleton_node(true, "atlres/uiskle/tupo_tubiao"), 10);
    light.set_position({cell.all->size().w / 2, cell.all->size().h / 2});
    light.setAnimation(0, "222", false);
}

void SlotTable::touch(int place) {
    const auto& slots = crystal_slots().slots();
    if (place < std::ssize(slots)) {
        open_slot(slots[static_cast<size_t>(place)].mPos);
    } else if (place > std::ssize(slots)) {
        show_tips_pop(1432, "请先解锁前面的槽位");
    } else if (!crystal_slots().next_slot_price()) {
        show_tips_pop(1433, "槽位已达上限");
    } else {
        open_unlock_slot();
    }
}
