#pragma once

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "app/events.h"
#include "app/view.h"
#include "common/kit/drag_map.h"
#include "territory/map/path_finder.h"

class LandItemData;
class LandTiles;
class Leader;
class LordBuildDetail;
class QvLordITM;

/// The island around the fortress, to drag around: its sites, and the leader who walks to them. It follows the registry
/// by itself, and keeps the tax clocks going. It is as large as its window.
class QvLordSCN : public BaseNode {
public:
    /// `moved`: another part of it is seen, or the leader has made a step.
    QvLordSCN(Size window, std::function<void()> moved);

    /// Looks at a site and sends the leader there, or looks at the fortress.
    void show_lord_scene(const std::optional<TerritoryFocus>& focus);
    void hide_lord_scene();

    Vec2 get_lord_role() const;  // where the leader is, from the window's corner
    void center_lord_role();
    std::vector<Rect> places_in_sight() const;        // the sites with their names, from the window's corner
    void lie_below(const std::vector<Rect>& panels);  // which cover these parts of the window

    void add_debug_help();  // where he can't walk, while the setting "LGCOn" says so

private:
    // Sites
    void init_lord_entry_items();
    void add_site(const LandItemData& site);
    void remove_site(int32_t territory);
    void update_lord_item_info(int32_t territory);
    QvLordITM* find_site(int32_t territory) const;
    void block_way(const QvLordITM& site);
    void update_clip_items();
    Rect to_map(const Rect& in_window) const;
    Rect window_on_map() const { return to_map({0, 0, size().w, size().h}); }
    void updateRecmmondNode();

    // Leading the player and the leader there
    void await_site(const TerritoryFocus& focus);
    void end_awaiting();
    void terr_item_guide_event(int32_t territory);
    void moveMap(int32_t territory);
    void site_touched(QvLordITM& site, const Touch& touch);
    void ground_touched(Widget& ground, const Touch& touch);
    bool tell_lock(const QvLordITM& site);
    void attch_item_touch(QvLordITM& site);
    void start_move(Vec2 goal);
    void arrive();

    // Taxes
    void taxScheduleFunc();
    void show_taxes();
    void updateItemTaxSta(int32_t kind);

    Widget* map_ = nullptr;
    LandTiles* tiles_ = nullptr;
    Leader* leader_ = nullptr;
    LordBuildDetail* buildDetailNode = nullptr;
    std::optional<DragMap> drag_;
    JexStarPath mStarPath;

    std::vector<Rect> panels_;  // on the map
    std::map<int32_t, QvLordITM*> sites_;
    std::deque<int32_t> queued_;  // out of sight at first: one is made a frame
    bool isInitTerr = false;
    double mLrdPower = 0;
    Weak<QvLordITM> mItmTch;   // where the leader is going
    Weak<QvLordITM> touched_;  // under the finger
};
