#include "gifts/shop_tab.h"

#include <array>
#include <utility>

#include "base/game_text.h"
#include "common/hub/hub.h"
#include "common/hub/once_red.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "gifts/gift_rules.h"
#include "gifts/gift_wheel.h"
#include "gifts/records/dynamic_gifts.h"
#include "gifts/windows.h"
#include "protocol/celebration.h"
#include "protocol/gift.h"
#include "protocol/investment.h"
#include "protocol/pass_card.h"
#include "protocol/recharge.h"
#include "protocol/small_activities.h"
#include "purchase/privileges.h"
#include "tables/gifts/ids.h"
#include "tables/module_rules.h"
#include "tables/system.h"

namespace {

constexpr Color kShade{155, 155, 155};  // over what isn't open yet
constexpr std::string_view kSuperMark = "PriSupRed";

std::string title_of(const GiftEntry& gift) { return gift.id == GIFT_KFKH ? get_carnival_name() : gift.title(); }

struct GiftSlot {
    Widget* entry;
    Image *picture, *suo;
    Label* title;
    Node *plate, *dot;
    void bind(Binder& b) { b.self(entry)("picture", picture)("suo", suo)("plate", plate)("dot", dot)("title", title); }

    void show(const GiftEntry& gift) const {
        const GiftOpening opening = gift.systemID == 0 ? GiftOpening::Open : check_gift_opening(gift.systemID);
        const bool locked = opening == GiftOpening::NotYet;
        picture->set_picture("mall/gift_" + std::to_string(gift.id) + ".png");
        picture->set_color(locked ? kShade : Color{});
        suo->set_visible(locked);
        title->set_text(title_of(gift));
        const Size size = picture->picture().size;
        const bool wide = size.w > 600;  // its name stands beside what it shows
        entry->set_size(size);
        plate->set_position(wide ? Vec2{size.w * 0.28f, size.h / 2} : Vec2{size.w / 2, 38});
        plate->set_scale(wide ? 1.4f : 1);
        dot->remove_children();  // it takes its corner from the size
        if (opening == GiftOpening::Open && gift.redID > 0) update_red_func2(*dot, gift.redID);
    }
};

struct GiftCardUi {
    static constexpr auto kTemplate = "item";
    std::array<GiftSlot, 3> slots;
    void bind(Binder& b) { b("Image_{n}", slots); }
};

struct MallLayout {
    static constexpr auto kLayout = "gifts/MallMain";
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

using OpenGift = void (*)();

/// Of the offers that are no system of their own.
OpenGift find_window(int32_t gift) {
    switch (gift) {
        case GIFT_DPAY: return create_view_daily_pay;
        case GIFT_TQLB: return create_tqmonth_view;
        case GIFT_ZHLB: return create_yjcard_view;
        default: return nullptr;
    }
}

}  // namespace

ScnMall::ScnMall() {
    const auto ui = load<MallLayout>();
    wheel_ = &ui.area->add(make_node<GiftWheel>(
        ui.area->size(), [this] { return Owned<Widget>(make_row<GiftCardUi>(layout()).release()); },
        [this](Widget& card, int number) { fill_card(card, number); }));

    const auto super_tq_red = [red = ui.red] { red->set_visible(get_super_boxs() > 0 || is_once_red(kSuperMark)); };
    super_tq_red();
    listen(EVN_MALL_RED, super_tq_red);
    ui.SuperTQ->on_click([super_tq_red] {
        close_once_red(kSuperMark);
        super_tq_red();
        create_supertq_view();
    });
    ui.Image_box->on_click([this, box = ui.Image_box] { pulse(*box, createMRJXGiftView); });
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

    listen(EVN_GIFT_LIST, [this] { fill_cards(); });
    fill_cards();
    ask_for_offers();
}

void ScnMall::set_visible(bool show) {
    TabScene::set_visible(show);
    if (!show) return;
    wheel_->to_start();
    isClicked = false;
    sendDynamicGiftListMsg();
}

void ScnMall::fill_cards() {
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
        slot.show(*gift);
        slot.entry->on_touch([this, gift, entry = slot.entry](const Touch& touch) {
            const float way = from_world(touch.now).y - from_world(touch.start).y;
            if (touch.phase != TouchPhase::Ended || std::abs(way) >= GiftWheel::kSwipe || wheel_->turns()) return;
            pulse(*entry, [gift] { onClickLiBaoFunc(*gift); });
        });
    }
}

/// What was touched swells for a moment, and then opens.
void ScnMall::pulse(Node& touched, std::function<void()> open) {
    if (std::exchange(isClicked, true)) return;
    touched.run(sequence({scale_to(0.1, 1.1f), scale_to(0.1, 1), call([this, open = std::move(open)] {
                              isClicked = false;
                              if (visible()) open();
                          })}));
}

void ScnMall::onClickLiBaoFunc(const GiftEntry& gift) {
    if (const int32_t type = gift.id - GIFT_DTLB; type >= 0) {
        if (checkIsShowDTGift(type)) {
            get_main_ctrl().open_window(G_DTLB_SYS_ID, type);
        } else {
            show_tips_pop(1304, "该礼包暂未开放");
        }
        return;
    }
    if (const OpenGift window = find_window(gift.id)) return window();
    if (gift.systemID == 0) return show_pop_tips(format_game_text(1303, "敬请期待%s", {gift.title()}));
    switch (check_gift_opening(gift.systemID)) {
        case GiftOpening::NotYet: return showOpenTip(gift.systemID);
        case GiftOpening::Over: return show_pop_tips(format_game_text(1301, "%s已经结束", {gift.title()}));
        case GiftOpening::Open: get_main_ctrl().open_window(gift.systemID);
    }
}
