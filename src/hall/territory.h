#pragma once

#include <memory>

#include "common/tab_scene.h"

class DragMap;
class Image;
class JexNdCard;
class TerritoryNews;

/// The territory around the town: a map to drag around, with whatever can be entered there, and the leader of the
/// player's team. A pointer leads back to him when he is out of sight.
class QvLordMain : public TabScene {
public:
    QvLordMain();
    ~QvLordMain() override;

    void set_visible(bool show) override;
    void set_focus(const TerritoryFocus& focus) override;

private:
    void add_map();
    void add_site(Widget& site);
    void update_locks();
    void add_lead_hero();
    void update_guid_icon();

    Node* map_node_ = nullptr;
    std::unique_ptr<DragMap> map_;
    std::unique_ptr<TerritoryNews> news_;
    Node* top_ = nullptr;
    Widget* guid_ = nullptr;
    Image* arrow_ = nullptr;
    JexNdCard* role_ = nullptr;
};
