#pragma once

#include <memory>

#include "common/hub/tab_scene.h"

class DragMap;
class Image;

/// The player's town. A finger drags it around; touching a house opens its feature by its system id.
class QvMainCity : public TabScene {
public:
    QvMainCity();
    ~QvMainCity() override;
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

    std::unique_ptr<DragMap> map_;
    std::vector<House> btnTab;
    bool mPreVis = false;  // whether the town's tab is the chosen one
    double mReqTM;         // when it last asked the server for news
};
