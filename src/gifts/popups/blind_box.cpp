// The blind box: opening it is free, and what flies out can be bought.

#include <array>

#include "common/cells/item_cell.h"
#include "common/kit/names.h"
#include "common/popups/desc_view.h"
#include "engine/action.h"
#include "gifts/parts/frame.h"
#include "gifts/records/offers.h"
#include "gifts/windows.h"
#include "protocol/gift.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/offers.h"
#include "tables/item.h"

namespace {

constexpr double kLaunchEvery = 0.08, kBoxFlight = 0.5;

struct BlindBoxLayout {
    static constexpr auto kLayout = "gifts/ActBlindBoxUI";
    GiftFrame frame;
    Widget *air, *slots;
    Image* box;
    std::array<ItemNode*, 5> cells;
    Button *button, *rules;
    Label* price;
    void bind(Binder& b) {
        b("frame", frame)("Image_1", air)("Image_box", box)("ListView_1", slots)("slot_{n}/itemIcon", cells);
        b("Button_get", button)("Button_tip", rules)("Label_price", price);
    }
};

class BlindBoxGiftView : public BaseTip {
public:
    BlindBoxGiftView() : ui_(load<BlindBoxLayout>()) {
        ui_.frame.dress({"libao/top_blind_box.png", "purple", "神秘盲盒", "先免费打开看看，喜欢再带走"});
        ui_.frame.show_balance();
        for (ItemNode* cell : ui_.cells) cell->isCanClick(true);
        ui_.rules->on_click([] { openRuleDescView(G_MHLB_SYS_ID); });
        listen(EVN_BLIND_BOX, [this](const bool& opened) {
            if (opened) {
                updateListViewAndAnim();
            } else {
                updateView();
            }
        });
        sendBlindBoxDataMsg();
    }

private:
    void updateView() {
        const BlindBox& box = *getBlindBoxGiftData();
        const bool closed = box.itemList.empty();
        if (revealing_) return;
        ui_.frame.count_to_refresh(box.nextTime);
        ui_.box->set_picture(closed ? "libao/box_shut.png" : "libao/box_open.png");
        ui_.slots->set_visible(true);
        for (size_t slot = 0; slot < ui_.cells.size(); ++slot) show_slot(slot);
        ui_.button->set_visible(true);
        ui_.button->set_picture(box.bought ? "libao/YGM.png"
                                : closed   ? "libao/LB_MangH_JL.png"
                                           : "libao/LB_MangH_JL01.png");
        const Purchase offer{.product = get_blind_box_product()};
        show_price(*ui_.price, offer);
        ui_.price->set_visible(!closed && !box.bought);
        ui_.button->on_click([this, offer] { onClickBuyBtn(offer); });
    }

    void show_slot(size_t slot) {
        const ItemCount item = number_at(getBlindBoxGiftData()->itemList, slot);
        if (item.mCfgID > 0) {
            ui_.cells[slot]->updateView({item.mCfgID, item.mCount});
        } else {
            ui_.cells[slot]->clear();
        }
    }

    void updateListViewAndAnim() {
        const std::vector<ItemCount>& items = getBlindBoxGiftData()->itemList;
        revealing_ = true;
        ui_.box->set_picture("libao/box_open.png");
        for (size_t slot = 0; slot < std::min(items.size(), ui_.cells.size()); ++slot)
            after(kLaunchEvery * static_cast<double>(slot + 1),
                  [this, slot, item = items[slot].mCfgID] { launch(item, slot); });
        after(kLaunchEvery * static_cast<double>(items.size()) + kBoxFlight, [this] {
            revealing_ = false;
            updateView();
        });
    }

    Vec2 middle_of(const Node& node) const {
        return ui_.air->from_world(node.to_world({node.size().w / 2, node.size().h / 2}));
    }

    void launch(int32_t item, size_t slot) {
        Image& icon = ui_.air->add(make_node<Image>(getItemIconByCfgID(item)));
        icon.set_anchor({0.5f, 0.5f});
        icon.set_position(middle_of(*ui_.box));
        icon.set_scale(0.2f);
        const Action flight =
            parallel({scale_to(kBoxFlight, 1.2f), move_to(kBoxFlight, middle_of(*ui_.cells[slot]->parent()))});
        icon.run(sequence({ease_sine_out(flight), call([this, slot] { show_slot(slot); }), remove_self()}));
    }

    void onClickBuyBtn(const Purchase& offer) {
        const BlindBox& box = *getBlindBoxGiftData();
        if (box.bought || revealing_) return;
        if (!box.itemList.empty()) return buy_mall_gift(offer);
        if (opening_.begin(JexMsgBlindBoxGetMsg::kId)) sendBlindBoxGetMsg();
    }

    BlindBoxLayout ui_;
    RequestButton opening_{{ui_.button}};
    bool revealing_ = false;
};

}  // namespace

void createBlindBoxGiftView() { open_one<BlindBoxGiftView>(); }
