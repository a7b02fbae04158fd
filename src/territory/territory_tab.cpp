#include "territory/territory_tab.h"

#include "app/effects.h"
#include "common/hub/game_world.h"
#include "engine/image.h"
#include "player/events.h"
#include "protocol/mall.h"
#include "tables/red_ids.h"
#include "territory/lord_affairs.h"
#include "territory/lord_map.h"
#include "territory/lord_top.h"
#include "territory/territory_news.h"
#include "territory/way_back.h"

namespace {

constexpr std::string_view NEW_LORD_FLAG = "NewLordflag";  // marks what is new on the map, until the player leaves it

struct LordLayout {
    static constexpr auto kLayout = "territory/LordMain";
    Widget *guid, *beside;
    Image* arrow1;
    void bind(Binder& b) { b("guid", guid)("arrow1", arrow1)("beside", beside).row<TerritoryTip>(); }
};

}  // namespace

QvLordMain::QvLordMain() {
    const auto ui = load<LordLayout>();
    guid_ = ui.guid;
    arrow_ = ui.arrow1;
    map_ = &add(make_node<QvLordSCN>(size(), [this] { update_guid_icon(); }), 90);
    top_ = &add(make_node<LordTop>([this](LordAffairNode::Panel panel) { affairs_->toggle(panel); }), 300);
    top_->set_position({0, size().h - top_->size().h - get_ios_top()});
    affairs_ = &add(make_node<LordAffairNode>(), 300);
    affairs_->set_position({0, -get_ios_top()});
    news_ = std::make_unique<TerritoryNews>(*this, *map_);

    ui.beside->on_touch([this](const Touch&) { affairs_->hideSubLayer(); });
    guid_->on_touch([this](const Touch& touch) {
        RunBTNClickAnima(*guid_, touch);
        if (touch.phase == TouchPhase::Ended) map_->center_lord_role();
    });
    listen(GUID_REFRESH, [this] { update_guid_icon(); });
    listen(EVN_SHOW_LORD, [this](bool show) {
        TabScene::set_visible(show);
        drop_unused_pictures();
    });
    listen(EVN_BAT_SCENE, [this](bool show) { TabScene::set_visible(show && g_lord_show()); });
}
QvLordMain::~QvLordMain() = default;

void QvLordMain::set_visible(bool show) {
    if (show) map_->show_lord_scene(focus_);  // first, so that the pictures of that part are the ones awaited
    TabScene::set_visible(show);
    if (!show) {
        focus_.reset();
        affairs_->hideSubLayer();
        if (Node* flag = child(NEW_LORD_FLAG)) flag->remove();
        return;
    }
    JexSendMsgToS(JexMsgMemPrivilegeDataMsg{});
    top_->update_lord_top_menu();
    events().raise(LORD_TAB_SHOWN);
}

void QvLordMain::update_guid_icon() {
    const std::optional<Vec2> leader = map_->get_lord_role();
    if (!leader) return;
    std::vector<Rect> panels = {top_->bounding_box()};
    if (const Node* open = affairs_->getTagartNode()) {
        Rect& box = panels.emplace_back(open->bounding_box());
        box.y += affairs_->position().y;
    }
    const auto way = find_way_back(size(), guid_->size(), *leader, panels);
    guid_->set_visible(way.has_value());
    if (!way) return;
    guid_->set_position(way->at);
    if (way->angle) arrow_->set_rotation(*way->angle);
}
