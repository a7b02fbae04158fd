#pragma once

#include <deque>
#include <optional>

#include "common/hub/tab_scene.h"

class Button;
class Image;
class LandItemData;
class LordAffairNode;
class LordTop;
class QvLordSCN;

/// The territory's tab: the map, with its own top bar and side panel over it. A pointer leads back to the leader of the
/// player's team when he is out of sight.
class QvLordMain : public TabScene {
public:
    QvLordMain();

    void set_visible(bool show) override;
    void set_focus(const TerritoryFocus& focus) override { focus_ = focus; }

private:
    void refresh_data() override;
    void add_path_help(Button& button);
    void update_guid_icon();
    void showEventTips(const LandItemData& site);
    void show_news();

    QvLordSCN* map_ = nullptr;
    LordTop* top_ = nullptr;
    LordAffairNode* affairs_ = nullptr;
    Widget* guid_ = nullptr;
    Image* arrow_ = nullptr;
    struct News {
        int32_t text;
        std::string site;
    };
    std::deque<News> news_;                // the first is on the screen, or waits for the player's eyes
    std::optional<TerritoryFocus> focus_;  // where the player was sent, until the tab is left
};
