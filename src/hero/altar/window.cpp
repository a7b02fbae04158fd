// The altar's frame: one of three pages above the player's heroes.
#include "base/game_text.h"
#include "common/cells/hero_grid.h"
#include "common/cells/tab_bar.h"
#include "common/hub/city_windows.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "hero/altar/pages.h"
#include "hero/altar/parts.h"
#include "hero/events.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/hero/ids.h"
#include "tables/shop/ids.h"

namespace {

struct AltarPageKind {
    int32_t title_text;
    const char *title, *tab;
    int32_t system, red;
    Owned<AltarPage> (*make)(AltarDesk&);
};

constexpr std::array<AltarPageKind, 3> kAltarPages{{
    {26001001, "英雄升品", "升品", SID_ALTAR_MOD1, RID_ALTAR_30302, make_promote_page},
    {26002001, "英雄重置", "重置", SID_ALTAR_MOD2, RID_ALTAR_30304, make_reset_page},
    {26003001, "英雄分解", "分解", SID_ALTAR_MOD3, RID_ALTAR_30305, make_decompose_page},
}};

struct AltarLayout {
    static constexpr auto kLayout = "altar/HeroAltar";
    Label *title, *shop_name;
    Button *rules, *shop;
    Node *page, *empty;
    RaceBar* races;
    HeroGrid* heroes;
    TabBar* tabs;
    void bind(Binder& b) {
        b("txt_title", title)("btn_help", rules)("btn_shop", shop)("txt_shop", shop_name)("page", page);
        b("bgRace", races)("listNode", heroes)("empty", empty)("xia", tabs);
    }
};

class HeroAltar : public QVBaseUI {
public:
    HeroAltar(AConfig::Page page, int64_t hero) : ui_(load<AltarLayout>()), desk_{*ui_.heroes} {
        add_tabs(page);
        ui_.shop_name->set_text(get_game_text(23000063, "商铺"));
        ui_.shop->on_click([] { get_main_ctrl().onGoToMoudle(SID_SHOP_10205); });
        ui_.rules->on_click([this] { openRuleDescView(kind().system); });
        ui_.heroes->follow(*ui_.races, [this](int32_t) { show_empty(); });
        ui_.heroes->on_hero([this](int64_t touched) { choose(touched); });
        ui_.heroes->mark_by([this](int64_t id) { return page_->mark_of(id); });
        ui_.heroes->dress_by([this](Cell& cell, int64_t id) {
            static_cast<HeroNode&>(cell).showTip(pageTag == AConfig::HeroUp && altar_model().has_spare_material(id));
        });
        listen(HERO_ALTAR_EVENT, [this] { updateTableView(); });
        listen(HERO_ALTAR_INIT, [this] { updateTableView(); });
        listen(HERO_LOCK_EVENT, [this] { ui_.heroes->refresh(); });
        switchPage(page);
        if (hero == 0 || page == AConfig::HeroDecom) return;
        choose(hero);
        ui_.heroes->jump_to(hero);
    }

    void onEnter() override { show_hall(false); }
    void onExit() override {
        if (!find_battle_bag()) return;  // the session ends
        show_hall(true);
        events().raise(HERO_BAG_EVENT);
        send_ref_battle_team_event(TEAM_TYPE_HERO);
    }

private:
    /// Nothing of it is seen behind the altar, so it isn't drawn.
    static void show_hall(bool shown) {
        ntf_show_main_city(shown);
        SetBaseNodeVisit(shown);
    }

    const AltarPageKind& kind() const { return kAltarPages[static_cast<size_t>(pageTag) - 1]; }

    void add_tabs(AConfig::Page first) {
        std::vector<TabBar::Tab> tabs;
        for (const AltarPageKind& page : kAltarPages) tabs.push_back({static_cast<int>(tabs.size()) + 1, page.tab});
        ui_.tabs->set_tabs(tabs, first, [this](int page) {
            if (page != pageTag) switchPage(static_cast<AConfig::Page>(page));
        });
        for (const TabBar::Tab& tab : tabs)
            update_red_func2(*ui_.tabs->tab(tab.tag), kAltarPages[static_cast<size_t>(tab.tag) - 1].red);
    }

    void switchPage(AConfig::Page page) {
        pageTag = page;
        ui_.page->remove_children();
        page_ = &put_into(*ui_.page, kind().make(desk_));
        ui_.title->set_text(get_game_text(kind().title_text, kind().title));
        ui_.shop->set_visible(page == AConfig::HeroDecom);
        ui_.races->choose(0);
        ui_.heroes->set_level_kind(page == AConfig::HeroReset ? LV_TYPE_HERO : LV_TYPE_VHA);
        updateTableView();
        if (!ui_.heroes->seen().empty()) ui_.heroes->jump_to(ui_.heroes->seen().front());
    }

    void updateTableView() {
        ui_.heroes->show(altar_model().getListByTag(pageTag));
        page_->look_again();
        ui_.heroes->refresh();
        show_empty();
    }

    void choose(int64_t hero) {
        page_->choose(hero);
        ui_.heroes->refresh();
    }

    void show_empty() { ui_.empty->set_visible(ui_.heroes->seen().empty()); }

    AltarLayout ui_;
    AltarDesk desk_;
    AConfig::Page pageTag = AConfig::HeroUp;
    AltarPage* page_ = nullptr;
};

}  // namespace

void createAltarUI(AConfig::Page page, int64_t hero) { open_one<HeroAltar>(page, hero); }
