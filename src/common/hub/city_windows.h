#pragma once

#include <functional>

#include "app/view.h"
#include "player/events.h"

/// A window that covers the town hides it when it opens, and shows it again when it closes. It stays hidden under a
/// `TownCover` that is still open.
void ntf_show_main_city(bool show);

/// A window from which others open over it: the town is hidden for as long as any of these is open.
class TownCover : public QVBaseUI {
public:
    void onEnter() override;
    void onExit() override;
};

/// The institute, the training ground and the temple lead into each other, so there is never a second one of them:
/// asked for again, the open one turns its page.
class CityWindow : public TownCover {
public:
    virtual void sim_click_btn(int32_t page) = 0;
};

/// One of the three joins the game, by SID_BUILD, SID_TRAIN or SID_YLSD. The maker may give none.
void add_city_window(int32_t system, std::function<Owned<CityWindow>(int32_t page)> make);

void create_institute_view(int32_t page);  // an InstituteTab
void create_train_view(int32_t page);      // a TrainingTab
void create_temple_view(int32_t page);     // heroic spirits, statues, source of magic, stars: 1 to 4
