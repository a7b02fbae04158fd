#include "tavern/pages/window.h"

#include "app/root_node.h"
#include "common/guide/guide.h"
#include "common/hub/city_windows.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "tables/constant.h"
#include "tables/item_kinds.h"
#include "tables/module_rules.h"
#include "tables/tavern/ids.h"
#include "tavern/pages/pieces.h"
#include "tavern/state.h"

namespace {

struct PubSubProp {
    int32_t sysID, redID;
    std::vector<int32_t> params;  // constants that name what its bar shows; 0: diamonds
};
const std::array<PubSubProp, 3> kPubSubProps = {{
    {SID_PUB, RID_PUB_301010, {0, CPUB_HIGHCOST, CPUB_COMMCOST, CPUB_FRIECOST}},
    {SID_PUB_RACE, RID_PUB_301020, {CPUB_RACECOST, CPUB_RACEGET1, CPUB_RACEGET3}},
    {SID_PUB_WISH, RID_PUB_301030, {0, CPUB_WISHCOST}},
}};

struct PubTab {
    Button* button;
    Widget* frame;
    Label* name;
    void bind(Binder& b) { b("", button)("Image_kuang", frame)("Label_name", name); }
};

struct PubLayout {
    static constexpr auto kLayout = "tavern/PubNewUI";
    Widget* pages;
    std::array<HeldItem, 4> held;
    std::array<PubTab, 3> tabs;
    void bind(Binder& b) {
        b("Image_view", pages);
        for (size_t i = 0; i < held.size(); ++i) b("item" + std::to_string(i + 1), held[i]);
        for (size_t i = 0; i < tabs.size(); ++i) b("Image_btn" + std::to_string(i + 1), tabs[i]);
    }
};

class PubUI : public TownCover {
public:
    explicit PubUI(int32_t system);

private:
    void show_tab(size_t tab);
    void updateAllCoinData();

    PubLayout ui_;
    int32_t subIdx;
    size_t tab_ = 0;
    std::array<PubPage*, 3> pages_{};
};

PubUI::PubUI(int32_t system) : ui_(load<PubLayout>()), subIdx(system) {
    size_t first = 0;
    for (size_t i = 0; i < kPubSubProps.size(); ++i) {
        Button& button = *ui_.tabs[i].button;
        button.set_visible(get_modoule_ShowSt(kPubSubProps[i].sysID));
        button.on_click([this, i] { show_tab(i); });
        update_red_func2(button, kPubSubProps[i].redID);
        if (kPubSubProps[i].sysID == system) first = i;
    }
    show_tab(first);
    on_purse_change(*this, [this] { updateAllCoinData(); });
    pub_model().sendPubInit();
}

void PubUI::show_tab(size_t tab) {
    for (size_t i = 0; i < ui_.tabs.size(); ++i) {
        ui_.tabs[i].button->set_touch_enabled(i != tab);
        ui_.tabs[i].frame->set_visible(i == tab);
        ui_.tabs[i].name->set_color(theme_color(i == tab ? "#f6d72c" : "white"));
    }
    if (pages_[tab_]) pages_[tab_]->setShow(false);
    tab_ = tab;
    if (!pages_[tab])
        pages_[tab] = &ui_.pages->add(tab == 0   ? make_common_page(subIdx)
                                      : tab == 1 ? make_call_page()
                                                 : make_wish_page());
    pages_[tab]->setShow(true);
    updateAllCoinData();
}

void PubUI::updateAllCoinData() {
    const std::vector<int32_t>& params = kPubSubProps[tab_].params;
    for (size_t i = 0; i < ui_.held.size(); ++i) {
        const int32_t named = i < params.size() ? get_const_whole(params[i]) : 0;
        ui_.held[i].show(i < params.size() && named == 0 ? ITM_MY_GEMS : named);
    }
}

ViewSlot<PubUI>& pubUI() { return session().get<ViewSlot<PubUI>>(); }

}  // namespace

void createPubUI(int32_t system) {
    if (get_guide_instance().is_guide_step(GUIDE_STEP083)) system = SID_PUB_HIGH;
    open_one<PubUI>(system);
}

void removePubUI() { pubUI().close(); }
