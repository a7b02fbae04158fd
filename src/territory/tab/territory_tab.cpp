#include "territory/tab/territory_tab.h"

#include <algorithm>

#include "app/debug.h"
#include "app/effects.h"
#include "base/game_text.h"
#include "battle/course/result.h"
#include "common/guide/guide.h"
#include "common/hub/game_world.h"
#include "common/hub/new_day.h"
#include "device/settings.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "player/events.h"
#include "purchase/member_privilege.h"
#include "tables/territory/site_events.h"
#include "territory/events.h"
#include "territory/map/lord_map.h"
#include "territory/registry.h"
#include "territory/tab/lord_affairs.h"
#include "territory/tab/lord_top.h"
#include "territory/tab/way_back.h"
#include "territory/territory_news.h"

namespace {

constexpr std::string_view NEW_LORD_FLAG = "NewLordflag";  // marks what is new on the map, until the player leaves it

constexpr double kTipTime = 2, kTipFade = 0.2;
constexpr float kHallBar = 190;  // covers the map's foot
constexpr int kTipZ = 200;       // over the map, below the panels

/// A word on something that has appeared on the map.
struct TerritoryTip {
    static constexpr auto kTemplate = "event_tip";
    Label *name, *text;
    void bind(Binder& b) { b("name", name)("text", text); }
};

struct LordLayout {
    static constexpr auto kLayout = "territory/LordMain";
    Widget* guid;
    Image* arrow1;
    Button* path_help;  // developers'
    void bind(Binder& b) { b("guid", guid)("arrow1", arrow1)("path_help", path_help).row<TerritoryTip>(); }
};

int32_t tip_text_of(const LandItemData& site) {
    if (site.kind() == LAND_TYPE_SPRING) return 35000146;
    if (site.kind() == LAND_TYPE_MARKET) return 35000145;
    const JXEventCsv* event = get_cfg_event_data(site.mCfgData.mTerrConfigId);
    return event && event->mEventType == EVENT_TYPE_BOX ? 35000144 : 0;
}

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
    if (is_debug()) add_path_help(*ui.path_help);
    ask_for_sites();
    listen(VERDICT_MISSED, [] { ask_for_sites(); });
    listen(EVN_NEW_DAY, [this] { set_update_dirty(); });  // other springs, markets and events

    listen(EVN_SITE_APPEARS, [this](int32_t site) { showEventTips(*getLandDataWithId(site)); });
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

void QvLordMain::add_path_help(Button& button) {
    map_->add_debug_help();
    button.set_visible(true);
    button.on_click([] { LCSetUserCfgBool("LGCOn", !LCGetUserCfgBool("LGCOn")); });
}

void QvLordMain::refresh_data() { ask_for_sites(); }

void QvLordMain::set_visible(bool show) {
    if (show) map_->show_lord_scene(focus_);  // first, so that the pictures of that part are the ones awaited
    TabScene::set_visible(show);
    if (!show) {
        focus_.reset();
        map_->hide_lord_scene();
        if (Node* flag = child(NEW_LORD_FLAG)) flag->remove();
        return;
    }
    sendMemPrivilegeDataMsg();
    top_->update_lord_top_menu();
    events().raise(LORD_TAB_SHOWN);
}

void QvLordMain::update_guid_icon() {
    std::vector<const Node*> covering = top_->covering();
    covering.push_back(affairs_->getTagartNode());
    std::vector<Rect> panels;
    for (const Node* node : covering) {
        if (!node || !node->visible()) continue;
        const Vec2 corner = from_world(node->to_world({}));
        panels.push_back({corner.x, corner.y, node->size().w, node->size().h});
    }
    const auto way = find_way_back(size(), guid_->size(), map_->get_lord_role(), panels, map_->places_in_sight());
    panels.push_back({0, 0, size().w, kHallBar});
    map_->lie_below(panels);  // so that no name looks out from under them
    const bool was_visible = guid_->visible();
    guid_->set_visible(way.has_value());
    if (!way) return;
    constexpr int kGlide = 1;
    constexpr float kStep = 60;  // further than this it goes round a place
    const Vec2 leap = way->at - guid_->position();
    guid_->stop_action(kGlide);
    if (was_visible && std::abs(leap.x) + std::abs(leap.y) > kStep) {
        guid_->run(ease_sine_out(move_to(0.15, way->at)), kGlide);
    } else {
        guid_->set_position(way->at);
    }
    if (way->angle) arrow_->set_rotation(*way->angle);
}

/// One for each kind of news.
void QvLordMain::showEventTips(const LandItemData& site) {
    const int32_t text = tip_text_of(site);
    if (std::ranges::find(news_, text, &News::text) != news_.end()) return;
    news_.push_back({text, site.mCfgData.mTerritoryName});
    if (news_.size() == 1) show_news();
}

/// One after the other, and none over what the guide points at or while a panel, a window or another tab has the
/// player's eyes.
void QvLordMain::show_news() {
    if (news_.empty()) return;
    const bool looks = shown() && !affairs_->getTagartNode() && windows_over_hall().empty();
    if (get_guide_instance().get_guide_step() != 0 || !looks)
        return void(after(
            1, [this] { show_news(); }, "news"));
    const auto [text, name] = news_.front();
    auto made = make_row<TerritoryTip>(layout());
    made->row.name->set_text(name);
    made->row.text->set_text(text > 0 ? get_game_text(text) : "");
    made->row.text->set_visible(text > 0);
    made->set_name("event_tip");
    made->set_touch_enabled(false);
    made->set_anchor({0.5f, 0.5f});
    made->set_position({size().w / 2, top_->position().y - 70});
    add(std::move(made), kTipZ)
        .run(sequence({wait(kTipTime), fade_to(kTipFade, 0), call([this] {
                           news_.pop_front();
                           show_news();
                       }),
                       remove_self()}));
}
