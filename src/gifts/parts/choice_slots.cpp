#include "gifts/parts/choice_slots.h"

#include "common/cells/item_tip.h"
#include "player/as_thing.h"

namespace {

constexpr Size kChoiceCell{124, 124};

void tick_choice(const std::vector<ItemNode*>& cells, std::optional<size_t> chosen) {
    for (size_t entry = 0; entry < cells.size(); ++entry) {
        cells[entry]->showGou(entry == chosen);
        cells[entry]->showKuang(entry == chosen);
    }
}

}  // namespace

void ChoiceSlots::show(const ChoicePack& pack, std::optional<size_t> open,
                       const std::function<void(size_t)>& touched) const {
    for (size_t group = 0; group < slots.size(); ++group) {
        const Slot& slot = slots[group];
        slot.whole->set_visible(group < pack.groups.size());
        if (group >= pack.groups.size()) continue;
        const bool fixed = pack.groups[group].size() == 1;
        const auto entry = pack_choices().chosen(pack, group);
        if (entry) {
            slot.cell->updateView(as_thing(pack.groups[group][*entry]));
        } else {
            slot.cell->clear();
        }
        slot.cell->isCanClick(fixed);
        slot.plus->set_visible(!entry);
        slot.mark->set_visible(entry && !fixed);
        slot.frame->set_visible(group == open);
        slot.chooser->set_visible(!fixed);
        slot.chooser->on_click([touched, group] { std::function{touched}(group); });
    }
}

void ChoiceSlots::offer(Widget& grid, const ChoicePack& pack, size_t group, std::function<void()> chosen) const {
    const std::vector<ItemCount>& entries = pack.groups[group];
    const auto show_card = [entries, slot = slots[group].whole](size_t entry) {
        openItemBaseTip(as_thing(entries[entry]), *slot, false, Side::Above);
    };
    grid.remove_children();
    std::vector<ItemNode*> cells;
    for (const ItemCount& item : entries) {
        Owned<ItemNode> cell = create_click_node_item(as_thing(item));
        cell->set_name("selIcon" + std::to_string(cells.size() + 1));
        cell->set_size(kChoiceCell);
        cells.push_back(&grid.add(std::move(cell)));
    }
    for (size_t entry = 0; entry < cells.size(); ++entry) {
        cells[entry]->getTouchNode().on_click([=, product = pack.product] {
            pack_choices().choose(product, group, entry);
            tick_choice(cells, entry);
            chosen();
            show_card(entry);
        });
    }
    const auto before = pack_choices().chosen(pack, group);
    tick_choice(cells, before);
    if (before) show_card(*before);
}
