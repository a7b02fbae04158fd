// The mine below the town, and below that a gallery for each mine of the territory. A lift joins them.

#include <algorithm>

#include "app/bubble.h"
#include "app/view.h"
#include "base/format.h"
#include "base/numbers.h"
#include "common/hub/city_windows.h"
#include "common/hub/red_dot.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "engine/theme.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "protocol/territory_site.h"
#include "tables/constant.h"
#include "tables/player_tables.h"
#include "tables/territory/ids.h"
#include "territory/events.h"
#include "territory/mines/mine_ctrl.h"
#include "territory/mines/miner_yard.h"
#include "territory/registry.h"
#include "territory/territory_news.h"
#include "territory/windows.h"
#include "territory/yields.h"

namespace {

constexpr int kLiftAction = 100;
constexpr double kLookEvery = 60;  // seconds: what the territory's mines have dug, only the server counts

const MineModel& mine_model() { return get_ctrl_mine().model(); }

std::string an_hour_text(int64_t a_day, int32_t miners) { return format_text("%d/h", {a_day * miners / 24}); }

/// The gallery of one mine of the territory. It stays that mine's for as long as it lives.
struct LandMineItem {
    static constexpr auto kTemplate = "gallery";
    Widget* row;
    Image *picture, *title, *goods;
    Node *working, *lock, *yard, *slots;
    Label *name, *miners, *output, *stock;
    Progress* stock_bar;
    Button *tip, *dispatch;
    const LandItemData* site = nullptr;
    bool isInit = false;

    void bind(Binder& b) {
        b.self(row)("picture", picture)("Image_title", title)("Label_name", name)("working", working)("Image_lock",
                                                                                                      lock);
        b("Label_miners", miners)("Label_output", output)("Label_store", stock)("bar_store", stock_bar);
        b("goods/icon", goods)("yard", yard)("slots", slots)("Button_tip", tip)("Button_dispatch", dispatch);
    }

    bool is_open() const { return site->is_captured() && site->has_record(); }
    bool isMax() const { return mine_model().getMinerCntByMapId(site->id()) >= site->mine()->mMinerNum; }

    void take(const LandItemData& mine) {
        site = &mine;
        row->set_name("mine_" + std::to_string(mine.id()));
        name->set_text(mine.mCfgData.mTerritoryName);
        goods->set_picture(mine_goods_icon(mine.sub_type()));
        if (mine.mCfgData.mHeaderName == "符文矿场") title->set_picture("mine/kc_font_1.png");
        if (mine.sub_type() == MINE_TYPE_RUNE) picture->set_picture("mine/new/gallery_2.png");
        tip->on_click([&mine] { show_mine_popup(mine, Layer::Tip); });
    }

    void updateView() {
        working->set_visible(is_open());
        lock->set_visible(!is_open());
        if (!is_open()) return;
        const JXMineCsv& mine = *site->mine();
        const int32_t here = mine_model().getMinerCntByMapId(site->id());
        miners->set_text(format_text("%d/%d", {here, mine.mMinerNum}));
        output->set_text(an_hour_text(mine.mYield, here));
        show_stock(site->stock());
        slots->remove_children();
        for (int32_t slot = 1; slot <= mine.mMinerNum; ++slot)
            slots->add(make_node<Image>(slot <= here ? "land/common/miner2.png" : "land/common/miner1.png"));
        dispatch->set_grey(isMax());
        if (!std::exchange(isInit, true)) yard->add(make_node<MinerYard>(site->id(), MinePlan::of(mine)));
    }

    void show_stock(int64_t sum) {
        stock->set_text(get_num_show_by_type(static_cast<double>(sum), NUM_SHOW_TYPE4));
        stock_bar->set_percent(100 * static_cast<float>(sum) /
                               static_cast<float>(std::max(site->mine()->mReserveLimit, 1)));
    }
};

struct MineAmount {
    Widget* whole;
    Image* icon;
    Label* count;
    void bind(Binder& b) { b.self(whole)("icon_count", icon)("txt_count", count); }

    void show(int32_t item, int64_t amount) {
        icon->set_picture(getItemIconByCfgID(item));
        count->set_text(get_num_show(static_cast<double>(amount)));
    }
};

struct MineLayout {
    static constexpr auto kLayout = "territory/MineNewUI";
    std::array<MineAmount, 2> owned, costs;
    Label *miners, *output, *level, *store;
    Progress* level_bar;
    Button *help, *upgrade, *recall, *collect;
    Node *yard, *shaft, *lift, *big_gear, *small_gear, *dot;
    List* galleries;
    void bind(Binder& b) {
        b("owned_{n}", owned)("cost_{n}", costs)("btn_help", help);
        b("Label_miners", miners)("Label_output", output)("Label_level", level)("bar_level", level_bar);
        b("Button_up", upgrade)("Button_back", recall)("Image_reward", collect)("Image_reward/dot", dot);
        b("Label_store", store)("yard", yard)("shaft", shaft)("lift", lift)("gear_1", big_gear)("gear_2", small_gear);
        b("galleries", galleries).row<LandMineItem>();
    }
};

class MineUI : public QVBaseUI {
public:
    MineUI();
    void onEnter() override { ntf_show_main_city(false); }
    void onExit() override;

private:
    void list_galleries();
    void updateView();
    void show_costs(const CastleCsvMine& level);
    void setMineTxt();
    void showMineElevatorAnim();
    void upgrade();
    void recall();
    void dispatch_to(const LandMineItem& gallery);

    MineLayout ui_;
    std::vector<LandMineItem*> galleries_;
    RequestButton collect_{{ui_.collect}}, upgrade_{{ui_.upgrade}}, lift_{{ui_.recall}};
};

MineUI::MineUI() : ui_(load<MineLayout>()) {
    set_name("MineUI");
    ui_.help->on_click([] { openRuleDescView(SID_MINE); });
    ui_.collect->on_click([this] { collect_.send(JexMineCoinGet{}); });
    ui_.upgrade->on_click([this] { upgrade(); });
    ui_.recall->on_click([this] { recall(); });
    update_red_func2(*ui_.dot, RID_MINE_305002);
    update_red_func2(*ui_.upgrade, RID_MINE_305003);
    ui_.yard->add(make_node<MinerYard>(MINE_MID, MinePlan::of_the_town()));
    updateView();

    listen(EVN_MINE_CHANGED, [this](const MineChange& change) {
        updateView();
        if (change.by_lift) showMineElevatorAnim();
    });
    listen(BAG_UPDATE, [this] { updateView(); });
    listen(MINE_ITEM_UPDATE, [this](int32_t map) {
        if (map == MINE_MID && !collect_.waits()) get_ctrl_mine().count_coins(), setMineTxt();
    });
    listen(MINE_ITEM_EVENT, [this](int32_t map) {
        for (LandMineItem* gallery : galleries_) {
            if (gallery->site->id() == map) gallery->updateView();
        }
    });
    listen(MINE_ITEM_CLEAN, [this] {
        for (LandMineItem* gallery : galleries_) gallery->show_stock(0);
    });
    every(kLookEvery, [](double) { ask_for_sites(LAND_TYPE_MINE); });
}

void MineUI::onExit() {
    ntf_show_main_city(true);
    events().raise(EVN_MINE_CLOSED);
}

/// Those that are held come first, and of them the largest. Which they are, the servers may say only after the window
/// has opened.
void MineUI::list_galleries() {
    LandList mines = get_land_type_list(LAND_TYPE_MINE);
    std::erase_if(mines, [](const LandItemData* mine) { return !mine->mine(); });
    std::ranges::sort(mines, {}, [](const LandItemData* mine) {
        return std::tuple(!mine->is_captured(), -mine->mine()->mReserveLimit, mine->id());
    });
    if (std::ranges::equal(mines, galleries_, {}, {}, &LandMineItem::site)) return;
    galleries_.clear();
    ui_.galleries->clear();
    for (const LandItemData* mine : mines) {
        auto& gallery = ui_.galleries->add_row<LandMineItem>();
        gallery.take(*mine);
        gallery.dispatch->on_click([this, &gallery] { dispatch_to(gallery); });
        galleries_.push_back(&gallery);
    }
}

void MineUI::updateView() {
    const int32_t level = mine_model().getMineLv(), at_home = mine_model().getMinerCntByMapId(MINE_MID);
    const CastleCsvMine* row = get_castle_mine(level);
    if (!row) return;
    ui_.miners->set_text(format_text("%d/%d", {at_home, mine_model().getMinerCnt()}));
    ui_.output->set_text(an_hour_text(row->mYield, at_home));
    ui_.level->set_text(std::to_string(level));
    ui_.level_bar->set_percent(static_cast<float>(level % 10 == 0 ? 100 : level % 10 * 10));
    ui_.upgrade->set_grey(!get_ctrl_mine().can_upgrade());
    ui_.recall->set_grey(mine_model().getExpaMinerCnt() <= 0);
    setMineTxt();
    show_costs(*row);
    list_galleries();
    for (LandMineItem* gallery : galleries_) gallery->updateView();
}

void MineUI::show_costs(const CastleCsvMine& level) {
    const std::vector<ItemCount> costs = level.getCostItems();
    for (size_t i = 0; i < ui_.costs.size(); ++i) {
        const auto item = get_const_whole(i == 0 ? COMMON_MINE_UP_ID1 : COMMON_MINE_UP_ID2);
        ui_.owned[i].show(item, get_battle_bag().get_my_unique_item(item));
        add_base_tip2(ui_.owned[i].icon, item);
        ui_.costs[i].whole->set_visible(i < costs.size());
        if (i >= costs.size()) continue;
        ui_.costs[i].show(costs[i].mCfgID, costs[i].mCount);
        const bool lacking = get_battle_bag().get_my_unique_item(costs[i].mCfgID) < costs[i].mCount;
        ui_.costs[i].count->set_color(lacking ? theme_text("bad").color : Color{});
    }
}

void MineUI::setMineTxt() {
    ui_.store->set_text(get_num_show_by_type(static_cast<double>(mine_model().getCoinCnt()), NUM_SHOW_TYPE4));
}

void MineUI::showMineElevatorAnim() {
    if (ui_.lift->runs_action(kLiftAction)) return;
    const Vec2 way{0, ui_.shaft->size().h - ui_.lift->size().h};
    ui_.lift->run(sequence({move_by(2, way * -1), move_by(2, way)}), kLiftAction);
    ui_.big_gear->run(sequence({rotate_by(3 * 0.7, 3 * 360), rotate_by(3 * 0.7, -3 * 360)}), kLiftAction);
    ui_.small_gear->run(sequence({rotate_by(9 * 0.25, -9 * 360), rotate_by(9 * 0.25, 9 * 360)}), kLiftAction);
}

void MineUI::upgrade() {
    if (get_ctrl_mine().is_at_top()) return show_tips_pop(1613, "等级已达上限");
    if (get_ctrl_mine().can_upgrade()) {
        upgrade_.send(JexMineUpSend{});
    } else {
        show_tips_pop(46000001, "道具不足");
    }
}

void MineUI::recall() {
    if (mine_model().getExpaMinerCnt() > 0) {
        lift_.send(JexMinerBackSend{});
    } else {
        show_tips_pop(1945, "暂无可召回矿工");
    }
}

void MineUI::dispatch_to(const LandMineItem& gallery) {
    if (gallery.isMax()) return;
    if (mine_model().getMinerCntByMapId(MINE_MID) > 0) {
        lift_.send(JxDispatchMinerMsg{gallery.site->id(), 1});
    } else {
        show_tips_pop(1944, "无矿工可派遣");
    }
}

}  // namespace

Owned<Node> make_mine_window() { return make_node<MineUI>(); }
