#pragma once

#include <memory>
#include <optional>

#include "common/hub/tab_scene.h"

class Image;
class LordAffairNode;
class LordTop;
class QvLordSCN;
class TerritoryNews;

/// The territory's tab: the map, with its own top bar and side panel over it. A pointer leads back to the leader of the
/// player's team when he is out of sight.
class QvLordMain : public TabScene {
public:
    QvLordMain();
    ~QvLordMain() override;

    void set_visible(bool show) override;
    void set_focus(const TerritoryFocus& focus) override { focus_ = focus; }

private:
    void update_guid_icon();

    QvLordSCN* map_ = nullptr;
    LordTop* top_ = nullptr;
    LordAffairNode* affairs_ = nullptr;
    Widget* guid_ = nullptr;
    Image* arrow_ = nullptr;
    std::unique_ptr<TerritoryNews> news_;
    std::optional<TerritoryFocus> focus_;  // where the player was sent, until the tab is left
};
