#include "gifts/mall/mall.h"

#include "base/numbers.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/theme.h"
#include "gifts/mall/tabs.h"
#include "gifts/month_cards.h"
#include "gifts/pass_card.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "purchase/member_privilege.h"
#include "purchase/price.h"

namespace {

struct MallTabButton {
    Button* button;
    Image* glow;
    Label* name;
    void bind(Binder& b) { b("Image_btn", button)("Image_guang", glow)("Label_txt", name); }

    void show(bool chosen) const {
        glow->set_visible(chosen);
        name->set_color(theme_color(chosen ? "#ffff00" : "white"));
        button->set_scale(chosen ? 1.1f : 1.f);
    }
};

struct MallLayout {
    static constexpr auto kLayout = "gifts/MallUI";
    Label *gems, *held;
    Widget* balance;
    Button* back;
    MallTabButton cards, pass;
    void bind(Binder& b) {
        b("txtGems", gems)("balance", balance)("txt_balance", held)("Button_back", back)("Image_yk", cards)("Image_txz",
                                                                                                            pass);
    }
};

class MallUI : public QVBaseUI {
public:
    MallUI(MallTab tab, int32_t page) : ui_(load<MallLayout>()), subTag(page) {
        init_red_view(*this, "MallUI");
        ui_.back->on_click([this] { onClose(); });
        ui_.cards.button->on_click([this] { switch_to(Sub_View_YK); });
        ui_.pass.button->on_click([this] { switch_to(Sub_View_TXZ); });
        listen(CURRENCY_UPDATE, [this] { updateMoneyView(); });
        updateMoneyView();
        show_balance(*ui_.balance, *ui_.held);
        switch_to(tab);
        sendMonthCardDataMsg();
        sendMemPrivilegeDataMsg();
        sendPassCardDataMsg();
    }

private:
    void updateMoneyView() {
        ui_.gems->set_text(get_num_show_by_type(static_cast<double>(get_battle_bag().get_my_gems()), NUM_SHOW_TYPE1));
    }

    void switch_to(MallTab tab) {
        if (sub_view && tab == curPage) return;
        curPage = tab;
        ui_.cards.show(tab == Sub_View_YK);
        ui_.pass.show(tab == Sub_View_TXZ);
        if (sub_view) sub_view->remove();
        sub_view = &add(tab == Sub_View_LB    ? make_gift_mall_tab(subTag)
                        : tab == Sub_View_TXZ ? make_pass_card_tab()
                                              : make_month_card_tab(subTag),
                        layout().z() + 1);
        sub_view->set_anchor({});
        sub_view->set_position({});
    }

    MallLayout ui_;
    MallTab curPage = Sub_View_YK;
    int32_t subTag;
    Node* sub_view = nullptr;
};

ViewSlot<MallUI>& mall_slot() { return session().get<ViewSlot<MallUI>>(); }

}  // namespace

void show_page_dot(Widget* button, bool lit) {
    constexpr auto kName = "page_dot";
    if (!button) return;
    Node* dot = button->child(kName);
    if (!dot) (dot = &button->add(make_node<Image>("common/tishi.png"), 1))->set_name(kName);
    dot->set_scale(0.7f);
    dot->set_position({button->size().w - 18, button->size().h - 14});
    dot->set_visible(lit);
}

void createMallUI(MallTab tab, int32_t page) { open_one<MallUI>(tab, page); }
void removeMallUI() { mall_slot().close(); }
