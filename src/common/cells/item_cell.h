#pragma once

#include <algorithm>
#include <memory>
#include <string_view>

#include "common/cells/cell.h"
#include "common/cells/cell_kinds.h"
#include "common/cells/item_look.h"

class Label;
struct ItemCellLayout;

/// The square that shows one thing the player can own: an item, equipment, a fragment, rune, artifact, relic or gem.
/// It finds out by itself what an id is. In layouts it is a widget: {"kind": "item_cell", "name": "reward"}.
///
///     row.add(create_click_node_item({.mCfgID = 100002, .mCount = 300}));
///     cell->updateView({.mCfgID = id, .mCount = needed});
///     cell->setExtreNum(owned);                                              // "3/5", red while it isn't enough
class ItemNode : public Cell {
public:
    ItemNode();
    ~ItemNode() override;

    /// Shows a thing; one that no table knows hides the cell. Fragments can show how many make a whole one.
    void updateView(const ItemDT& thing, FragmentCount fragments = TFRAG_NUM_TXT);
    void clear();  // nothing to show: hidden until it is filled again

    const ItemDT& getItemData() const { return thing_; }
    const ItemLook& look() const { return look_; }
    /// Whether the touch outside that closes its card is kept from what lies below.
    void set_swallow_touches(bool swallow) { card_swallows_ = swallow; }

    // Numbers ----------------------------------------------------------------------------------------------------

    Label& getItemNum() { return *count_; }
    void setItemNum(std::string_view text, bool red = false);
    void setItemNumVisible(bool show = false);
    /// A cost: what the player has of it, before what it takes.
    void setExtreNum(int64_t owned);
    void showExtraNum(bool show = false);
    bool is_enough() const { return owned_ >= thing_.mCount.value_or(0); }
    void isMaxNum();  // says so where the stack is full

    // Choosing some of a stack -------------------------------------------------------------------------------------

    void addSelectNum() { setSelectNum(std::min(chosen_ + 1, std::max(chosen_, thing_.mCount.value_or(0)))); }
    bool decreaseSelectNum();  // true when none is chosen any more
    void setSelectNum(int64_t count);
    int64_t getSelectNum() const { return chosen_; }

    // Looks --------------------------------------------------------------------------------------------------------

    void showOpacity(bool show);  // the frame of its quality
    void showSPTag(bool show = false);
    void setOpacityAnimShow(bool show);
    /// Equipment for the race of the hero who wears it glows.
    void setRaceAnimShow(int32_t race);

protected:
    void open_card() override;
    void set_looks_grey(bool grey) override;
    void set_least_text(float size) override;

private:
    void show_look();
    void show_count(std::string_view text);
    void show_fragments();

    ItemDT thing_;
    ItemLook look_;
    int64_t owned_ = 0, chosen_ = 0;
    bool card_swallows_ = false;

    std::unique_ptr<ItemCellLayout> ui_;
    Label* count_ = nullptr;
    Skeleton *glow_ = nullptr, *ring_ = nullptr, *race_glow_ = nullptr, *rainbow_ = nullptr;
};

using QvItemND = ItemNode;

Owned<ItemNode> create_empty_node_item();
Owned<ItemNode> create_com_node_item(const ItemDT& thing, FragmentCount fragments = TFRAG_NUM_TXT);
Owned<ItemNode> create_click_node_item(const ItemDT& thing, FragmentCount fragments = TFRAG_NUM_TXT);
Size get_item_node_size();
