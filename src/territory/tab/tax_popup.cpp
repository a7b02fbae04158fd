// What cities or mines have brought while the player was away. Closing it collects.

#include "app/view.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/flights.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/kit/names.h"
#include "engine/button.h"
#include "engine/image.h"
#include "net/packet_mgr.h"
#include "player/popups.h"
#include "protocol/territory_city.h"
#include "tables/special_items.h"
#include "territory/territory_tax.h"
#include "territory/windows.h"
#include "territory/yields.h"

namespace {

/// What one kind of site has brought.
struct TaxShare {
    RewardRow* items;
    Label* nothing;
    void bind(Binder& b) { b("ListView_81", items)("Label_none", nothing); }

    void show(const std::vector<CfgCountPair>& brought) {
        std::vector<ItemCount> things;
        for (const CfgCountPair& thing : brought) things.push_back({thing.mCfgID, thing.mCount});
        items->show(things);
        nothing->set_visible(brought.empty());
    }
    void fly() const {
        for (int i = 0; i < items->count(); ++i) {
            if (const auto* cell = dynamic_cast<ItemNode*>(items->cell(i))) show_pickup_gold_atlas(*cell);
        }
    }
};

struct CityTaxShare : TaxShare {
    std::array<Image*, 3> icons;
    std::array<Label*, 3> yields;
    void bind(Binder& b) {
        TaxShare::bind(b);
        b("Image_pbBg{n}/Image_pb", icons)("Image_pbBg{n}/Label_value", yields);
    }

    void show(const std::vector<CfgCountPair>& brought, CityType type) {
        TaxShare::show(brought);
        const std::array taxes = {ITM_MY_GOLD, type == CITY_TYPE_CASTLE ? ITM_MY_TASK : ITM_MY_STAR, ITM_MY_TRAVEL};
        for (size_t i = 0; i < taxes.size(); ++i) {
            icons[i]->set_picture(getItemIconByCfgID(taxes[i]));
            yields[i]->set_text(a_day_text(cul_city_prop_yield(type, taxes[i])));
        }
    }
};

struct TaxLayout {
    static constexpr auto kLayout = "territory/LandHook";
    Node *frame, *city_panel, *mine_panel;
    std::array<CityTaxShare, 3> cities;
    std::array<TaxShare, 2> mines;
    Label* time;
    Button* sure;
    void bind(Binder& b) {
        b("Image_bg", frame)("Label_commandValue", time)("Button_sure", sure);
        b("Panel_city", city_panel)("Panel_city/Panel_reward{n}", cities);
        b("Panel_mine", mine_panel)("Panel_mine/Panel_reward{n}", mines);
    }
};

class LordHook : public QVBaseUI {
public:
    explicit LordHook(const JxGetTaxOneKeyMsgAck& taxes);
    void onClose() override;

private:
    void collect(bool of_cities);

    TaxLayout ui_;
    bool is_check_, overflows_;
};

LordHook::LordHook(const JxGetTaxOneKeyMsgAck& taxes)
    : ui_(load<TaxLayout>()), is_check_(taxes.mTaxType == TAX_CITY_CHECK), overflows_(taxes.mOverFlow != 0) {
    const auto* cities = std::get_if<JxStructCityTax>(&taxes.mTaxList);
    ui_.time->set_text(get_game_text(1317, "挂机时间") + " " + to_hh_mm_ss(taxes.mTime));
    ui_.time->set_visible(cities != nullptr);
    ui_.city_panel->set_visible(cities != nullptr);
    ui_.mine_panel->set_visible(!cities);
    if (cities) {
        ui_.cities[0].show(cities->mCityItemList, CITY_TYPE_CASTLE);
        ui_.cities[1].show(cities->mTownItemList, CITY_TYPE_TOWN);
        ui_.cities[2].show(cities->mCountryItemList, CITY_TYPE_VILLAGE);
    } else if (const auto* mines = std::get_if<JxStructMineTax>(&taxes.mTaxList)) {
        ui_.mines[0].show(mines->mGoldItemList);
        ui_.mines[1].show(mines->mRuneItemList);
        ui_.frame->set_size({ui_.frame->size().w, 800});
    }
    ui_.sure->on_click([this] { onClose(); });
    add_mask_touch();
    onActionScale();
}

void LordHook::onClose() {
    if (overflows_) {
        const Weak<LordHook> self = this;
        const auto go_on = [self] {
            if (self) self->collect(true), JexSendMsgToS(JxGetTotalTaskMsg{});
        };
        const auto leave = [self] {
            if (self) self->remove();
        };
        popups().openTipBox(
            {.text = get_game_text(35000142),
             .buttons = {{"继续领取", go_on}, {"前往悬赏", [leave] { create_land_city_reward(), leave(); }}},
             .cross = BoxButton{.on_click = leave}});
    } else {
        collect(is_check_);
    }
    JexSendMsgToS(JxGetTotalTaskMsg{});  // castles pay in warrants too
}

void LordHook::collect(bool of_cities) {
    for (const TaxShare& share : ui_.cities) share.fly();
    for (const TaxShare& share : ui_.mines) share.fly();
    if (of_cities) send_get_tax_msg(TAX_CITY);
    remove();
}

}  // namespace

void show_tax_popup(const JxGetTaxOneKeyMsgAck& taxes) { add_to_main_center(make_node<LordHook>(taxes)); }
