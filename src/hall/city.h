#pragma once

#include "common/tab_scene.h"

class Image;

/// The player's town. A finger drags it around; touching a house opens its feature by its system id.
class QvMainCity : public TabScene {
public:
    QvMainCity();
    void set_visible(bool show) override;

private:
    /// A house of the town, with its name plate and a padlock for as long as its feature is locked.
    struct House {
        int32_t system;
        Widget* widget;
        Image *title, *suo;
    };
    void add_cb_btn(const House& house, int32_t sound);
    void update_locks();

    void set_main_city_visible(bool show);
    void ask_for_news();

    void drag(const Touch& touch);
    void center_city_map();
    void set_map_position(Vec2 wanted);
    void move_map_btn(std::string_view building);

    Widget* map_ = nullptr;
    std::vector<House> btnTab;
    bool mbTchMv = false;  // the finger has moved the town, so letting go opens nothing
    bool mPreVis = false;  // whether the town's tab is the chosen one
    double mReqTM;         // when it last asked the server for news
};
