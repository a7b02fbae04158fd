#include "hall/territory.h"

#include <array>

#include "app/effects.h"
#include "battle/world/card.h"
#include "common/hub.h"
#include "engine/canvas.h"
#include "engine/image.h"
#include "engine/label.h"
#include "hall/drag_map.h"
#include "hall/territory_news.h"
#include "hall/way_back.h"
#include "hall/world.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/tower_progress.h"
#include "protocol/mall.h"
#include "tables/module_rules.h"
#include "tables/system.h"
#include "tables/unit.h"

namespace {

constexpr Vec2 kHome{1083, 1400};    // the player's town
constexpr Vec2 kLeader{1275, 1345};  // beside its gate

struct LordMapLayout {
    static constexpr auto kLayout = "LordMap";
    Node* ground;
    Widget* home;
    void bind(Binder& b) { b("ground", ground)("home", home); }
};

struct LordLayout {
    static constexpr auto kLayout = "LordMain";
    Node* top;
    Widget* guid;
    Image* arrow1;
    void bind(Binder& b) { b("top", top)("guid", guid)("arrow1", arrow1).row<TerritoryTip>(); }
};

/// The island, from tiles. Only those in sight are drawn.
class LandTiles : public Node {
public:
    LandTiles() {
        for (int i = 0; i < kColumns * kRows; ++i) {
            const std::string number = (i < 9 ? "0" : "") + std::to_string(i + 1);
            tiles_[static_cast<size_t>(i)] = find_picture("land/map/linddiditu_" + number + ".png");
        }
    }
    void draw(Canvas& canvas) override {
        const Size tile{parent()->size().w / kColumns, parent()->size().h / kRows};
        for (int i = 0; i < kColumns * kRows; ++i) {
            const auto column = static_cast<float>(i % kColumns), row = static_cast<float>(kRows - 1 - i / kColumns);
            const Rect box{column * tile.w, row * tile.h, tile.w, tile.h};
            if (canvas.sees(box)) canvas.picture(tiles_[static_cast<size_t>(i)], box);
        }
    }

private:
    static constexpr int kColumns = 6, kRows = 8;
    std::array<Picture, kColumns * kRows> tiles_;
};

}  // namespace

QvLordMain::QvLordMain() {
    const auto ui = load<LordLayout>();
    top_ = ui.top;
    guid_ = ui.guid;
    arrow_ = ui.arrow1;
    add_map();
    add_lead_hero();
    guid_->on_touch([this](const Touch& touch) {
        RunBTNClickAnima(*guid_, touch);
        if (touch.phase == TouchPhase::Ended && role_) map_->show(role_->position());
    });
    news_ = std::make_unique<TerritoryNews>(*this);

    listen(LEVEL_UPDATE, [this] { update_locks(); });
    listen(MAIN_STATE_UPDATE, [this] { update_locks(); });
    listen(GUID_REFRESH, [this] { update_guid_icon(); });
    listen(EVN_SHOW_LORD, [this](bool show) { TabScene::set_visible(show); });
    listen(EVN_BAT_SCENE, [this](bool show) {
        const QvBatWorld* world = g_bat_world();
        TabScene::set_visible(show && world && world->g_lord_show());
    });
}
QvLordMain::~QvLordMain() = default;

void QvLordMain::set_visible(bool show) {
    TabScene::set_visible(show);
    if (!show) return;
    update_locks();
    JexSendMsgToS(JexMsgMemPrivilegeDataMsg{});
    dispatcher_td_red_evn(true);
}

/// Some place that the player was sent to; without one he sees what he saw last.
void QvLordMain::set_focus(const TerritoryFocus& focus) {
    const Node* site = map_node_->find("site_" + std::to_string(focus.terrId));
    if (!site) return map_->show(kHome);
    const Rect box = site->bounding_box();
    map_->show({box.x + box.w / 2, box.y + box.h / 2});
}

// The map -------------------------------------------------------------------------------------------------------------

void QvLordMain::add_map() {
    Bound<LordMapLayout> map = load_bound<LordMapLayout>();
    map->ground->add(make_node<LandTiles>());
    map->home->on_click([this] {
        if (!map_->mbTchMv()) switch_bottom_button("cityBTN");
    });
    map_node_ = &add(std::move(map.node), 90);
    for (const auto& child : map_node_->children()) {
        auto* site = dynamic_cast<Widget*>(child.get());
        if (site && site->extra_tag() > 0) add_site(*site);
    }
    map_ = std::make_unique<DragMap>(dynamic_cast<Widget&>(*map_node_));
    map_->show(kHome);
    map_->on_moved([this] { update_guid_icon(); });
}

/// A place that leads into a feature; the layout says which, by its system's id.
void QvLordMain::add_site(Widget& site) {
    const int32_t system = site.extra_tag();
    if (const SystemCsv* row = get_system_cfg(system)) getWidgetByName<Label>(&site, "txt")->set_text(row->mSystemNa);
    site.on_touch([this, &site, system](const Touch& touch) {
        if (touch.phase != TouchPhase::Moved) site.set_white(touch.phase == TouchPhase::Began ? 0.2f : 0);
        if (touch.phase == TouchPhase::Ended && !map_->mbTchMv()) get_main_ctrl().onGoToMoudle(system);
    });
}

void QvLordMain::update_locks() {
    for (const auto& child : map_node_->children()) {
        const int32_t system = child->extra_tag();
        if (system == 0) continue;
        const bool open = get_modoule_openSt(system);
        child->find("suo")->set_visible(!open);
        child->find("plate")->set_grey(!open);
    }
}

// The leader ----------------------------------------------------------------------------------------------------------

void QvLordMain::add_lead_hero() {
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team || team->mLead.empty()) return;
    const JXUnitDT* unit = get_unit_data(team->mLead.begin()->second.mCfgID);
    if (!unit) return;
    role_ = &map_node_->add(make_card(unit->mUnitResID), 10);
    role_->set_position(kLeader);
    role_->set_scale(0.8f);
    role_->play_idle();
    update_guid_icon();
}

void QvLordMain::update_guid_icon() {
    if (!role_) return;
    const Rect panels[] = {top_->bounding_box()};
    const auto way = find_way_back(size(), guid_->size(), map_->to_window(role_->position()), panels);
    guid_->set_visible(way.has_value());
    if (!way) return;
    guid_->set_position(way->at);
    if (way->angle) arrow_->set_rotation(*way->angle);
}
