#pragma once

#include <functional>
#include <optional>

#include "app/events.h"
#include "app/view.h"
#include "common/kit/drag_map.h"

class JexNdCard;
struct LandItemData;

/// The island around the town, to drag around: the places that lead into features, whatever has appeared there, and the
/// leader of the player's team. A site is a child of the map whose tag is its id.
class QvLordSCN : public BaseNode {
public:
    /// `moved`: another part of it is seen.
    QvLordSCN(Size window, std::function<void()> moved);

    /// Looks at this site, or at the town.
    void show_lord_scene(const std::optional<TerritoryFocus>& focus);

    std::optional<Vec2> get_lord_role() const;  // where the leader is, from the window's corner; none without one
    void center_lord_role();

    void add_event_item(int32_t territory, const LandItemData& item);
    void update_lord_item_info(int32_t territory, const LandItemData& item);
    void updateRecmmondNode();  // a flag over the site that is easiest to take next

private:
    void add_entry(Widget& site);
    void add_lead_hero();
    void on_release(Widget& site, std::function<void()> open);
    void update_locks();

    Widget* map_ = nullptr;
    std::optional<DragMap> drag_;
    Node *flag_ = nullptr, *light_ = nullptr;
    JexNdCard* role_ = nullptr;
};
