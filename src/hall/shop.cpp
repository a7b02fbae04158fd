#include "hall/shop.h"

#include <array>

#include "base/game_text.h"
#include "common/hub.h"
#include "common/red_dot.h"
#include "common/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "hall/gift_wheel.h"
#include "player/offers.h"
#include "protocol/celebration.h"
#include "protocol/gift.h"
#include "protocol/investment.h"
#include "protocol/pass_card.h"
#include "protocol/recharge.h"
#include "tables/module_rules.h"
#include "tables/red_ids.h"
#include "tables/system.h"

namespace {

constexpr float kClick = 25;  // a finger that goes further up or down turns the wheel

struct GiftSlot {
    Widget* entry;
    Image *picture, *suo;
    Label* title;
    Node *plate, *dot;
};

struct GiftCardUi {
    static constexpr auto kTemplate = "item";
    std::array<GiftSlot, 3> slots;
    void bind(Binder& b) {
        for (size_t i = 0; i < slots.size(); ++i) {
            const std::string name = "Image_" + std::to_string(i + 1);
            GiftSlot& slot = slots[i];
            b(name, slot.entry)(name + "/picture", slot.picture)(name + "/suo", slot.suo)(name + "/plate", slot.plate);
            b(name + "/dot", slot.dot);
            b(name + "/title", slot.title);
        }
    }
};

struct MallLayout {
    static constexpr auto kLayout = "MallMain";
    Node *area, *red, *redAnim, *chest;
    Widget* Image_box;
    Button* SuperTQ;
    void bind(Binder& b) {
        b("ScrollView_14", area)("Image_box", Image_box)("redAnim", redAnim)("chest", chest)("SuperTQ", SuperTQ)(
            "SuperTQ/red", red);
        b.row<GiftCardUi>();
    }
};

/// All that the shop's offers want to know once.
void ask_for_offers() {
    JexSendMsgToS(JexMsgXSJXDataMsg{});
    JexSendMsgToS(JexMsgLCHLDataMsg{});
    JexSendMsgToS(JexMsgKFKHDataMsg{});
    JexSendMsgToS(JexMsgFundDataMsg{});
    for (const int page : {1, 2, 3, 5, 6}) JexSendMsgToS(JexMsgGiftMallMsg{static_cast<GiftPage>(page)});
    for (const int plan : {1, 2}) JexSendMsgToS(JexMsgTouZiDataMsg{plan});
    JexSendMsgToS(JexMsgPassCardDataMsg{});
    JexSendMsgToS(JexMsgActNoviceGiftDataMsg{});
}

/// Why an offer isn't open yet.
void showOpenTip(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    if (!row) {
        show_tips_pop(1302, "敬请期待");
    } else if (row->mOpenCdt == RULE_ID_12) {
        show_pop_tips(format_game_text(1979, "通关主线{0x00FF00%s关}后开放", {row->mOpenPara}));
    } else if (row->mOpenCdt == RULE_ID_13) {
        show_pop_tips(format_game_text(1978, "等级达到{0x00FF00%s级}后开放", {row->mOpenPara}));
    } else {
        show_tips_pop(1977, "暂未开放，敬请期待");
    }
}

void tell_soon(const char* name) { show_pop_tips(format_game_text(1303, "敬请期待%s", {name})); }

}  // namespace

ScnMall::ScnMall() {
    const auto ui = load<MallLayout>();
    wheel_ = &ui.area->add(make_node<GiftWheel>(
        ui.area->size(), [this] { return Owned<Widget>(make_row<GiftCardUi>(layout()).release()); },
        [this](Widget& card, int number) { fill_card(card, number); }));

    ui.SuperTQ->on_click([] { tell_soon("超级特权"); });
    const auto look = [red = ui.red] { red->set_visible(get_super_boxs() > 0); };
    look();
    listen(EVN_MALL_RED, look);
    ui.Image_box->on_click([] { tell_soon("每日精选"); });
    update_red_func2(*ui.Image_box, RID_GIFT_604100);
    const auto look_at_chest = [ui] {
        const bool lit = getRedDotState(RID_GIFT_604100);
        ui.redAnim->set_visible(lit);
        ui.chest->set_visible(!lit);
    };
    look_at_chest();
    listen(RED_UI_UPDATE, [look_at_chest](int32_t red) {
        if (red == RID_GIFT_604100) look_at_chest();
    });

    on_message(*this, [this](const JexMsgDTGiftListMsgAck& gifts) {
        if (gifts.mRet == 0) take_dynamic_gifts(gifts.mActList);
        updateAllGiftData();
    });
    updateAllGiftData();
    ask_for_offers();
}

void ScnMall::set_visible(bool show) {
    TabScene::set_visible(show);
    if (!show) return;
    wheel_->to_start();
    isClicked = false;
    JexSendMsgToS(JexMsgDTGiftListMsg{});
}

void ScnMall::updateAllGiftData() {
    show_gift_list = getAllShowGiftList();
    wheel_->set_count(static_cast<int>(show_gift_list.size()));
}

void ScnMall::fill_card(Widget& card, int number) {
    auto& slots = dynamic_cast<RowNode<GiftCardUi>&>(card).row.slots;
    const GiftCard& gifts = show_gift_list[static_cast<size_t>(number)];
    for (size_t i = 0; i < slots.size(); ++i) {
        const GiftSlot& slot = slots[i];
        const GiftEntry* gift = i < gifts.size() && gifts[i]->mbShow ? gifts[i] : nullptr;
        slot.entry->set_visible(gift != nullptr);
        if (!gift) continue;
        const bool open = gift->systemID == 0 || get_modoule_openSt(gift->systemID);
        slot.picture->set_picture("mall/gift_" + std::to_string(gift->id) + ".png");
        const Size size = slot.picture->picture().size;
        const bool wide = size.w > 600;  // its name stands beside what it shows
        slot.entry->set_size(size);
        slot.plate->set_position(wide ? Vec2{size.w * 0.28f, size.h / 2} : Vec2{size.w / 2, 38});
        slot.plate->set_scale(wide ? 1.4f : 1);
        slot.picture->set_grey(!open);
        slot.suo->set_visible(!open);
        slot.title->set_text(gift->name);
        slot.dot->remove_children();
        if (open && gift->redID > 0) update_red_func2(*slot.dot, gift->redID);
        slot.entry->on_touch([this, gift, entry = slot.entry](const Touch& touch) {
            const float way = from_world(touch.now).y - from_world(touch.start).y;
            if (touch.phase != TouchPhase::Ended || std::abs(way) >= kClick || isClicked) return;
            isClicked = true;
            entry->run(sequence({scale_to(0.1, 1.1f), scale_to(0.1, 1), call([this, gift] {
                                     isClicked = false;
                                     onClickLiBaoFunc(*gift);
                                 })}));
        });
    }
}

void ScnMall::onClickLiBaoFunc(const GiftEntry& gift) {
    if (gift.id >= GIFT_DTLB && !checkIsShowDTGift(gift.id - GIFT_DTLB)) {
        show_tips_pop(1304, "该礼包暂未开放");
    } else if (gift.systemID == 0) {
        tell_soon(gift.name);
    } else if (!get_modoule_openSt(gift.systemID)) {
        showOpenTip(gift.systemID);
    } else if (get_modoule_CloseSt(gift.systemID)) {
        show_pop_tips(format_game_text(1301, "%s已经结束", {gift.name}));
    } else {
        get_main_ctrl().onGoToMoudle(gift.systemID);
    }
}
