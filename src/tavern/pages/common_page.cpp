#include "app/countdown.h"
#include "base/game_text.h"
#include "common/cells/hero_cell.h"
#include "common/hub/hub.h"
#include "common/kit/request_button.h"
#include "common/kit/table_nodes.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "tables/display_res.h"
#include "tables/guild/ids.h"
#include "tables/module_rules.h"
#include "tables/shop/ids.h"
#include "tables/special_items.h"
#include "tables/tavern/ids.h"
#include "tables/territory/ids.h"
#include "tavern/draw.h"
#include "tavern/pages/card_ring.h"
#include "tavern/pages/pieces.h"
#include "tavern/pages/window.h"
#include "tavern/state.h"

namespace {

constexpr int32_t kKeeperLook = 1201;
constexpr int32_t kKeeperWords = 33000100;  // and the draw's id
constexpr int32_t kHighWishRules = 50000054;

struct CommonLayout {
    static constexpr auto kLayout = "tavern/PubCommon";
    Widget *ring, *keeper, *point_box, *reset_box, *hope_info, *high_box;
    Image* panel;
    HeldItem points, tickets;
    DrawButton one, ten;
    WishSlot hope, high;
    Button *shop, *rates, *titles, *high_rules;
    Label *words, *reset, *hope_count, *hope_time, *high_count, *high_prompt, *high_reset;
    void bind(Binder& b) {
        b("Image_list", ring)("keeper", keeper)("words", words)("Image_op", panel)("key_bg", tickets);
        b("pointBg", point_box)("pointBg/points", points)("Button_go", shop)("Button_133", rates);
        b("btn_one", one)("btn_ten", ten)("Image_time", reset_box)("Image_time/Label_time", reset);
        b("Image_tips", hope_info)("Image_icon", hope)("Button_add", titles);
        b("Image_tips/Label_num", hope_count)("Image_tips/Label_time", hope_time);
        b("Image_icon1", high_box)("icon_bg1", high)("Button_46", high_rules);
        b("Image_icon1/Label_num", high_count)("Label_tip_0", high_prompt)("Label_tip_1", high_reset);
    }
};

/// The four draws whose heroes come as cards.
class PubCommonView : public PubPage {
public:
    explicit PubCommonView(int32_t first_system);

private:
    void updateView();
    void update_buttons(const PubCommonProp& draw);
    void update_hope();
    void update_high();
    void recruit(int32_t count, const DrawPrice& shown);

    CommonLayout ui_;
    DrawRing* ring_;
    int32_t wanted_;  // the wish-hero draw may open only when the tavern's data come
    DrawPrice one_, ten_;
    RequestButton drawing_{{ui_.one.button, ui_.ten.button}};
};

PubCommonView::PubCommonView(int32_t first_system)
    : ui_(load<CommonLayout>()), ring_(&ui_.ring->add(make_node<DrawRing>())), wanted_(first_system) {
    if (const JXRWuCsv* look = get_rwu_cfg(kKeeperLook)) {
        if (Owned<Skeleton> keeper = create_view_anima(*look)) ui_.keeper->add(std::move(keeper));
    }
    ring_->on_turn = [this] {
        wanted_ = ring_->chosen()->sysID;
        updateView();
    };
    ui_.one.button->on_click([this] { recruit(RECRUIT_ONE, one_); });
    ui_.ten.button->on_click([this] { recruit(RECRUIT_TEN, ten_); });
    ui_.shop->on_click([] { get_main_ctrl().onGoToMoudle(SID_SHOP_10202); });
    ui_.rates->on_click([this] { openRuleTip(ring_->chosen() ? ring_->chosen()->pubID : PUB_NORMAL); });
    ui_.titles->on_click([] {
        removePubUI();
        get_main_ctrl().onGoToMoudle(SID_LAND_TITLE);
    });
    ui_.hope.slot->on_click([] { createPubSelView(PUB_CHERI); });
    ui_.high.slot->on_click([] { createPubSelView(PUB_HIGH); });
    ui_.high_rules->on_click([] { openRuleDescView(SID_PUB_HIGH, kHighWishRules); });
    on_purse_change(*this, [this] { updateView(); });
    updateView();
    drawing_.resume(JexMsgRecruit::kId);
}

void PubCommonView::updateView() {
    ring_->show(open_common_draws(), wanted_);
    const PubCommonProp* draw = ring_->chosen();
    ui_.panel->set_visible(draw);
    if (!draw) return;

    const bool hope = draw->pubID == PUB_CHERI;
    ui_.panel->set_picture(std::string(draw->bRes) + ".png");
    ui_.words->set_text(get_game_text(kKeeperWords + draw->pubID));
    ui_.tickets.show(hope ? 0 : draw_cost(draw->sysID).ticket.mCfgID);
    ui_.point_box->set_visible(!hope);
    ui_.points.show(RECRUIT_POINT);
    ui_.hope_info->set_visible(hope);
    ui_.hope.slot->set_visible(hope);
    ui_.high_box->set_visible(draw->pubID == PUB_HIGH);
    update_buttons(*draw);
    update_hope();
    update_high();
}

void PubCommonView::update_buttons(const PubCommonProp& draw) {
    one_ = common_price(draw, RECRUIT_ONE), ten_ = common_price(draw, RECRUIT_TEN);
    ui_.one.button->set_grey(why_no_draw({draw.pubID, RECRUIT_ONE}, one_.can_pay).has_value());
    ui_.ten.button->set_grey(why_no_draw({draw.pubID, RECRUIT_TEN}, ten_.can_pay).has_value());
    ui_.one.show(one_);
    ui_.ten.show_price(ten_);
    ui_.reset_box->set_visible(!one_.free && (draw.pubID == PUB_NORMAL || draw.pubID == PUB_HIGH));
    onTimerSchedule3(ui_.reset, get_module_remain_refreshTime1(SID_UNION_11101), {}, true);
}

void PubCommonView::update_hope() {
    const PubModel::Hope& hope = pub_model().hope();
    ui_.hope.show(pub_model().getPubSelHero(PUB_CHERI));
    ui_.hope_count->set_text(format_text("%d/%d", {hope.num, hope.max}));
    onTimerSchedule2(ui_.hope_time, hope.time);
}

void PubCommonView::update_high() {
    const int32_t wished = pub_model().getPubSelHero(PUB_HIGH), left = pub_model().getPubHighHopeNum();
    ui_.high.show(wished);
    ui_.high_prompt->set_visible(wished <= 0);
    ui_.high_count->parent()->set_visible(wished > 0 && left > 0);
    ui_.high_count->set_text(std::to_string(left));
    ui_.high_reset->set_visible(wished > 0 && left <= 0);
    onTimerSchedule3(ui_.high_reset, get_module_remain_refreshTime1(SID_UNION_11101), "后刷新");
}

void PubCommonView::recruit(int32_t count, const DrawPrice& shown) {
    if (const PubCommonProp* draw = ring_->chosen()) onPubRecurit({draw->pubID, count}, shown.can_pay, drawing_);
}

}  // namespace

Owned<PubPage> make_common_page(int32_t first_system) { return make_node<PubCommonView>(first_system); }
