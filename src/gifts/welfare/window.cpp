#include "app/view.h"
#include "base/game_text.h"
#include "common/hub/calendar.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/theme.h"
#include "gifts/month_cards.h"
#include "gifts/welfare/pages.h"
#include "protocol/welfare.h"
#include "purchase/member_privilege.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"

namespace {

struct WelfarePage {
    int32_t system, text;
    const char *name, *icon;
    int32_t red;
};

constexpr WelfarePage kWelfarePages[] = {{F_SIGN_ID, 1918, "每日签到", "fuli/MRQD.png", RID_FULI_601001},
                                         {F_DJLB_ID, 2239, "等级礼包", "fuli/dengjLB.png", RID_FULI_601002},
                                         {F_CARD_ID, 2084, "月卡", "fuli/YK01.png", RID_FULI_601003},
                                         {F_HYTQ_ID, 2806, "特权", "fuli/HYTQ.png", RID_FULI_601004}};

struct WelfareTab {
    Widget *tab, *light;
    Image* icon;
    Label* name;
    void bind(Binder& b) { b.self(tab)("Image_guang", light)("Image_btn", icon)("Label_txt", name); }

    void show_chosen(bool chosen) const {
        light->set_visible(chosen);
        tab->set_touch_enabled(!chosen);
        icon->set_scale(chosen ? 1.2f : 1);
        name->set_color(theme_color(chosen ? "sun" : "white"));
    }
};

struct WelfareLayout {
    static constexpr auto kLayout = "welfare/FuLiUI";
    Node* pages;
    Widget* balance;
    Label* held;
    std::array<WelfareTab, std::size(kWelfarePages)> tabs;
    void bind(Binder& b) { b("panel_bg", pages)("balance", balance)("txt_balance", held)("tab_{n}", tabs); }
};

class FuLiMainView : public QVBaseUI {
public:
    FuLiMainView(int32_t first, CardSale cards) : ui_(load<WelfareLayout>()), cards_(cards) {
        for (size_t i = 0; i < ui_.tabs.size(); ++i) {
            const WelfarePage& page = kWelfarePages[i];
            const WelfareTab& tab = ui_.tabs[i];
            tab.tab->set_visible(is_open_and_not_closed(page.system));
            tab.icon->set_picture(page.icon);
            tab.name->set_text(get_game_text(page.text, page.name));
            tab.tab->on_click([this, system = page.system] { onChangeSubView(system); });
            update_red_func2(*tab.icon, page.red);
            if (first <= 0 && tab.tab->visible()) first = page.system;
        }
        onChangeSubView(first);
        show_balance(*ui_.balance, *ui_.held);
        JexSendMsgToS(JexMsgActSignInDataMsg{});
        sendMonthCardDataMsg();
        sendMemPrivilegeDataMsg();
        JexSendMsgToS(JexMsgLevelGiftDataMsg{});
    }

private:
    void onChangeSubView(int32_t system) {
        for (size_t i = 0; i < ui_.tabs.size(); ++i) ui_.tabs[i].show_chosen(kWelfarePages[i].system == system);
        ui_.pages->remove_children();
        ui_.pages->add(make_page(system));
    }

    Owned<Node> make_page(int32_t system) const {
        switch (system) {
            case F_SIGN_ID: return make_sign_in_page();
            case F_DJLB_ID: return make_level_gift_page();
            case F_CARD_ID: return create_view_month_card(cards_);
            case F_HYTQ_ID: return make_privilege_page();
            default: return make_node<Node>();
        }
    }

    WelfareLayout ui_;
    CardSale cards_;
};

}  // namespace

void createFuLiMainView(int32_t page, CardSale cards) { open_one<FuLiMainView>(page, cards); }
