// The shop window: a keeper, his shelves, and a tab for each shop.

#include <set>

#include "app/bubble.h"
#include "app/countdown.h"
#include "app/decor.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/hub/city_windows.h"
#include "common/kit/fill_list.h"
#include "common/kit/game_words.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/table_nodes.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/gem_box.h"
#include "common/popups/item_card.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/rich_text.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "net/login_inf.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "shop/shop_config.h"
#include "shop/shop_item.h"
#include "shop/shop_model.h"
#include "shop/shops.h"
#include "tables/display_res.h"
#include "tables/module_rules.h"
#include "tables/shop/ids.h"

namespace {

constexpr size_t ILayoutNum = 4;       // goods in a row
constexpr float UnitAniScale = 0.92f;  // so that the keeper fits between awning and counter

std::string refresh_question(int64_t cost) {
    return cost > 0 ? format_game_text(42000004, "本次刷新需要消耗%d钻石，是否刷新？", {cost})
                    : get_game_text(1410, "本次刷新不需要消耗钻石，是否刷新？");
}

struct ShopTab {
    static constexpr auto kTemplate = "btn";
    Button* button;
    Image* light;
    Label* name;
    const ShopInfo* shop;
    void bind(Binder& b) { b("Button_9", button)("on", light)("name", name); }
};

struct CoinCounter {
    Widget* whole;
    Image* icon;
    Label* count;
    void bind(Binder& b) { b.self(whole)("icon", icon)("txt", count); }

    void show(int32_t item) const {
        icon->set_picture(getItemIconByCfgID(item));
        add_base_tip2(icon, item);
        const auto held = static_cast<double>(get_battle_bag().get_my_unique_item(item));
        count->set_text(get_num_show_by_type(held, NUM_SHOW_TYPE5));
    }
};

struct ShopLayout {
    static constexpr auto kLayout = "shop/ShopUI";
    Image* room;
    Widget *keeper, *timer, *empty;
    Label *name, *time;
    Button* refresh;
    List *tabs, *goods;
    std::array<CoinCounter, 4> coins;
    void bind(Binder& b) {
        b("shangBg", room)("keeper", keeper)("nameBg/name", name)("timer", timer)("txt_time", time);
        b("btn_refresh", refresh)("bg_txt{n}", coins)("empty", empty);
        b("btnList", tabs).row<ShopTab>()("itemList", goods).row<ShopItem>();
    }
};

class ShopUI : public QVBaseUI {
public:
    explicit ShopUI(const ShopInfo& shop);

    ShopId shop_id() const { return shown_->shop; }
    /// `offer` is what the player was asked about.
    void sendRefreshShopId(const ShopRefresh& offer);
    void onEnter() override { ntf_show_main_city(false); }
    void onExit() override;

private:
    void initBtnList();
    void onSwitchPage(const ShopInfo& shop);
    void take_goods(ShopId shop);
    void switchPage(const ShopInfo& shop);
    void show_tabs();
    void show_keeper();
    void show_goods();
    void updateCurrencyNode();
    void onRefresh();
    bool is_filling() const { return static_cast<size_t>(ui_.goods->count()) < goods_.size(); }

    ShopLayout ui_;
    const ShopInfo* shown_;
    const ShopInfo* awaited_ = nullptr;  // the old tab stays until this one's list has come
    std::vector<QvShopGoods> goods_;     // that the list is being filled with
    std::set<ShopId> held_;              // lists that have come since it opened; older ones may be out of date
    RequestButton refreshing_{{ui_.refresh}};
};

ShopUI::ShopUI(const ShopInfo& shop) : ui_(load<ShopLayout>()), shown_(&shop) {
    initBtnList();
    ui_.refresh->on_click([this] { onRefresh(); });
    listen(EVN_SHOP_GOODS, [this](const ShopId& changed) { take_goods(changed); });
    listen(BAG_UPDATE, [this] { show_goods(); });  // each shop has coins of its own
    switchPage(shop);
    sendShopId(shop.shop);
}

void ShopUI::onExit() {
    ntf_show_main_city(true);
    setItemDetailsHide();
    if (auto* model = session().find<ShopModel>()) model->clearAllShop();
}

void ShopUI::initBtnList() {
    for (const int32_t page : get_module_sub_show(SID_SHOP)) {
        const ShopInfo* shop = get_shop_info(page);
        if (!shop) continue;
        ShopTab& tab = ui_.tabs->add_row<ShopTab>();
        tab.shop = shop;
        tab.name->set_text(shop->name());
        tab.button->on_click([this, shop] { onSwitchPage(*shop); });
    }
}

void ShopUI::onSwitchPage(const ShopInfo& shop) {
    if (is_filling()) return;
    awaited_ = nullptr;  // he has changed his mind
    if (&shop == shown_) return;
    if (held_.contains(shop.shop)) return switchPage(shop);
    awaited_ = &shop;
    sendShopId(shop.shop);
}

void ShopUI::take_goods(ShopId shop) {
    if (shop_model().holds(shop)) held_.insert(shop);
    if (awaited_ && awaited_->shop == shop) return switchPage(*awaited_);
    if (shop == shop_id()) show_goods();
}

void ShopUI::switchPage(const ShopInfo& shop) {
    shown_ = &shop;
    awaited_ = nullptr;
    ui_.name->set_text(shop.name());
    ui_.room->set_picture(shop.backdrop());
    ui_.goods->jump_to_start();
    show_tabs();
    show_keeper();
    show_goods();
}

void ShopUI::show_tabs() {
    for (int place = 0; place < ui_.tabs->count(); ++place) {
        const ShopTab& tab = row_at<ShopTab>(*ui_.tabs, static_cast<size_t>(place));
        const bool chosen = tab.shop == shown_;
        tab.light->set_visible(chosen);
        tab.name->set_color(theme_color(chosen ? "ink" : "lilac"));
        if (!chosen) continue;
        const Rect box = ui_.tabs->row(place)->bounding_box();
        const float seen_from = ui_.tabs->offset().x;
        if (box.x < seen_from) ui_.tabs->jump_to(place, 0);
        if (box.x + box.w > seen_from + ui_.tabs->size().w) ui_.tabs->jump_to(place, 1);
    }
}

void ShopUI::show_keeper() {
    ui_.keeper->remove_children();
    const JXRWuCsv* look = get_rwu_cfg(shown_->keeper());
    Owned<Skeleton> figure = look ? create_view_anima(*look) : nullptr;
    if (!figure) return;
    figure->set_name("AniNd");
    figure->set_scale(figure->scale() * UnitAniScale);
    ui_.keeper->add(std::move(figure));
}

void ShopUI::show_goods() {
    const ShopModel& model = shop_model();
    const bool held = held_.contains(shop_id());
    goods_ = held ? model.getShopList(shop_id()) : std::vector<QvShopGoods>{};
    const auto show = [this](size_t place) {
        row_at<ShopItem>(*ui_.goods, place).updateView(goods_[place], shop_id());
    };
    fill_list(*ui_.goods, goods_.size(), show, 0.01, ILayoutNum);
    ui_.empty->set_visible(held && goods_.empty());
    ui_.timer->set_visible(model.renews_at(shop_id()) > 0);
    count_down(*ui_.time, {.end = model.renews_at(shop_id()), .words = shop_time_text});
    updateCurrencyNode();
}

void ShopUI::updateCurrencyNode() {
    for (size_t i = 0; i < ui_.coins.size(); ++i) {
        ui_.coins[i].whole->set_visible(i < shown_->coins.size());
        if (i < shown_->coins.size()) ui_.coins[i].show(shown_->coins[i]);
    }
}

void ShopUI::sendRefreshShopId(const ShopRefresh& offer) {
    if (shop_model().is_as_asked(offer)) {
        refreshing_.send(JexMsgShopRefresh{get_role_id(), offer.shop});
    } else {
        show_pop_tips("店主已换货，请重新查看");
    }
}

void ShopUI::onRefresh() {
    if (is_filling() || refreshing_.waits()) return;
    if (!held_.contains(shop_id())) return sendShopId(shop_id());  // without its list nobody knows the price
    const ShopRefresh offer = shop_model().refresh_offer(shop_id());
    ask_to_spend_gems(refresh_question(offer.cost), offer.cost, [view = Weak<ShopUI>(this), offer] {
        if (view) view->sendRefreshShopId(offer);
    });
}

ViewSlot<ShopUI>& shop_slot() { return session().get<ViewSlot<ShopUI>>(); }

struct RefreshTipLayout {
    static constexpr auto kLayout = "shop/ShopRefreshTip";
    Widget* ground;
    RichText* question;
    Label* gems;
    Button *ok, *cancel;
    void bind(Binder& b) {
        b("bg", ground)("txt_content", question)("txt_diam", gems)("btn_ok", ok)("btn_cancel", cancel);
    }
};

class ShopRefreshTip : public BaseTip {
public:
    explicit ShopRefreshTip(ShopId shop) {
        const auto ui = load<RefreshTipLayout>();
        const ShopRefresh offer = shop_model().refresh_offer(shop);
        add_huawen_for_bg(*ui.ground, 46, 37, 36);
        ui.question->set(read_game_words(refresh_question(offer.cost), theme_text("body")));
        const auto show_gems = [gems = ui.gems] {
            gems->set_text(get_num_show(static_cast<double>(get_battle_bag().get_my_gems())));
        };
        listen(BAG_UPDATE, show_gems);
        show_gems();
        ui.cancel->on_click([this] { onClose(); });
        ui.ok->on_click([this, offer] {
            if (!has_gems_or_tell(offer.cost)) return;
            onClose();
            if (ShopUI* window = shop_slot().get()) window->sendRefreshShopId(offer);
        });
    }
};

ViewSlot<ShopRefreshTip>& refresh_tip_slot() { return session().get<ViewSlot<ShopRefreshTip>>(); }

}  // namespace

void createShopUI(int32_t page) {
    const ShopInfo* shop = get_shop_info(page);
    removeShopUI();
    shop_slot().open(Layer::Main, [&] { return make_node<ShopUI>(shop ? *shop : *get_shop_info(PTAG_ZAHUO)); },
                     {.hide_before = true});
}

void removeShopUI() { shop_slot().close(); }

void createRefreshTip() {
    if (const ShopUI* window = shop_slot().get()) open_one<ShopRefreshTip>(window->shop_id());
}

void removeRefreshTip() { refresh_tip_slot().close(); }
