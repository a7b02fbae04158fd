#include "hall/offline_box.h"

#include <algorithm>
#include <cmath>

#include "app/sounds.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/flights.h"
#include "common/cells/item_cell.h"
#include "common/kit/fill_list.h"
#include "common/kit/request_button.h"
#include "engine/button.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "net/line_events.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/idle_reward.h"
#include "purchase/member_privilege.h"
#include "purchase/vip.h"
#include "tables/item.h"
#include "tables/special_items.h"

namespace {

constexpr const char* kName = "QvOffBox";
constexpr float kCell = 187;
constexpr double kCounted = 10;  // seconds after which the box asks anew what has been gathered

struct OfflineLayout {
    static constexpr auto kLayout = "hall/GJOfflineUI";
    Label *gold, *hero_exp, *exp, *times, *most;
    Progress* filled;
    List* list;
    Button *ok, *close;
    Node* tips;
    void bind(Binder& b) {
        b("item1/txtIn", gold)("item2/txtIn", hero_exp)("item3/txtIn", exp)("times", times);
        b("most", most)("filled/bar", filled);
        b("list", list)("ok", ok)("close", close)("tips", tips);
    }
};

class QvOfflineBox : public BaseTip {
public:
    QvOfflineBox();
    void refresh();
    void fly_away();

private:
    void show_time();

    OfflineLayout ui_;
    RequestButton collect_{{ui_.ok}};
};

void set_product_percent(double a_day, Label& label) {
    const auto a_minute = static_cast<int64_t>(std::floor(a_day / 1440));
    label.set_text("+" + format_game_text(1975, "%d/分", {a_minute}));
}

QvOfflineBox::QvOfflineBox() : ui_(load<OfflineLayout>()) {
    set_name(kName);
    play_sfx_sound("gamesfx/chest.mp3");
    ui_.close->on_click([this] { onClose(); });
    ui_.ok->on_click([this] {
        if (collect_.send(GJMsgCSPick{})) lock_world_touch(0.3);
    });
    every(0.2, [this](double) { show_time(); });
    const auto ask = [] { JexSendMsgToS(GJMsgCSGet{}); };
    every(kCounted, [ask](double) { ask(); });
    for (const auto* more : {&EVN_VIP_DATA, &EVN_MEM_PRIVILEGE}) listen(*more, ask);  // idling brings more at once
    refresh();
}

void QvOfflineBox::show_time() {
    const BatOBJBag& bag = get_battle_bag();
    if (bag.mZanTM == 0) return;
    const int64_t most = std::max<int64_t>(bag.mMaxGJTM, 1);
    const auto idle = std::clamp<int64_t>(get_local_time() - bag.mZanTM, 0, most);
    ui_.times->set_text(to_hh_mm_ss(idle));
    ui_.most->set_text("/ " + to_hh_mm_ss(most));
    ui_.filled->set_percent(100 * static_cast<float>(idle) / static_cast<float>(most));
}

void QvOfflineBox::refresh() {
    const BatOBJBag& bag = get_battle_bag();
    set_product_percent(bag.mCoinDay, *ui_.gold);
    set_product_percent(bag.mHeroExDay, *ui_.hero_exp);
    set_product_percent(bag.mExDay, *ui_.exp);
    show_time();

    std::vector<ItemDT> things;
    for (const Reward& reward : bag.mItmGJ.value_or(std::vector<Reward>())) {
        const auto* thing = std::get_if<ItemDT>(&reward.what);
        if (thing && get_item_of(thing->mCfgID)) things.push_back(*thing);
    }
    ui_.tips->set_visible(things.empty());
    const auto show = [&](size_t place) {
        if (Node* known = ui_.list->row(static_cast<int>(place)))
            return static_cast<ItemNode*>(known)->updateView(things[place]);
        auto cell = create_click_node_item(things[place]);
        cell->fit_into({kCell, kCell});
        ui_.list->push(std::move(cell));
    };
    fill_list(*ui_.list, things.size(), show, 0, things.size());
}

void QvOfflineBox::fly_away() {
    play_sfx_sound("gamesfx/coins.mp3");
    for (int i = 0; i < ui_.list->count(); ++i) {
        const auto& cell = dynamic_cast<const ItemNode&>(*ui_.list->row(i));
        switch (cell.getItemData().mCfgID) {
            case ITM_MY_GOLD: fly_pickup_in_main(cell, DROP_TYPE_GOLD); break;
            case ITM_MY_GEMS: fly_pickup_in_main(cell, DROP_TYPE_GEMS); break;
            case ITM_MY_EXP: fly_pickup_in_main(cell, DROP_TYPE_EXP); break;
            default: show_pickup_gold_atlas(cell);
        }
    }
    remove();
}

QvOfflineBox* find_box() {
    DORoruSCN* root = get_dororu_scene();
    return root ? dynamic_cast<QvOfflineBox*>(root->find_view(Layer::Main, kName)) : nullptr;
}

}  // namespace

void create_offline_box() {
    if (find_box()) return refresh_offline_box();
    show_view(Layer::Main, make_node<QvOfflineBox>());
}

void refresh_offline_box() {
    if (QvOfflineBox* open = find_box()) open->refresh();
}

void update_offline_box() {
    if (QvOfflineBox* open = find_box()) open->fly_away();
}
