// The VIP window: where the player stands, and a page for each level with its privileges and gifts.

#include <algorithm>

#include "app/bubble.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/hub/hub.h"
#include "common/kit/fill_list.h"
#include "common/kit/names.h"
#include "common/kit/share_height.h"
#include "common/kit/view_slot.h"
#include "common/popups/gem_box.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "purchase/vip.h"
#include "tables/gifts/ids.h"
#include "tables/special_items.h"

namespace {

struct PrivilegeRow {
    static constexpr auto kTemplate = "item";
    Image* ground;
    Label *text, *value;
    void bind(Binder& b) { b("Image_19", ground)("Label_text", text)("Label_num", value); }

    void show(const CsvVipProp& privilege, int32_t now, int32_t before) const {
        const Color plain = theme_color("paper"), more = theme_color("#3ceb2f");
        const bool fresh = before <= 0, risen = before < now;
        ground->set_picture(fresh ? "mall/xin.png" : "mall/xin02.png");
        text->set_text(privilege.get_prop_text());
        text->set_color(fresh ? more : plain);
        value->set_text(privilege.value_text(now));
        value->set_color(risen ? more : plain);
    }
};

struct VipLayout {
    static constexpr auto kLayout = "purchase/VipUI";
    Label *level, *points, *missing, *gems, *threshold, *title, *free_title, *paid_title, *list_price, *price;
    Image *badge, *point_icon, *left_dot, *right_dot;
    Progress* bar;
    Widget* way_up;
    Button *go, *left, *right, *back, *buy;
    RewardRow *free_gift, *paid_gift;
    ClaimButton* claim;
    List* privileges;
    void bind(Binder& b) {
        b("Label_lv", level)("Image_lv", badge)("bar", bar)("Label_bar", points)("txtGems", gems);
        b("Image_56/Label_num", missing)("Image_icon", point_icon)("Button_goto", go)("way_up", way_up);
        b("Label_value", threshold)("Label_name", title)("Label_name1", free_title)("Label_name2", paid_title);
        b("reward_bg1/ListView", free_gift)("reward_bg1/Button_get", claim);
        b("reward_bg2/ListView", paid_gift)("reward_bg2/Button_get", buy)("need_num", list_price)("Label_price", price);
        b("Button_left", left)("Button_right", right)("l_tip", left_dot)("r_tip", right_dot)("Button_back", back);
        b("ListView_1", privileges).row<PrivilegeRow>();
    }
};

class VipUI : public BaseTip {
public:
    VipUI();

private:
    void updateView();
    void show_top();
    void turn(int32_t pages);
    void show_page(int32_t level);
    void show_privileges(const MallCsvVip& row);
    void updateVipView();
    void updateMoneyView();
    bool can_buy() const { return show_lv_ <= getVipLevel() && vip().getVipPaidNum(show_lv_) == 0; }
    void buy();

    VipLayout ui_;
    int32_t show_lv_ = 1;
    bool turned_ = false;  // by the player: news don't turn it back
    RequestButton buying_{{ui_.buy}};
};

VipUI::VipUI() : BaseTip(Lock::Yes, false), ui_(load<VipLayout>()) {
    ui_.point_icon->set_picture(getItemIconByCfgID(ITEM_VIP_EXP));
    add_base_tip2(ui_.point_icon, ITEM_VIP_EXP);
    ui_.left->on_click([this] { turn(-1); });
    ui_.right->on_click([this] { turn(1); });
    ui_.back->on_click([this] { onClose(); });
    ui_.go->on_click([] { get_main_ctrl().onGoToMoudle(G_XLLB_SYS_ID); });
    ui_.buy->on_click([this] { buy(); });
    listen(EVN_VIP_DATA, [this] { updateView(); });
    listen(EVN_VIP_GIFT, [this] { updateVipView(); });
    listen(CURRENCY_UPDATE, [this] { updateMoneyView(); });
    updateView();
    if (!vip().is_known()) vip().sendVipDataMsg();
}

void VipUI::turn(int32_t pages) {
    turned_ = true;
    show_page(show_lv_ + pages);
}

void VipUI::updateView() {
    show_page(turned_ ? show_lv_ : getVipLevel());
    show_top();
}

void VipUI::show_top() {
    const int32_t level = getVipLevel(), points = vip().getVipExp();
    const MallCsvVip* row = get_vip_data(level);
    if (!row) return;
    const int32_t next = level < max_vip_lv() ? row->mNextExp : 0;
    ui_.level->set_text(std::to_string(level));
    ui_.badge->set_picture(getVipIconRes());
    ui_.missing->set_text(std::to_string(std::max(next - points, 0)));
    ui_.bar->set_percent(next > 0 ? 100.f * static_cast<float>(points) / static_cast<float>(next) : 100);
    ui_.points->set_text(format_text("%d/%d", {points, next}));
}

void VipUI::show_page(int32_t level) {
    const MallCsvVip* row = get_vip_data(std::max(level, 1));
    if (!row) return;
    show_lv_ = row->mVipLv;
    ui_.title->set_text(format_game_text(2230, "%d级GM特权", {show_lv_}));
    ui_.free_title->set_text(format_game_text(2231, "%d级免费礼包", {show_lv_}));
    ui_.paid_title->set_text(format_game_text(2232, "%d级GM礼包", {show_lv_}));
    ui_.list_price->set_text(std::to_string(row->list_price()));
    ui_.price->set_text(std::to_string(row->price()));
    ui_.threshold->set_text(std::to_string(row->mNextExp));
    ui_.way_up->set_visible(show_lv_ < max_vip_lv());
    ui_.free_gift->show(row->mFreeRew);
    ui_.paid_gift->show(row->mPaidRew);
    ui_.claim->claims_by(JexMsgVipGetRewMsg{show_lv_});
    ui_.left_dot->set_visible(vip().has_free_gift(1, show_lv_ - 1));
    ui_.right_dot->set_visible(vip().has_free_gift(show_lv_ + 1, max_vip_lv()));
    show_privileges(*row);
    updateVipView();
}

void VipUI::show_privileges(const MallCsvVip& row) {
    const MallCsvVip* before = get_vip_data(std::max(row.mVipLv - 1, get_vip_data_list().front().mVipLv));
    size_t place = 0;
    for (int32_t number = 1; number <= kVipPrivileges; ++number) {
        const CsvVipProp* privilege = get_vip_privilege(number);
        if (!privilege || row.get_vip_para(number) <= 0) continue;
        row_at<PrivilegeRow>(*ui_.privileges, place++)
            .show(*privilege, row.get_vip_para(number), before ? before->get_vip_para(number) : 0);
    }
    while (static_cast<size_t>(ui_.privileges->count()) > place) ui_.privileges->remove_row(static_cast<int>(place));
    share_height(*ui_.privileges, 62, 144, 8);
}

void VipUI::updateVipView() {
    ui_.left->set_visible(show_lv_ > 1);
    ui_.right->set_visible(show_lv_ < max_vip_lv());
    if (vip().getVipFreeNum(show_lv_) > 0) {
        ui_.claim->show(Claim::Taken);
    } else {
        ui_.claim->show(show_lv_ <= getVipLevel() ? Claim::Ready : Claim::NotYet, get_game_text(1902, "领取"));
    }
    const bool bought = vip().getVipPaidNum(show_lv_) > 0;
    ui_.buy->set_title(bought ? get_game_text(2090, "已购买") : get_game_text(2091, "购买"));
    ui_.buy->set_picture(can_buy() ? "kit/button_blue.png" : "kit/button_grey.png");
    updateMoneyView();
}

void VipUI::updateMoneyView() {
    ui_.gems->set_text(get_num_show_by_type(static_cast<double>(get_battle_bag().get_my_gems()), NUM_SHOW_TYPE1));
}

void VipUI::buy() {
    const MallCsvVip* row = get_vip_data(show_lv_);
    if (!row || !can_buy() || buying_.waits()) return;
    // The page may turn behind the box; what is bought is what it names.
    ask_to_spend_gems(format_game_text(2228, "是否确定使用%d钻石购买该特权礼包", {row->price()}), row->price(),
                      [view = Weak<VipUI>(this), level = show_lv_] {
                          if (view) view->buying_.send(JexMsgVipBuyRewMsg{level});
                      });
}

ViewSlot<VipUI>& vip_slot() { return session().get<ViewSlot<VipUI>>(); }

}  // namespace

void addVipUI() { open_one<VipUI>(); }
void closeVipUI() { vip_slot().close(); }
