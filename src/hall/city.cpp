#include "hall/city.h"

#include <array>

#include "app/sounds.h"
#include "base/clock.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/drag_map.h"
#include "device/web_service.h"
#include "engine/image.h"
#include "gifts/daily_deals.h"
#include "hall/world.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "protocol/star_plan.h"
#include "protocol/statue.h"
#include "tables/castle/ids.h"
#include "tables/guild/ids.h"
#include "tables/hero/ids.h"
#include "tables/module_rules.h"
#include "tables/ranking/ids.h"
#include "tables/shop/ids.h"
#include "tables/tavern/ids.h"
#include "tables/temple/ids.h"
#include "tables/territory/ids.h"

namespace {

constexpr float kEdge = 10;       // of the town's picture that is never seen, above and below
constexpr float kFoot = 378;      // of the screen, where the bar and the chat are
constexpr float kZoom = 0.81f;    // all houses are seen between the bars
constexpr double kAskAgain = 15;  // seconds

struct Building {
    const char* node;
    SystemId system;
    int32_t sound;
};
constexpr std::array<Building, 10> kBuildings = {{
    {"GongHui", SID_UNION, 2010001},
    {"jzDitan", SID_ALTAR, 2020001},
    {"jzShuiJ", SID_YLSD, 2030001},
    {"jzJinBi", SID_MINE, 2040001},
    {"jzXunL", SID_TRAIN, 2050001},
    {"jzHJiuD", SID_PUB, 2070001},
    {"jzShop", SID_SHOP, 2060001},
    {"jzFengB", SID_WZFB, 2090002},
    {"jzKeZh", SID_QYST, 2080001},
    {"jzJianZ", SID_BUILD, 2090001},
}};

struct CityLayout {
    static constexpr auto kLayout = "hall/BattleCity";
    std::array<Widget*, kBuildings.size()> houses;
    std::array<Image*, kBuildings.size()> title, suo;
    void bind(Binder& b) {
        for (size_t i = 0; i < kBuildings.size(); ++i) {
            const std::string name = kBuildings[i].node;
            b(name, houses[i])(name + "/title", title[i])(name + "/suo", suo[i]);
        }
    }
};

}  // namespace

QvMainCity::QvMainCity() : mReqTM(game_clock().steady()) {
    const CityLayout ui = load<CityLayout>(Fit::Own);
    set_size(screen().whole());
    map_ = std::make_unique<DragMap>(dynamic_cast<Widget&>(layout()), kEdge, kZoom);
    // At first the nearest house stands just above the chat.
    const float nearest = layout().child("jzKeZh")->bounding_box().y;
    map_->show({layout().size().w / 2, nearest + (size().h / 2 - kFoot) / layout().scale().y});

    for (size_t i = 0; i < kBuildings.size(); ++i) {
        add_cb_btn({kBuildings[i].system, ui.houses[i], ui.title[i], ui.suo[i]}, kBuildings[i].sound);
    }
    update_locks();
    init_red_view(*this, "QvMainCity");

    listen(EVN_SHOW_CITY, [this](bool show) { set_main_city_visible(show && mPreVis); });
    listen(LEVEL_CHANGE, [this] { update_locks(); });
    listen(MAIN_STATE_UPDATE, [this] { update_locks(); });
    listen(CITY_MOVE_MAP, [this](const std::string& building) {
        const Node* house = layout().child(building);
        if (!house) return;
        const Rect box = house->bounding_box();
        map_->show({box.x + box.w / 2, box.y + box.h / 2});
    });
}
QvMainCity::~QvMainCity() = default;

// Its houses ----------------------------------------------------------------------------------------------------------

void QvMainCity::add_cb_btn(const House& house, int32_t sound) {
    btnTab.push_back(house);
    house.widget->on_touch([this, house, sound](const Touch& touch) {
        if (touch.phase == TouchPhase::Began) play_sfx_audio(sound);
        if (!map_->is_tap(*house.widget, touch)) return;
        post_report_data("ChangeCity", house.widget->name());
        if (house.system == SID_YLSD) JexSendMsgToS(CSShxREQ{});
        get_main_ctrl().onGoToMoudle(house.system);
    });
}

void QvMainCity::update_locks() {
    for (const House& house : btnTab) {
        const bool open = get_modoule_openSt(house.system);
        house.title->set_picture("zhucheng/SY" + std::to_string(house.system) + (open ? "_1.png" : "_2.png"));
        house.suo->set_visible(!open);
    }
}

// Coming and going ----------------------------------------------------------------------------------------------------

void QvMainCity::set_visible(bool show) {
    if (mPreVis && !show) dispatch_update_main_power();
    mPreVis = show;
    TabScene::set_visible(show);
    if (show) ask_for_news();
}

/// A window that covers the town hides it meanwhile.
void QvMainCity::set_main_city_visible(bool show) {
    TabScene::set_visible(show);
    if (!show) return;
    ask_for_news();
    if (QvBatWorld* world = g_bat_world()) world->show_tab(*find_tab("cityBTN"));
}

void QvMainCity::ask_for_news() {
    JexSendMsgToS(CSRnkUseGET{});
    if (game_clock().steady() - mReqTM >= kAskAgain) {
        mReqTM = game_clock().steady();
        JexSendMsgToS(CSPCAllSQ{});
        JexSendMsgToS(CSShxREQ{});
    }
    try_send_daily_buy_msg();
    events().raise(EVN_CITY_MENU);
}
