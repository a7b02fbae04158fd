// The player picks the three treasures that the next layer will hide.

#include "activity/hunt/state.h"
#include "activity/hunt/windows.h"
#include "common/cells/item_cell.h"
#include "common/cells/item_tip.h"
#include "common/kit/fill_list.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/layout.h"
#include "tables/activity/treasure.h"
#include "tables/item_pool.h"

namespace {

struct PoolCell {
    static constexpr auto kTemplate = "icon_1";
    ItemNode* thing;
    void bind(Binder& b) { b("thing", thing); }
};

struct ChoiceLayout {
    static constexpr auto kLayout = "activity/ActTreasureRewardUI";
    std::array<ItemNode*, kHuntTreasures> slots;
    List* pool;
    Button *confirm, *cancel;
    void bind(Binder& b) {
        b("icon_bg_{n}/selIcon", slots)("Button_ok", confirm)("Button_no", cancel)("ListView", pool).row<PoolCell>();
    }
};

class TreasureActRewardView : public BaseTip {
public:
    TreasureActRewardView() : BaseTip(Lock::Yes), ui_(load<ChoiceLayout>()) {
        ui_.cancel->on_click([this] { onClose(); });
        ui_.confirm->on_click([this] {
            if (std::ranges::count(sel_id_list, 0) > 0) return show_pop_tips("必须设置满3个宝物");
            treasure_hunt().choose(sel_id_list);
            onClose();
        });
        if (const ActCsvTreasure* row = TreasureHunt::row()) pool_ = get_itemPool(row->pool_of(layer_));
        show_choice();
    }

private:
    void show_choice() {
        for (size_t slot = 0; slot < sel_id_list.size(); ++slot) {
            ItemNode& cell = *ui_.slots[slot];
            const int32_t id = sel_id_list[slot];
            if (id == 0) {
                cell.clear();
            } else {
                cell.updateView({id, TreasureHunt::row()->count_of(id, layer_)});
            }
            cell.isCanClick(true);
        }
        ui_.confirm->set_grey(std::ranges::count(sel_id_list, 0) > 0);
        fill_list(
            *ui_.pool, pool_.size(), [this](size_t place) { show_entry(place); }, 0.02, 5);
    }

    void show_entry(size_t place) {
        ItemNode& cell = *row_at<PoolCell>(*ui_.pool, place).thing;
        const ItemPoolsCsv& entry = *pool_[place];
        if (cell.getItemData().mCfgID != entry.mRewardID) {
            cell.updateView({entry.mRewardID, entry.mRewardNum});
            cell.isCanClick(false);
            cell.getTouchNode().on_touch([this, &cell](const Touch& touch) { press(cell, touch.phase); });
        }
        const bool chosen = std::ranges::count(sel_id_list, entry.mRewardID) > 0;
        cell.showGou(chosen);
        cell.showKuang(chosen);
    }

    /// A short press chooses, a long one tells what the thing is.
    void press(ItemNode& cell, TouchPhase phase) {
        constexpr auto kHolding = "holding";
        if (phase == TouchPhase::Moved) return;
        stop_timer(kHolding);
        if (phase == TouchPhase::Ended && in_click) return toggle(cell.getItemData().mCfgID);
        in_click = phase == TouchPhase::Began;
        if (!in_click) return;
        const auto explain = [this, &cell] {
            in_click = false;
            openItemBaseTip(cell.getItemData(), cell, false, Side::Above);
        };
        after(0.5, explain, kHolding);
    }

    void toggle(int32_t id) {
        if (const auto held = std::ranges::find(sel_id_list, id); held != sel_id_list.end()) {
            *held = 0;
        } else if (const auto free = std::ranges::find(sel_id_list, 0); free != sel_id_list.end()) {
            *free = id;
        }
        show_choice();
    }

    ChoiceLayout ui_;
    int32_t layer_ = treasure_hunt().getTreasureActLevel();
    TreasureHunt::Choice sel_id_list = treasure_hunt().choice();
    std::vector<const ItemPoolsCsv*> pool_;
    bool in_click = true;
};

}  // namespace

void createTreasureRewardView() { open_one<TreasureActRewardView>(); }
