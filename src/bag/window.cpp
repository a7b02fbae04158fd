// The three bags in one window: the player's things under four tabs, his relics, and the cards of the mini-games.
#include "app/sounds.h"
#include "app/view.h"
#include "bag/contents.h"
#include "bag/screens.h"
#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/cells/item_grid.h"
#include "common/cells/item_tip.h"
#include "common/cells/tab_bar.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "common/popups/item_card.h"
#include "engine/label.h"
#include "mini_games/cards.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/bag/ids.h"
#include "tables/gem.h"

namespace {

struct WornMark {
    static constexpr auto kTemplate = "worn";
    void bind(Binder&) {}
};

struct BagLayout {
    static constexpr auto kLayout = "bag/BattleBag";
    Label *title, *nothing;
    Node *above_tabs, *whole, *empty;
    Widget* outside;
    TabBar* tabs;
    void bind(Binder& b) {
        b("txt_title", title)("ListView_4", above_tabs)("whole", whole)("empty", empty)("txt_empty", nothing);
        b("outside", outside)("tabs", tabs).row<WornMark>();
    }
};

class BagView : public QVBaseUI {
public:
    explicit BagView(BagKind kind) : kind_(kind), ui_(load<BagLayout>()), grid_(add_grid()) {
        ui_.title->set_text(kind == TRELIC_BAG ? get_game_text(2185, "遗物背包")
                            : kind == ILLU_BAG ? get_game_text(31005003, "储藏室")
                                               : get_game_text(2184, "背包"));
        ui_.outside->on_click([this] {
            play_sfx_space_close();
            onClose();
        });
        grid_.show_free_places();
        grid_.on_fill([this](ItemNode& cell) {
            cell.isMaxNum();
            mark_worn(cell);
            const ItemDT& thing = cell.getItemData();
            update_red_func2(cell, RID_BAG_10103, thing.mKind == POL_ITEM ? thing.mDbID : -1);
        });
        grid_.on_cell([this](ItemNode& cell, const Touch& touch) {
            if (touch.phase == TouchPhase::Ended) open(cell);
        });
        ui_.tabs->set_visible(kind == TNORMAL_BAG);
        if (kind == TNORMAL_BAG) add_tabs();
        follow_the_store();
        update_cur_bag_view();
    }

    void onClose() override {
        setItemDetailsHide();
        remove();
    }

private:
    ItemGrid& add_grid() const {
        Node& place = kind_ == TNORMAL_BAG ? *ui_.above_tabs : *ui_.whole;
        return place.add(make_node<ItemGrid>(place.size()));
    }

    /// Gems lie here also while a hero wears them.
    void mark_worn(ItemNode& cell) {
        if (Node* mark = cell.child(WornMark::kTemplate)) mark->remove();
        const ItemDT& thing = cell.getItemData();
        const QvBagDmD* gem = thing.mKind == POL_DMDS ? get_battle_bag().find_dmd(thing.mDbID) : nullptr;
        if (gem && gem->is_dmd_equiped()) cell.add(make_row<WornMark>(layout()), 100).set_name(WornMark::kTemplate);
    }

    void add_tabs() {
        ui_.tabs->set_tabs({{BAG_ID_DMD, get_game_text(1664, "宝石")},
                            {BAG_ID_ITM, get_game_text(2182, "道具")},
                            {BAG_ID_EQP, get_game_text(1644, "装备")},
                            {BAG_ID_ALL, get_game_text(2183, "全部")}},
                           mBagId, [this](int tab) { switch_bag_view(static_cast<BagTab>(tab)); });
        update_red_func2(*ui_.tabs->tab(BAG_ID_ALL), RID_BAG_10102, BAG_RED_ALL);
        update_red_func2(*ui_.tabs->tab(BAG_ID_EQP), RID_BAG_10102, BAG_RED_EQUIPMENT);
        update_red_func2(*ui_.tabs->tab(BAG_ID_ITM), RID_BAG_10102, BAG_RED_ITEMS);
    }

    void follow_the_store() {
        for (const auto* change : {&BAG_UPDATE, &MDM_BAG_UPDATE, &EVN_REF_ARTIF})
            listen(*change, [this] { update_cur_bag_view(); });
        listen(CLOSE_BAG_VIEW, [this] { onClose(); });
    }

    void switch_bag_view(BagTab tab) {
        if (std::exchange(mBagId, tab) == tab) return;
        grid_.jump_to_start();
        update_cur_bag_view();
    }

    void update_cur_bag_view() {
        grid_.show(kind_ == TRELIC_BAG ? get_bag_relics()
                   : kind_ == ILLU_BAG ? getIlluBagData()
                                       : get_bag_things(mBagId));
        ui_.empty->set_visible(grid_.things().empty());
        ui_.nothing->set_text(kind_ == TRELIC_BAG    ? get_game_text(2187, "你的遗物背包空空如也！")
                              : mBagId == BAG_ID_DMD ? std::string(kNoGems)
                                                     : get_game_text(2186, "你的背包空空如也！"));
    }

    void open(ItemNode& cell) const {
        const ItemDT thing = cell.getItemData();
        if (kind_ == ILLU_BAG) {
            openItemBaseTip(thing, cell);
        } else if (kind_ == TRELIC_BAG) {
            cell.onActionScale([thing] { show_bag_item_details(thing); });
        } else {
            show_bag_item_details(thing);
        }
    }

    const BagKind kind_;
    BagTab mBagId = BAG_ID_ALL;
    BagLayout ui_;
    ItemGrid& grid_;
};

}  // namespace

void createBagView(BagKind kind) { open_one<BagView>(kind); }
