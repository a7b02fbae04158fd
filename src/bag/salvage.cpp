// The player picks accessories, sees what they would give, and has them decomposed.
#include "app/view.h"
#include "bag/contents.h"
#include "bag/screens.h"
#include "common/cells/item_grid.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/image.h"
#include "net/line_events.h"
#include "net/login_inf.h"
#include "player/bag_update.h"
#include "protocol/bag.h"

namespace {

struct YieldSlot {
    Widget* slot;
    Image* icon;
    Label* count;
    void bind(Binder& b) { b.self(slot)("Image_get", icon)("Label_getNum", count); }
};

struct SalvageLayout {
    static constexpr auto kLayout = "bag/BagItemUncompose";
    Node *list, *empty, *hint;
    std::array<YieldSlot, 4> yields;
    Button* decompose;
    void bind(Binder& b) {
        b("ListView_5", list)("empty", empty)("hint", hint)("Image_getBg{n}", yields)("Button_uncompose", decompose);
    }
};

constexpr StackPicker::Pace kSalvagePace{.at_once = true, .after = 20 / 60., .every = 20 / 60.};

class BagItemUncompose : public BaseTip {
public:
    BagItemUncompose()
        : ui_(load<SalvageLayout>()),
          picker_(ui_.list->add(make_node<StackPicker>(ui_.list->size(), kSalvagePace, [this] { updateGetInfo(); }))) {
        picker_.show_free_places();
        updateItems();
        listen(BAG_UPDATE, [this] { updateItems(); });
        listen(EVN_LINE_LOST, [this] {
            if (asking_.waits()) picker_.choose({});  // it may have been done all the same
        });
        ui_.decompose->on_click([this] { uncomposeCallFunc(); });
        updateGetInfo();
        asking_.resume(JexSPITEMMsg::kId);
    }

private:
    void updateItems() {
        picker_.offer(get_bag_accessories());
        ui_.empty->set_visible(picker_.things().empty());
    }

    void updateGetInfo() {
        const std::vector<ItemCount> yield = get_accessory_yield(picker_.chosen());
        ui_.hint->set_visible(yield.empty());
        for (size_t i = 0; i < ui_.yields.size(); ++i) {
            ui_.yields[i].slot->set_visible(i < yield.size());
            if (i >= yield.size()) continue;
            ui_.yields[i].icon->set_picture(getItemIconByCfgID(yield[i].mCfgID));
            ui_.yields[i].count->set_text(std::to_string(yield[i].mCount));
        }
    }

    void uncomposeCallFunc() {
        if (picker_.chosen().empty()) return show_tips_pop(3058, "您还没有选择要分解的物品");
        JexSPITEMMsg ask{.mUid = get_role_id(), .mOptType = DECOM_JEWELTY};
        for (const auto& [accessory, count] : picker_.chosen())
            ask.mItems.push_back({accessory, static_cast<int32_t>(count)});
        asking_.send(ask, [this](const JexSPITEMBackMsg& reply) {
            if (reply.mRet != 0) return show_tips_pop(3049, "分解失败");
            remove();
            show_tips_pop(3044, "分解成功");
        });
    }

    SalvageLayout ui_;
    StackPicker& picker_;
    RequestButton asking_{{ui_.decompose}};
};

}  // namespace

void open_accessory_salvage() { open_one<BagItemUncompose>(); }
