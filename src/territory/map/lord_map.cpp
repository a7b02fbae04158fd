#include "territory/map/lord_map.h"

#include "base/game_text.h"
#include "base/json.h"
#include "base/log.h"
#include "common/hub/game_world.h"
#include "common/hub/new_day.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "device/settings.h"
#include "engine/canvas.h"
#include "mini_games/open_games.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "protocol/territory_city.h"
#include "tables/constant.h"
#include "tables/territory/ids.h"
#include "territory/events.h"
#include "territory/guide_steps.h"
#include "territory/map/build_detail.h"
#include "territory/map/cloud_shadows.h"
#include "territory/map/land_tiles.h"
#include "territory/map/leader.h"
#include "territory/map/site_kinds.h"
#include "territory/map/site_node.h"
#include "territory/territory_tax.h"
#include "territory/windows.h"

namespace {

constexpr double kTaxTick = 0.5;
constexpr double kLongestAwait = 5;  // for a site that isn't on the map yet
constexpr float kWithinReach = 150;  // nearer than this he doesn't walk
constexpr auto kArrived = "arrived";

struct LordMapLayout {
    static constexpr auto kLayout = "territory/LordMap";
    Widget *map, *ground;
    void bind(Binder& b) {
        b.self(map)("ground", ground);
        b.row<SiteMarks>().row<CityMarks>().row<MineMarks>().row<InnMarks>().row<GateMarks>();
    }
};

class BlockedCells : public Node {
public:
    explicit BlockedCells(std::vector<Rect> cells) : cells_(std::move(cells)) {}
    void draw(Canvas& canvas) override {
        if (!LCGetUserCfgBool("LGCOn")) return;
        for (const Rect& cell : cells_) {
            if (canvas.sees(cell)) canvas.fill(cell, {255, 0, 0, 70});
        }
    }

private:
    std::vector<Rect> cells_;
};

bool overlap(const Rect& a, const Rect& b) {
    const Rect shared = a.meet(b);
    return shared.w > 0 && shared.h > 0;
}

/// Before its door where the table names one.
Vec2 stop_for(const QvLordITM& site) {
    const PointCell& stop = site.site.mCfgData.mJumpCoord.front();
    if (stop.x > 0 && stop.y > 0) return {static_cast<float>(stop.x), static_cast<float>(stop.y)};
    return site.position();
}

}  // namespace

QvLordSCN::QvLordSCN(Size window, std::function<void()> moved) {
    set_name("QvLordSCN");
    JexSendMsgToS(JxGetTaxTimeMsg{get_role_id()});
    const LandMapFile file(read_json_file("land/map/linddiditu.map"));
    if (!mStarPath.load_path(file.walk_map())) log_line("lostPath", {{"sf", file.walk_map()}});

    const LordMapLayout ui = load<LordMapLayout>(Fit::Own);
    set_size(window);
    map_ = ui.map;
    map_->set_size(file.size());
    tiles_ = &map_->add(make_node<LandTiles>(file), 10);
    map_->add(make_node<CloudShadows>(file.size()), 9999);
    buildDetailNode = &map_->add(make_node<LordBuildDetail>(), 10000);
    leader_ = &map_->add(make_node<Leader>(*map_, moved, [this] { arrive(); }));
    ui.ground->on_touch([this, ground = ui.ground](const Touch& touch) { ground_touched(*ground, touch); });
    drag_.emplace(*map_);
    drag_->on_moved([this, moved] { update_clip_items(), moved(); });

    every(kTaxTick, [this](double) { taxScheduleFunc(); });
    listen(LORD_RUN_UPDATE, [this] { show_taxes(); });
    listen(EVN_FIND_BUILD, [this](int32_t site) { moveMap(site); });
    listen(EVN_LORD_GUIDE, [this](int32_t site) { terr_item_guide_event(site); });
    listen(MINE_REF_TERDT, [this](const TerritoryChange& change) { update_lord_item_info(change.territoryId); });
    listen(EVN_NEXT_SITE, [this] { updateRecmmondNode(); });
    listen(EVN_SITE_APPEARS, [this](int32_t site) { add_site(*getLandDataWithId(site)); });
    listen(EVN_SMALL_GAME_STATE, [this] {
        for (const auto& [id, site] : sites_) block_way(*site);
        update_clip_items();
    });
    listen(EVN_NEW_DAY, [this] { update_clip_items(); });  // another dragon's turn
}

void QvLordSCN::show_lord_scene(const std::optional<TerritoryFocus>& focus) {
    hide_lord_scene();
    mLrdPower = get_battle_bag().get_lord_power();
    if (focus) mItmTch = {};
    const LandItemData* target =
        focus && get_territory_data(focus->terrId) ? getLandDataWithId(focus->terrId) : nullptr;
    drag_->show(target ? place_of(*target) : Vec2{map_->size().w / 2, map_->size().h / 2});
    if (target) await_site(*focus);
    if (!isInitTerr) init_lord_entry_items();
    updateRecmmondNode();
    for (const auto& [id, site] : sites_) {
        site->update_power_info(mLrdPower);
        site->update_lock();
    }
}

void QvLordSCN::hide_lord_scene() {
    end_awaiting();
    events().raise(EVN_HIDE_AFFAIRS);
    if (buildDetailNode->visible()) buildDetailNode->clear_build_detail();
}

Vec2 QvLordSCN::get_lord_role() const { return drag_->to_window(leader_->position()); }

void QvLordSCN::center_lord_role() { drag_->show(leader_->position()); }

std::vector<Rect> QvLordSCN::places_in_sight() const {
    constexpr float kName = 30;  // hangs below what can be touched
    std::vector<Rect> places;
    for (const auto& [id, site] : sites_) {
        if (!site->visible()) continue;
        const Rect area = site->click_area();
        const Vec2 corner = site->transform()({area.x, area.y - kName});
        const Vec2 low = drag_->to_window(corner), high = drag_->to_window(corner + Vec2{area.w, area.h + kName});
        places.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    }
    return places;
}

void QvLordSCN::lie_below(const std::vector<Rect>& panels) {
    panels_.clear();
    constexpr float kWord = 24;  // hangs below a button
    for (const auto& [x, y, w, h] : panels) panels_.push_back(to_map({x, y - kWord, w, h + kWord}));
    for (const auto& [id, site] : sites_) {
        if (site->visible()) site->hide_name_below(panels_);
    }
}

void QvLordSCN::add_debug_help() { map_->add(make_node<BlockedCells>(mStarPath.blocked_cells()), 1000); }

// Its sites -----------------------------------------------------------------------------------------------------------

void QvLordSCN::init_lord_entry_items() {
    isInitTerr = true;
    for (const JXTerritoryCsv* row : get_all_territory_data()) {
        const LandItemData& site = *getLandDataWithId(row->mTerritoryId);
        if (row->is_random_add() && !site.has_record()) continue;  // it hasn't come yet
        if (window_on_map().contains(place_of(site)) || site.kind() == LAND_TYPE_SMALL_GAME) {
            add_site(site);
        } else {
            queued_.push_back(site.id());
        }
    }
    every(
        0,
        [this](double) {
            if (queued_.empty()) return stop_timer("sites");
            add_site(*getLandDataWithId(queued_.front()));
            queued_.pop_front();
        },
        "sites");
}

/// One that is there already stays, unless it has moved.
void QvLordSCN::add_site(const LandItemData& site) {
    const QvLordITM* known = find_site(site.id());
    if (known && known->position() == place_of(site)) return;
    remove_site(site.id());
    if (site.is_used_up()) return;
    auto made = make_node<QvLordITM>(site, *map_, std::bind_front(&QvLordSCN::site_touched, this));
    if (!made->belongs_on_map()) return;
    const int z = map_z_of(made->position());
    QvLordITM& node = *(sites_[site.id()] = &map_->add(std::move(made), z, site.id()));
    node.update_power_info(mLrdPower);
    node.show_recommended(site.id() == getMinPowerBuild());
    node.set_visible(node.is_there() && overlap(node.reach(), window_on_map()));
    node.hide_name_below(panels_);
    block_way(node);
}

void QvLordSCN::remove_site(int32_t territory) {
    QvLordITM* site = find_site(territory);
    if (!site) return;
    if (buildDetailNode->get_cur_item() == site) buildDetailNode->clear_build_detail();
    mStarPath.clear_hit_rect(site->position());
    sites_.erase(territory);
    site->remove();
}

void QvLordSCN::update_lord_item_info(int32_t territory) {
    QvLordITM* node = find_site(territory);
    if (!node) return;
    if (node->site.is_used_up()) return remove_site(territory);
    node->update_item_info();
    if (node->site.is_castle() && node->site.is_captured()) JexSendMsgToS(JxGetTotalTaskMsg{});
}

QvLordITM* QvLordSCN::find_site(int32_t territory) const {
    const auto found = sites_.find(territory);
    return found == sites_.end() ? nullptr : found->second;
}

/// What stands for good is in the walk map; what comes and goes is walked round while it is there.
void QvLordSCN::block_way(const QvLordITM& node) {
    if (!node.site.mCfgData.is_random_add() && node.site.kind() != LAND_TYPE_SMALL_GAME) return;
    if (node.is_there()) {
        mStarPath.add_hit_rect(node.position(), node.size());
    } else {
        mStarPath.clear_hit_rect(node.position());
    }
}

Rect QvLordSCN::to_map(const Rect& in_window) const {
    const Vec2 corner = map_->transform().inverse()({in_window.x, in_window.y});
    return {corner.x, corner.y, in_window.w / map_->scale().x, in_window.h / map_->scale().y};
}

void QvLordSCN::update_clip_items() {
    const Rect window = window_on_map();
    tiles_->look_at(window);
    for (const auto& [id, site] : sites_) site->set_visible(overlap(site->reach(), window) && site->is_there());
}

void QvLordSCN::updateRecmmondNode() {
    const int32_t next = getMinPowerBuild();
    for (const auto& [id, site] : sites_) site->show_recommended(id == next);
}

// The way there -------------------------------------------------------------------------------------------------------

/// The site may be made only in a moment.
void QvLordSCN::await_site(const TerritoryFocus& focus) {
    get_guide_instance().show_guide_lock(true, kLongestAwait);
    every(
        1,
        [this, focus, waited = 0.0](double dt) mutable {
            QvLordITM* site = find_site(focus.terrId);
            if (!site && (waited += dt) < kLongestAwait) return;
            const bool guided = get_guide_instance().get_guide_lord_terr_id() > 0;
            const bool light = focus.showLight;
            end_awaiting();
            if (!site) return;
            if (guided) return terr_item_guide_event(site->site.id());
            if (light) {
                site->show_light(true);
            } else {
                attch_item_touch(*site);
            }
        },
        "await");
}

void QvLordSCN::end_awaiting() {
    stop_timer("await");
    get_guide_instance().show_guide_lock(false);
}

/// Into sight, for the guide to point at.
void QvLordSCN::terr_item_guide_event(int32_t territory) {
    if (const QvLordITM* site = find_site(territory)) drag_->show(site->position());
}

void QvLordSCN::moveMap(int32_t territory) {
    QvLordITM* site = find_site(territory);
    if (!site || !site->is_there()) return show_tips_pop(1885, "建筑创建中,请稍后再试");
    buildDetailNode->clear_build_detail();  // or being sent there again would close it
    drag_->show(site->position());
    attch_item_touch(*site);
}

void QvLordSCN::site_touched(QvLordITM& node, const Touch& touch) {
    // Where two buildings overlap, the touch is that of the one in front.
    if (touch.phase == TouchPhase::Began && !touched_) touched_ = &node;
    if (touched_.get() != &node || !drag_->is_tap(node, touch)) return;
    const JXTerritoryCsv& row = node.site.mCfgData;
    const bool walks =
        (row.mUrbanId > 0 && row.mTerritoryType != LAND_TYPE_INN) || row.mTerritoryType == LAND_TYPE_DRAGON;
    if (walks) return attch_item_touch(node);
    if (!tell_lock(node)) node.lord_item_show();
}

/// From which stage on it is open, where it isn't yet.
bool QvLordSCN::tell_lock(const QvLordITM& site) {
    const JXTerritoryCsv& row = site.site.mCfgData;
    if (site.is_locked())
        show_pop_tips(
            format_game_text(2194, "%s未开放，请通关主线{0x00FF00%s关}", {row.mTerritoryName, row.mMainPass + 1}));
    return site.is_locked();
}

/// It hears of a touch after the sites that stand on it.
void QvLordSCN::ground_touched(Widget& ground, const Touch& touch) {
    const bool was_on_site = touched_.get() != nullptr;
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) touched_ = {};
    if (was_on_site || get_guide_instance().g_guide_show() || !drag_->is_tap(ground, touch)) return;
    mItmTch = {};
    if (leader_->walks()) return leader_->stop_move();
    events().raise(EVN_HIDE_AFFAIRS);
    if (buildDetailNode->visible()) return buildDetailNode->clear_build_detail();
    start_move(map_->from_world(touch.now));
}

void QvLordSCN::attch_item_touch(QvLordITM& site) {
    end_awaiting();
    site.show_light(false);
    if (tell_lock(site)) return;
    if (buildDetailNode->visible() && buildDetailNode->get_cur_item() == &site)
        return buildDetailNode->clear_build_detail();
    mItmTch = &site;
    start_move(stop_for(site));
}

void QvLordSCN::start_move(Vec2 goal) {
    events().raise(EVN_HIDE_AFFAIRS);
    buildDetailNode->clear_build_detail();
    stop_timer(kArrived);
    std::vector<Vec2> path = mStarPath.make_path(leader_->position(), goal);
    if (length_of(path) < kWithinReach || (goal - leader_->position()).length() < kWithinReach)
        return leader_->stop_move();
    if (mItmTch && length_of(path) > get_const_value(CIDEnum::roleJumpDis)) {
        drag_->show(path.back());
        return leader_->jump_to_target_pos(path.back());
    }
    if (mItmTch && !leader_->walks()) drag_->show(goal);
    leader_->walk(std::move(path));
}

/// Where the player looks elsewhere meanwhile, the leader waits at the site for him.
void QvLordSCN::arrive() {
    every(
        0,
        [this](double) {
            QvLordITM* site = mItmTch.get();
            const bool opens_window = site && site->site.show_self_box();
            if (!shown() || (opens_window && !windows_over_hall().empty())) return;
            stop_timer(kArrived);
            mItmTch = {};
            if (!site || !site->is_there()) return;
            if (opens_window) return site->lord_item_show();
            buildDetailNode->show_detail_node(*site);
        },
        kArrived);
}

// Taxes ---------------------------------------------------------------------------------------------------------------

void QvLordSCN::show_taxes() {
    for (const JxGetTaxOneKeyMsgAck& reply : std::exchange(get_lord_tax().mObjMsg, {})) {
        const bool has_popup = reply.mTaxType == TAX_CITY_CHECK || reply.mTaxType == TAX_MINE;
        if (has_popup && !shown()) {  // not over another tab, to which the player has gone meanwhile
            get_lord_tax().mObjMsg.push_back(reply);
            continue;
        }
        const bool of_cities = reply.mTaxType == TAX_CITY || reply.mTaxType == TAX_CITY_CHECK;
        if (reply.mTaxType == TAX_CITY || reply.mTaxType == TAX_MINE)
            setRedDotStateEx(of_cities ? RID_LDSY_408001 : RID_LDSY_408002, false);
        if (has_popup) show_tax_popup(reply);
        updateItemTaxSta(of_cities ? LAND_TYPE_CITY : LAND_TYPE_MINE);
    }
}

void QvLordSCN::taxScheduleFunc() {
    show_taxes();
    switch (
        get_lord_tax().count_on(kTaxTick, {get_type_count(LAND_TYPE_CITY).captured > 0, getDispatchMinerCount() > 0})) {
        case QvLordTax::Due::CityFlags: return updateItemTaxSta(LAND_TYPE_CITY);
        case QvLordTax::Due::MineCheck:  // while he is elsewhere, only until the red dot calls him
            if (shown() || !getRedDotState(RID_LDSY_408002)) send_get_tax_msg(TAX_MINE_CHECK);
            return;
        case QvLordTax::Due::Nothing: return;
    }
}

void QvLordSCN::updateItemTaxSta(int32_t kind) {
    for (const auto& [id, node] : sites_) {
        if (node->site.kind() == kind) node->update_tax_state();
    }
}
