#include "common/hub/city_windows.h"

#include "common/hub/hub.h"
#include "tables/castle/ids.h"
#include "tables/temple/ids.h"

namespace {

/// By which each is found on the main layer.
int tag_of(int32_t system) { return system == SID_BUILD ? 77710 : system == SID_TRAIN ? 77711 : 77712; }

struct TownCovers {
    int count = 0;
};

}  // namespace

void ntf_show_main_city(bool show) {
    const auto* covers = session().find<TownCovers>();
    if (!show || !covers || covers->count == 0) events().raise(EVN_SHOW_CITY, show);
}

void TownCover::onEnter() {
    ++session().get<TownCovers>().count;
    ntf_show_main_city(false);
}

void TownCover::onExit() {
    auto* open = session().find<TownCovers>();  // none while the session ends
    if (open && --open->count == 0) ntf_show_main_city(true);
}

void add_city_window(int32_t system, std::function<Owned<CityWindow>(int32_t page)> make) {
    get_main_ctrl().add(system, [tag = tag_of(system), make = std::move(make)](const OpenRequest& request) {
        DORoruSCN* root = get_dororu_scene();
        if (!root) return;
        if (auto* open = dynamic_cast<CityWindow*>(root->layer(Layer::Main).child(tag))) {
            open->sim_click_btn(request.page);
        } else if (Owned<CityWindow> made = make(request.page)) {
            root->show(Layer::Main, std::move(made)).set_tag(tag);
        }
    });
}

void create_institute_view(int32_t page) { get_main_ctrl().open_window(SID_BUILD, page); }
void create_train_view(int32_t page) { get_main_ctrl().open_window(SID_TRAIN, page); }
void create_temple_view(int32_t page) { get_main_ctrl().open_window(SID_YLSD, page); }
