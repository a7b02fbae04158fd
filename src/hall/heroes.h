#pragma once

#include "common/hub/tab_scene.h"

class Label;
class List;

/// The player's heroes at a glance, the strongest first. The tab of heroes shows this until their own screens stand.
class HeroOverview : public TabScene {
public:
    HeroOverview();
    void set_visible(bool show) override;

private:
    void refresh_data() override;
    void refresh();

    List* list_ = nullptr;
    Label* count_ = nullptr;
    Node* empty_ = nullptr;
    bool stale_ = true;
};
