#include "common/popups/multiple_gift.h"

#include <algorithm>

#include "app/on_message.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/cells/tip_parts.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/theme.h"
#include "net/packet_mgr.h"
#include "player/bag_update.h"
#include "protocol/gift.h"
#include "tables/item.h"
#include "tables/multiple_gift.h"
#include "tables/player_facts.h"

namespace {

struct GiftStepRow {
    static constexpr auto kTemplate = "item";
    Image *ground, *tick;
    Label* text;
    void bind(Binder& b) { b("ground", ground)("Image_gou", tick)("Label_txt", text); }

    void show(RewardState state) {
        const bool ready = state == REWARD_READY;
        ground->set_picture(ready ? "A01Com/kList_bg01_on.png" : "A01Com/kList_bg01.png");
        tick->set_visible(state == REWARD_TAKEN);
        text->set_color(theme_color(ready ? "gold_light" : state == REWARD_TAKEN ? "#6fe36a" : "mist"));
    }
};

struct MulItemTipLayout {
    static constexpr auto kLayout = "common/MulItemTipUI";
    Node* frame;
    ItemNode* cell;
    Label *title, *kind, *count, *text;
    List* steps;
    Button* take;
    void bind(Binder& b) {
        b("Panel_16", frame)("icon_item", cell)("txt_title", title)("txt_1_0", kind)("txt_2_0", count)("txt_content",
                                                                                                       text);
        b("ListView_43", steps)("btn_buy", take).row<GiftStepRow>();
    }
};

class ItemMulGiftUI : public BaseTip {
public:
    explicit ItemMulGiftUI(const JXItemCsv& item) : ui_(load<MulItemTipLayout>()) {
        show_item(item);
        for (const GiftCsvMulItem* step : get_gift_mul_item(item.mItemID)) {
            gift_ = gift_ ? gift_ : step->mSystemID;
            GiftStepRow& row = ui_.steps->add_row<GiftStepRow>();
            row.text->set_text(step->mText);
            row.show(REWARD_NOT_YET);
            rows_.push_back(&row);
        }
        take_height();
        ui_.take->on_click([this] { onUse(); });
        on_message(*this, [this](const JexMsgMulItemDataMsgAct& reply) {
            if (reply.mRet == 0 && reply.mID == gift_) show_steps(reply.mData);
        });
        on_message(*this, [this](const JexMsgMulItemGetMsgAct& reply) {
            if (reply.mRet == 0 && reply.mID == gift_) onClose();
        });
        if (gift_) JexSendMsgToS(JexMsgMulItemDataMsg{gift_});
    }

private:
    void show_item(const JXItemCsv& item) {
        ui_.cell->updateView({.mCfgID = item.mItemID});
        show_item_name(*ui_.title, item.get_item_name(), item.mItemColor);
        ui_.text->set_text(item.get_item_desc());
        const bool works = item.is_item_kind(IKND_FUNC);
        ui_.kind->set_text(works ? get_game_text(2189, "功能道具") : get_game_text(2188, "普通道具"));
        show_count(item.mItemID);
        listen(BAG_UPDATE, [this, id = item.mItemID] { show_count(id); });
    }

    void show_count(int32_t item) { ui_.count->set_text(std::to_string(player_facts().get_my_unique_item(item))); }

    /// As high as its steps need; more than fit into the layout scroll.
    void take_height() {
        const Size steps = ui_.steps->size();
        const float spare = std::max(0.f, steps.h - ui_.steps->inner().size().h);
        ui_.steps->set_size({steps.w, steps.h - spare});
        ui_.frame->set_size({ui_.frame->size().w, ui_.frame->size().h - spare});
    }

    void show_steps(const std::vector<MulItemRow>& steps) {
        known_ = true;
        ready_ = std::ranges::any_of(steps, [](const MulItemRow& step) { return step.mState == REWARD_READY; });
        for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->show(i < steps.size() ? steps[i].mState : REWARD_NOT_YET);
    }

    void onUse() {
        if (!known_) return;
        if (!ready_) return show_pop_tips("今日奖励已领取，明日4点后可继续领取。");
        take_.send(JexMsgMulItemGetMsg{gift_});
    }

    MulItemTipLayout ui_;
    RequestButton take_{{ui_.take}};
    std::vector<GiftStepRow*> rows_;
    int32_t gift_ = 0;    // what the server calls it; 0 where it has no steps
    bool known_ = false;  // the server has told how far it is
    bool ready_ = false;  // something can be taken
};

struct GiftSlot {
    ViewSlot<ItemMulGiftUI> view;
};

}  // namespace

void openItemMulGiftView(int32_t item) {
    if (const JXItemCsv* row = get_item_of(item)) {
        session().get<GiftSlot>().view.open(Layer::Main, [&] { return make_node<ItemMulGiftUI>(*row); });
    }
}

void closeItemMulGiftView() { session().get<GiftSlot>().view.close(); }
