#include "app/countdown.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/kit/share_height.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/layout.h"
#include "engine/list.h"
#include "gifts/welfare/pages.h"
#include "purchase/member_privilege.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"
#include "tables/purchase/mall.h"
#include "tables/territory/prerogative.h"

namespace {

constexpr int32_t kDaysForEver = 999;

/// More than the short offer can give must have come from the long one, which need not be for ever.
std::string privilege_left_text(int64_t left) {
    const std::vector<PrivilegeOffer> offers = get_privilege_offers();
    const bool for_ever = !offers.empty() && offers.back().days == kDaysForEver;
    if (for_ever && left > int64_t{offers.front().days + getMemPriAddNum()} * 86'400) return "特权已永久激活";
    return format_game_text(1035, "%s后失效", {format_time_seconds(static_cast<double>(left))});
}

struct PrivilegeSale {
    Button* button;
    Label* days;
    void bind(Binder& b) { b("", button)("Label_txt", days); }

    void offer(const PrivilegeOffer& sold) const {
        const Purchase offer{.product = sold.product};
        show_price(*button, offer);
        button->on_click([offer] { buy_mall_gift(offer); });
        days->set_text(sold.days == kDaysForEver ? "购买特权(永久)"
                                                 : format_game_text(2127, "购买特权(%d天)", {sold.days}));
    }
};

struct Benefit {
    static constexpr auto kTemplate = "item5";
    Label* text;
    void bind(Binder& b) { b("Label_txt", text); }
};

struct PrivilegeLayout {
    static constexpr auto kLayout = "welfare/Privilege";
    List* benefits;
    Widget *offers, *running;
    std::array<PrivilegeSale, 2> buy;
    Label *first_time, *time;
    Button* rules;
    void bind(Binder& b) {
        b("offers", offers)("Button_buy{n}", buy)("Label_tips", first_time)("Button_got", running)("Label_time", time);
        b("Button_tips", rules)("ListView_161", benefits).row<Benefit>();
    }
};

class MemPrivilegeView : public BaseNode {
public:
    MemPrivilegeView() : ui_(load<PrivilegeLayout>()) {
        for (const std::string& line : get_member_privilege_lines())
            ui_.benefits->add_row<Benefit>().text->set_text(line);
        share_height(*ui_.benefits, 152, 240, 18);
        const std::vector<PrivilegeOffer> offers = get_privilege_offers();
        for (size_t i = 0; i < std::min(offers.size(), ui_.buy.size()); ++i) {
            ui_.buy[i].button->set_visible(true);
            ui_.buy[i].offer(offers[i]);
        }
        ui_.first_time->set_text(format_game_text(2129, "首次购买特权额外赠送%d天", {getMemPriAddNum()}));
        ui_.rules->on_click([] { openRuleDescView(F_HYTQ_ID); });
        listen(EVN_MEM_PRIVILEGE, [this] { updateView(); });
        updateView();
    }

private:
    void updateView() {
        const auto& privilege = getMemPrivilegeData();
        if (!privilege) return;
        const bool runs = getMemPrivilegeTime() > 0;
        ui_.first_time->set_visible(!privilege->ever_held);
        ui_.offers->set_visible(!runs);
        ui_.running->set_visible(runs);
        count_down(*ui_.time, {privilege->end, privilege_left_text, [this] { updateView(); }});
    }

    PrivilegeLayout ui_;
};

}  // namespace

Owned<Node> make_privilege_page() { return make_node<MemPrivilegeView>(); }
