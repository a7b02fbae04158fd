// All castles with what their lands pay, or all mines with what they yield; a row leads to its site.

#include <algorithm>

#include "app/effects.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/hub/hub.h"
#include "common/kit/names.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "protocol/mine.h"
#include "protocol/territory_site.h"
#include "tables/special_items.h"
#include "tables/territory/ids.h"
#include "territory/events.h"
#include "territory/territory_news.h"
#include "territory/windows.h"
#include "territory/yields.h"

namespace {

constexpr std::array kCityTaxes = {ITM_MY_GOLD, ITM_MY_TRAVEL, ITM_MY_STAR};

double yield_of_mine(const LandItemData& site) {
    return site.is_captured() && site.mine() ? static_cast<double>(site.mine()->mYield) * site.miners() : 0;
}

struct YieldBox {
    Widget* whole;
    Image* icon;
    RichText* value;
    void bind(Binder& b) { b.self(whole)("icon", icon)("value", value); }

    void show(const std::string& picture, GroupYield yield) {
        icon->set_picture(picture);
        make_rich_text(*value,
                       yield.bonus > 0 ? format_text("%s{0x33fb4b(+%s)}/天",
                                                     {format_number_2f(yield.total), format_number_2f(yield.bonus)})
                                       : a_day_text(yield.total),
                       theme_text("body"));
    }
};

struct HoldingRow {
    static constexpr auto kTemplate = "holding";
    Widget* row;
    Image* icon;
    Label *name, *miners, *stock;
    Button *go, *appoint;
    HeroNode* governor;
    Node *city_panel, *mine_panel;
    std::array<YieldBox, 3> taxes;
    YieldBox dug;
    Progress* stock_bar;
    const LandItemData* site = nullptr;

    void bind(Binder& b) {
        b.self(row)("Image_icon", icon)("Label_name", name)("Button_go", go)("Button_add", appoint)("heroNode",
                                                                                                    governor);
        b("Panel_city", city_panel)("tax_{n}", taxes);
        b("Panel_mine", mine_panel)("Label_miners", miners)("dug", dug)("Label_stock", stock)("bar_stock", stock_bar);
    }

    void show() {
        const bool held = site->is_captured(), is_city = site->kind() == LAND_TYPE_CITY;
        name->set_text(held ? site->mCfgData.mTerritoryName : get_game_text(1258, "暂未解锁"));
        const char* kind = is_city ? "BfengC" : site->sub_type() == MINE_TYPE_GOLD ? "Cshi" : "Fwen";
        icon->set_picture(format_text("land/common/new/xq_%s0%d.png", {kind, held ? 1 : 2}));
        appoint->set_visible(held && is_city);
        city_panel->set_visible(held && is_city);
        mine_panel->set_visible(held && site->mine());
        set_Opacity_Ex(*row, held ? 255 : 128);
        if (!held) return;
        if (is_city) {
            show_castle();
        } else {
            show_mine();
        }
    }

    void show_castle() {
        for (size_t i = 0; i < taxes.size(); ++i)
            taxes[i].show(getItemIconByCfgID(kCityTaxes[i]), get_city_group_yield(site->id(), kCityTaxes[i]));
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(site->governor());
        governor->UpdateByBagHero(hero);
        governor->showLevel(false);
    }

    void show_mine() {
        const JXMineCsv* mine = site->mine();
        if (!mine) return;
        miners->set_text(format_text("人数：%d/%d", {site->miners(), mine->mMinerNum}));
        dug.show(mine_goods_icon(mine->mMineType), {yield_of_mine(*site)});
        stock->set_text(format_text("储量：%d", {site->stock()}));
        stock_bar->set_percent(100 * static_cast<float>(site->stock()) /
                               static_cast<float>(std::max(mine->mReserveLimit, 1)));
    }
};

/// How much of a castle's land is held.
struct GroupRow {
    static constexpr auto kTemplate = "group";
    Widget* row;
    std::array<Label*, 3> counts;  // by CityType
    void bind(Binder& b) { b.self(row)("count_{n}/txt_count", counts); }

    void show(int32_t group) {
        int32_t type = CITY_TYPE_CASTLE;
        for (Label* count : counts) count->set_text(get_type_count(LAND_TYPE_CITY, type++, group).text());
    }
};

/// Those that are held come first.
LandList sites_of(Holdings tab) {
    LandList sites = tab == Holdings::Cities ? get_land_type_list(LAND_TYPE_CITY, CITY_TYPE_CASTLE)
                                             : get_land_type_list(LAND_TYPE_MINE);
    std::ranges::sort(sites, {}, [](const LandItemData* site) { return std::pair(!site->is_captured(), site->id()); });
    return sites;
}

struct HoldingsLayout {
    static constexpr auto kLayout = "territory/LandBuildInfo";
    Button *city_tab, *mine_tab, *to_mine;
    Image* banner;
    std::array<YieldBox, 3> totals;
    List* list;
    void bind(Binder& b) {
        b("Button_city", city_tab)("Button_mine", mine_tab)("Button_toMine", to_mine)("Image_bg", banner);
        b("total_{n}", totals)("list", list).row<HoldingRow>().row<GroupRow>();
    }
};

class LandBuildInfo : public QVBaseUI {
public:
    explicit LandBuildInfo(Holdings tab);

private:
    void show_tab(Holdings tab);
    void look_again();
    void list_sites(const LandList& sites);
    void add_row(const LandItemData& site);
    void show_totals();
    void toggle_group(const LandItemData& castle);

    HoldingsLayout ui_;
    Holdings tab_ = Holdings::Cities;
    LandList sites_;  // as the rows show them
    std::vector<HoldingRow*> rows_;
    GroupRow* group_ = nullptr;               // below its castle
    const LandItemData* unfolded_ = nullptr;  // that castle
};

LandBuildInfo::LandBuildInfo(Holdings tab) : ui_(load<HoldingsLayout>()) {
    set_name("LandBuildInfo");
    const auto opens = [this](Button& button, Holdings wanted) {
        button.on_click([this, wanted] {
            if (wanted != tab_) show_tab(wanted);
        });
    };
    opens(*ui_.city_tab, Holdings::Cities);
    opens(*ui_.mine_tab, Holdings::Mines);
    ui_.to_mine->on_click([] { get_main_ctrl().onGoToMoudle(SID_MINE); });

    listen(MINE_REF_TERDT, [this](const TerritoryChange&) {  // after a break from all sites one after the other
        after(
            0.1, [this] { look_again(); }, "look again");
    });
    listen(EVN_MINE_CLOSED, [this] { look_again(); });
    listen(MINE_EXPA_EVENT, [](int32_t map) {
        if (map != MINE_MID) ask_for_details(map);
    });
    on_message(*this, [](const JxDispatchMinerMsgAck& sent) {
        if (sent.mRet == 0 && sent.mMinerNum > 0) ask_for_details(sent.mTerritoryId);
    });
    add_mask_touch(false);
    show_tab(tab);
}

void LandBuildInfo::show_tab(Holdings tab) {
    tab_ = tab;
    const bool cities = tab == Holdings::Cities;
    ui_.city_tab->set_picture(cities ? "land/common/new/an_Cshi02.png" : "land/common/new/an_Cshi01.png");
    ui_.mine_tab->set_picture(cities ? "land/common/new/an_Kchang01.png" : "land/common/new/an_Kchang02.png");
    ui_.banner->set_picture(cities ? "land/common/new/xq_CshiBJ.png" : "land/common/new/xq_KchangBJ.png");
    ui_.to_mine->set_visible(!cities);

    unfolded_ = nullptr;
    list_sites(sites_of(tab));
    if (cities) return;
    for (const LandItemData* mine : sites_) {  // its stock grows, and nobody tells
        if (mine->is_captured()) ask_for_details(mine->id());
    }
}

/// What a site pays depends on others, too.
void LandBuildInfo::look_again() {
    const LandList sites = sites_of(tab_);
    if (sites != sites_) {
        const Vec2 seen = ui_.list->offset();
        list_sites(sites);
        return ui_.list->set_offset(seen);
    }
    for (HoldingRow* row : rows_) row->show();
    if (group_) group_->show(unfolded_->mCfgData.mUrbanId);
    show_totals();
}

void LandBuildInfo::list_sites(const LandList& sites) {
    sites_ = sites;
    rows_.clear();
    ui_.list->clear();
    group_ = nullptr;
    for (const LandItemData* site : sites) add_row(*site);
    if (unfolded_) toggle_group(*std::exchange(unfolded_, nullptr));
    show_totals();
}

void LandBuildInfo::add_row(const LandItemData& site) {
    HoldingRow& row = *rows_.emplace_back(&ui_.list->add_row<HoldingRow>());
    row.site = &site;
    row.show();
    row.go->on_click([this, id = site.id()] { events().raise(EVN_FIND_BUILD, id), onClose(); });
    row.appoint->on_click([&site] { show_governor_window(site); });
    if (!site.is_castle()) return;
    row.row->on_click([this, &site] {  // it may have been won or lost since
        if (site.is_captured() || unfolded_ == &site) toggle_group(site);
    });
}

void LandBuildInfo::show_totals() {
    std::array<double, 3> sums{};
    for (const HoldingRow* row : rows_) {
        const LandItemData& site = *row->site;
        if (site.mine()) sums[site.sub_type() != MINE_TYPE_GOLD] += yield_of_mine(site);
        for (size_t i = 0; i < sums.size() && site.city() && site.is_captured(); ++i)
            sums[i] += get_city_group_yield(site.id(), kCityTaxes[i]).total;
    }
    const bool cities = tab_ == Holdings::Cities;
    for (size_t i = 0; i < sums.size(); ++i)
        ui_.totals[i].show(cities ? getItemIconByCfgID(kCityTaxes[i]) : mine_goods_icon(static_cast<int32_t>(i) + 1),
                           {sums[i]});
    ui_.totals[2].whole->set_visible(cities);
}

void LandBuildInfo::toggle_group(const LandItemData& castle) {
    if (group_) ui_.list->remove_row(ui_.list->index_of(*group_->row));
    group_ = nullptr;
    if (std::exchange(unfolded_, &castle) == &castle) return void(unfolded_ = nullptr);
    const auto place = std::ranges::find(sites_, &castle) - sites_.begin();
    group_ = &ui_.list->add_row<GroupRow>(static_cast<int>(place) + 1);
    group_->show(castle.mCfgData.mUrbanId);
}

}  // namespace

void show_holdings(Holdings tab) { add_to_main_center(make_node<LandBuildInfo>(tab)); }
