#include "common/tab_scene.h"

#include <map>
#include <utility>

namespace {

struct TabMakers {
    std::map<std::string, TabMaker, std::less<>> by_tab;
};

}  // namespace

void add_tab_scene(std::string_view tab, TabMaker make) {
    session().get<TabMakers>().by_tab.insert_or_assign(std::string(tab), std::move(make));
}

const TabMaker* find_tab_maker(std::string_view tab) {
    const auto& makers = session().get<TabMakers>().by_tab;
    const auto found = makers.find(tab);
    return found == makers.end() ? nullptr : &found->second;
}

void TabScene::set_visible(bool show) {
    QVBaseUI::set_visible(show);
    if (show && std::exchange(mDirtyDT, false)) refresh_data();
}

void TabScene::set_update_dirty() {
    mDirtyDT = !visible();
    if (!mDirtyDT) refresh_data();
}
