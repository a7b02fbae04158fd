#include "territory/lord_map.h"

#include <array>

#include "battle/world/card.h"
#include "common/hub/hub.h"
#include "common/hub/tab_scene.h"
#include "common/hub/unlock_tip.h"
#include "engine/canvas.h"
#include "engine/image.h"
#include "engine/label.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "player/territory_sites.h"
#include "protocol/territory_tax.h"
#include "tables/module_rules.h"
#include "tables/system.h"
#include "tables/unit.h"

namespace {

constexpr Vec2 kHome{1083, 1440};   // the player's town
constexpr Vec2 kLeader{840, 1385};  // on the road beside it
/// Where things appear that come and go.
constexpr std::array<Vec2, 4> kClearings = {{{1083, 1860}, {1500, 1330}, {700, 1480}, {1083, 760}}};

struct LordSite {
    static constexpr auto kTemplate = "site";
    Image *house, *plate;
    Label* txt;
    Node* suo;
    void bind(Binder& b) { b("house", house)("plate", plate)("txt", txt)("suo", suo); }
};

struct LordMapLayout {
    static constexpr auto kLayout = "territory/LordMap";
    Widget *map, *home;
    Node *ground, *flag, *light;
    void bind(Binder& b) { b.self(map)("ground", ground)("home", home)("flag", flag)("light", light).row<LordSite>(); }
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

Vec2 middle_of(const Node& site) {
    const Rect box = site.bounding_box();
    return {box.x + box.w / 2, box.y + box.h / 2};
}

const char* picture_of(int32_t kind) {
    if (kind == LAND_TYPE_MARKET) return "lord/lrdicn/market1.png";
    return kind == LAND_TYPE_SPRING ? "lord/lrdicn/shrine2.png" : "lord/lrdicn/camp1.png";
}

}  // namespace

QvLordSCN::QvLordSCN(Size window, std::function<void()> moved) {
    JexSendMsgToS(JxGetTaxTimeMsg{get_role_id()});
    const LordMapLayout ui = load<LordMapLayout>(Fit::Own);
    set_size(window);
    map_ = ui.map, flag_ = ui.flag, light_ = ui.light;
    ui.ground->add(make_node<LandTiles>());
    on_release(*ui.home, [] { switch_bottom_button("cityBTN"); });
    for (const auto& child : map_->children()) {
        auto* site = dynamic_cast<Widget*>(child.get());
        if (site && site->extra_tag() > 0) add_entry(*site);
    }
    add_lead_hero();
    drag_.emplace(*map_);
    drag_->on_moved(std::move(moved));
    listen(LEVEL_UPDATE, [this] { update_locks(); });
    listen(MAIN_STATE_UPDATE, [this] { update_locks(); });
}

void QvLordSCN::show_lord_scene(const std::optional<TerritoryFocus>& focus) {
    update_locks();
    const Node* site = focus && focus->terrId > 0 ? map_->child(focus->terrId) : nullptr;
    drag_->show(site ? middle_of(*site) : kHome);
    light_->set_visible(site && focus->showLight);
    if (!light_->visible()) return;
    light_->set_position(middle_of(*site));
    light_->after(
        4, [this] { light_->set_visible(false); }, "end");
}

// Its sites -----------------------------------------------------------------------------------------------------------

void QvLordSCN::on_release(Widget& site, std::function<void()> open) {
    site.on_touch([this, &site, open = std::move(open)](const Touch& touch) {
        if (drag_->is_tap(site, touch)) open();
    });
}

/// A place that leads into a feature; the layout says which, by its system's id.
void QvLordSCN::add_entry(Widget& site) {
    const int32_t system = site.extra_tag();
    site.set_tag(system);
    if (const SystemCsv* row = get_system_cfg(system)) getWidgetByName<Label>(&site, "txt")->set_text(row->mSystemNa);
    on_release(site, [system] { get_main_ctrl().onGoToMoudle(system); });
}

void QvLordSCN::update_locks() {
    for (const auto& child : map_->children()) {
        const int32_t system = child->extra_tag();
        if (system == 0) continue;
        const bool open = get_modoule_openSt(system);
        child->find("suo")->set_visible(!open);
        child->find("plate")->set_grey(!open);
    }
}

void QvLordSCN::add_event_item(int32_t territory, const LandItemData& item) {
    if (Node* earlier = map_->child(territory)) earlier->remove();
    auto& site = map_->add(make_row<LordSite>(*map_), 0, territory);
    site.set_anchor({0.5f, 0.5f});
    site.set_position(kClearings[static_cast<uint32_t>(item.coord()) % kClearings.size()]);
    site.set_scale(0.7f);
    site.row.house->set_picture(picture_of(item.mCfgData.mTerritoryType));
    site.row.txt->set_text(item.mCfgData.mTerritoryName);
    on_release(site, [name = item.mCfgData.mTerritoryName] { show_coming_soon(name); });
}

/// What still has to be fought for has a grey name.
void QvLordSCN::update_lord_item_info(int32_t territory, const LandItemData& item) {
    if (auto* site = dynamic_cast<RowNode<LordSite>*>(map_->child(territory))) {
        site->row.plate->set_grey(item.mIsCapture == 0);
    }
}

void QvLordSCN::updateRecmmondNode() {
    const std::vector<int32_t>& next = territory_sites().uncaptured;
    const Node* site = next.empty() ? nullptr : map_->child(next.front());
    flag_->set_visible(site != nullptr);
    if (site) flag_->set_position(middle_of(*site) + Vec2{0, site->bounding_box().h / 2});
}

// The leader ----------------------------------------------------------------------------------------------------------

void QvLordSCN::add_lead_hero() {
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    if (!team || team->mLead.empty()) return;
    const JXUnitDT* unit = get_unit_data(team->mLead.begin()->second.mCfgID);
    if (!unit) return;
    role_ = &map_->add(make_card(unit->mUnitResID), 10);
    role_->set_position(kLeader);
    role_->set_scale(0.8f);
    role_->play_idle();
}

std::optional<Vec2> QvLordSCN::get_lord_role() const {
    return role_ ? std::optional(drag_->to_window(role_->position())) : std::nullopt;
}

void QvLordSCN::center_lord_role() {
    if (role_) drag_->show(role_->position());
}
